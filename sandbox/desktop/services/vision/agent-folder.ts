import { rmSync } from 'node:fs'
import { appendFile, copyFile, mkdir, mkdtemp, readdir, readFile, rename, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { type Fields, fieldsOf, isFields, textOf } from '../../../server/request-fields'

const readme = fileURLToPath(new URL('./folder-readme.md', import.meta.url))
const ownerOnly = { mode: 0o600 }

export type AgentFolder = Awaited<ReturnType<typeof createAgentFolder>>

/**
 * The folder through which other programs of the same user reach the roadmap; its README.md tells them how. It is a real
 * one in the system's temporary folder, open to its owner alone, and goes with the sandbox.
 */
export async function createAgentFolder() {
  const path = await mkdtemp(join(tmpdir(), 'parlora-vision-'))
  const remove = () => rmSync(path, { recursive: true, force: true })
  process.once('exit', remove)
  for (const name of ['commands', 'results']) await mkdir(join(path, name), { mode: 0o700 })
  await copyFile(readme, join(path, 'README.md'))

  /** The file of each command that waits for its result, by the id that it was given. */
  const fileOf = new Map<string, string>()
  let lastId = 0
  /** Read, but not handed over yet. */
  const taken: Fields[] = []

  /** A reader never finds half a file. */
  async function replace(name: string, text: string): Promise<void> {
    const draft = join(path, `${name}.draft`)
    await writeFile(draft, text, ownerOnly)
    await rename(draft, join(path, name))
  }

  async function writeResult(id: string, result: Fields): Promise<void> {
    const file = fileOf.get(id)
    if (!file) throw new Error(`No command "${id}" waits for a result.`)
    const { method, ok, error } = result
    await appendFile(join(path, 'audit.log'), `${JSON.stringify({ at: new Date().toISOString(), id, method, ok, error })}\n`, ownerOnly)
    await replace(join('results', file), JSON.stringify({ id, ...result }, null, 2))
    fileOf.delete(id)
  }

  /** Takes the file away. What is no command gets its result at once. */
  async function takeCommand(file: string): Promise<void> {
    const text = await readFile(join(path, 'commands', file), 'utf8')
    await rm(join(path, 'commands', file))
    const id = String(++lastId)
    fileOf.set(id, file)
    const command = parsed(text)
    if (command) taken.push({ id, method: textOf(command.method) ?? '', args: fieldsOf(command.args) })
    else await writeResult(id, { ok: false, method: '', error: 'not a JSON object' })
  }

  return {
    path,
    writeResult,
    writeState: (text: string) => replace('state.json', text),

    /** What has come since the last call, in the order of the file names. */
    async takeCommands(): Promise<Fields[]> {
      const entries = await readdir(join(path, 'commands'), { withFileTypes: true })
      const files = entries.filter((entry) => entry.isFile() && entry.name.endsWith('.json')).map(({ name }) => name)
      for (const file of files.sort()) await takeCommand(file)
      return taken.splice(0)
    },

    /** Of a line that can't be read only its text. */
    async audit(): Promise<Fields[]> {
      const text = await readFile(join(path, 'audit.log'), 'utf8').catch(() => '')
      const lines = text.split('\n').filter(Boolean)
      return lines.map((line) => parsed(line) ?? { _raw: line })
    },

    remove(): void {
      process.off('exit', remove)
      remove()
    },
  }
}

function parsed(text: string): Fields | undefined {
  try {
    const value: unknown = JSON.parse(text)
    return isFields(value) ? value : undefined
  } catch {
    return undefined
  }
}
