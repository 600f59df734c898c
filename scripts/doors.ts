/*
 * Finds imports that break the layering of `src`, working on source text with regular expressions
 * instead of a parser. Door lists, scripts and import targets are all brought to one form, a path
 * from the project's root without extension, so that they can be compared as strings. Each import
 * then passes through the floors, the bridge rule and the doors, and plugin indexes are held to
 * stricter rules on top. Faults are returned as lines, and printing them is left to the caller.
 */
import { posix } from 'node:path'

/** The text of every script and every `doors.txt` below `src`, by its path from the project's root. */
type Sources = ReadonlyMap<string, string>

interface Import {
  /** As it is written. */
  specifier: string
  /** From the project's root and without an extension. */
  target: string
  /** Only `static` brings code into the importer's script. */
  kind: 'static' | 'type' | 'dynamic'
}

/**
 * Anchored to the start of a line, but the names may run over several lines. Only `import type` or
 * `export type` sets the first group; `{ a, type B }` stays a static import.
 */
const statement = /^(?:import|export)\s+(type\s)?(?:[\w\s{},*$]*?\sfrom\s+)?['"]([^'"]+)['"]/gm
const calls = [
  /\b(?:import|vi\.\w+|import\.meta\.glob)(?:<[^(]*>)?\(\s*(?:\/\*.*?\*\/\s*)?\[?\s*['"`]([^'"`]+)/g,
  /\bURL\(\s*['"`]([^'"`]+)['"`],\s*import\.meta\.url/g,
]

/**
 * Lets a folder and its index meet: 'src/mail/email/index.tsx' and 'src/mail/email' both give
 * 'src/mail/email'. Other extensions, such as '.css', stay.
 */
const moduleOf = (path: string) => path.replace(/\?.*/, '').replace(/(\/index)?(\.tsx?)?$/, '')

/** Nothing for a package. */
function resolve(specifier: string, file: string): string | undefined {
  // Joining also folds '..', so '~/work/../mail/inside' becomes 'src/mail/inside' and is judged as
  // mail.
  if (specifier.startsWith('~/')) return posix.join('src', specifier.slice(2))
  if (specifier.startsWith('/')) return posix.join('.', specifier)
  return specifier.startsWith('.') ? posix.join(posix.dirname(file), specifier) : undefined
}

function importsOf(file: string, text: string): Import[] {
  const imports: Import[] = []
  const add = (kind: Import['kind'], specifier = '') => {
    const path = resolve(specifier, file)
    if (path !== undefined) imports.push({ specifier, target: moduleOf(path), kind })
  }
  for (const [, isType, specifier] of text.matchAll(statement)) add(isType ? 'type' : 'static', specifier)
  for (const call of calls) for (const [, specifier] of text.matchAll(call)) add('dynamic', specifier)
  return imports
}

/**
 * The slash keeps a folder from matching a neighbour whose name merely begins the same.
 */
const isIn = (path: string, folder: string) => path === folder || path.startsWith(`${folder}/`)
const isTest = (file: string) => /\.test\.tsx?$|\/testing\//.test(file)

function subsystemOf(path: string): string {
  // Asked first, because the bridge lies inside the platform's folder but has a floor of its own.
  if (isIn(path, 'src/platform/bridge')) return 'bridge'
  return path === 'src/main.tsx' ? 'shell' : (path.split('/')[1] ?? '')
}

/** Imports go downwards only. Every other subsystem is a feature, and features stand side by side. */
const floors: Record<string, number> = { bridge: 0, foundation: 1, platform: 2, shell: 4 }
const featureFloor = 3
const floorOf = (subsystem: string) => floors[subsystem] ?? featureFloor

const pluginList = 'src/shell/plugins/modules.ts'
const isPluginIndex = (file: string, text: string) => /\/index\.tsx?$/.test(file) && /^export const manifest\b/m.test(text)

interface Door {
  list: string
  onDemand: boolean
}

function readDoors(sources: Sources): Map<string, Door> {
  const doors = new Map<string, Door>()
  for (const [list, text] of sources) {
    if (posix.basename(list) !== 'doors.txt') continue
    for (const line of text.split('\n')) {
      const [name, ...mark] = line.replace(/#.*/, '').trim().split(/\s+/)
      // Whatever follows the name marks the door as on demand: 'reader/Reader  on demand' in
      // mail's list gives 'src/mail/reader/Reader' with two words left over.
      if (name) doors.set(posix.join(posix.dirname(list), name), { list, onDemand: mark.length > 0 })
    }
  }
  return doors
}

/**
 * The first rule that applies decides, so the order matters. From work to shell is floor 3 to 4
 * and fails at once; from work to mail is 3 to 3, passes the floors and is settled by the doors.
 */
function importFault(file: string, { target, kind }: Import, doors: Map<string, Door>): string | undefined {
  if (!isIn(target, 'src')) return isTest(file) && target === 'package.json' ? undefined : 'the product imports nothing from outside src'
  const from = subsystemOf(file)
  const to = subsystemOf(target)
  if (from === to) return undefined
  if (floorOf(to) > floorOf(from)) return `imports go downwards only, and ${to} stands above ${from}`
  if (to === 'bridge' || to === 'foundation') return undefined
  if (to === 'platform' && from !== 'shell') return 'a feature reaches its host through the bridge only'
  const door = doors.get(target)
  if (!door) return `not a door of ${to}: move it into the foundation if it is general, else list it in src/${to}/doors.txt`
  return door.onDemand && kind === 'static' && !isTest(file) ? 'this door is opened on demand only, with import()' : undefined
}

/** Every window loads every plugin's index at start. */
function pluginIndexFaults(file: string, text: string): string[] {
  const ground = ['src/foundation/on-demand', 'src/foundation/plugins', 'src/platform/bridge']
  const faults = importsOf(file, text)
    .filter(({ kind, target }) => kind === 'static' && !ground.some((folder) => isIn(target, folder)))
    .map(({ specifier }) => `${file}: '${specifier}': a plugin's index loads its code on demand`)
  // The lookahead spares the manifest itself; another export at the start of a line adds one
  // fault, however many there are.
  return /^export (?!const manifest\b)/m.test(text) ? [...faults, `${file}: a plugin's index exports its manifest only`] : faults
}

/** Every breach of the rules about who may import what, each as a line for the developer. */
export function findImportFaults(sources: Sources): string[] {
  const doors = readDoors(sources)
  const scripts = [...sources].filter(([file]) => /\.tsx?$/.test(file))
  const modules = new Set(scripts.map(([file]) => moduleOf(file)))
  const pluginIndexes = scripts.filter(([file, text]) => isPluginIndex(file, text))
  const plugins = new Set(pluginIndexes.map(([file]) => moduleOf(file)))

  const faults = pluginIndexes.flatMap(([file, text]) => pluginIndexFaults(file, text))
  for (const [door, { list }] of doors) if (!modules.has(door)) faults.push(`${list}: there is no ${door}`)
  for (const [file, text] of scripts) {
    for (const imported of importsOf(file, text)) {
      // The plugin list may import plugin indexes although they are no doors; its other imports
      // are judged like everyone's.
      if (file === pluginList && plugins.has(imported.target)) continue
      const fault = importFault(file, imported, doors)
      if (fault) faults.push(`${file}: '${imported.specifier}': ${fault}`)
    }
  }
  return faults
}
