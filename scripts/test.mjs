/*
 * Runs the project's checks one after another and stops at the first that fails. Names on the
 * command line narrow the unit and browser tests to matching folders, while types, lint and the
 * other source checks still cover everything. The folders found decide which steps enter the list.
 */
import './node-version.mjs'
import { existsSync, readdirSync } from 'node:fs'
import { ensureBrowser, missingBrowser } from './browser.mjs'
import { ensurePackages, runTool } from './packages.mjs'

/** `npm test` runs everything; `npm test -- mail work` the checks of the whole source, and the tests of those subsystems. */
const subsystems = process.argv.slice(2)

const unitFolders = (name) => [`src/${name}/`, `sandbox/server/routes/${name}/`, ...(name === 'sandbox' ? ['sandbox/'] : [])]
const browserFolders = (name) => [`e2e/${name}/`]
/**
 * `existsSync` comes first because `readdirSync` throws for a folder that doesn't exist.
 */
const hasTests = (folder) =>
  existsSync(folder) && readdirSync(folder, { recursive: true }).some((file) => /\.(test|spec)\.tsx?$/.test(file))

const untested = subsystems.find((name) => ![...unitFolders(name), ...browserFolders(name)].some(hasTests))
if (untested) {
  console.error(`There are no tests of "${untested}". Name a folder of src/, or sandbox.`)
  process.exit(1)
}

const unitTests = subsystems.flatMap(unitFolders).filter(hasTests)
const browserTests = subsystems.flatMap(browserFolders).filter(hasTests)
/**
 * An empty list alone would be ambiguous: without names it means all tests, but for a name with
 * browser tests only, passing it on would start every unit test.
 */
const runsUnitTests = subsystems.length === 0 || unitTests.length > 0
const runsBrowserTests = subsystems.length === 0 || browserTests.length > 0

ensurePackages()
const hasBrowser = runsBrowserTests && ensureBrowser()
// A folder of its own, since `npm start` may serve the usual one.
process.env.BUILT_PAGE = '.cache/page-under-test'

/**
 * Each step is a title, a tool and its arguments; steps that don't apply are `false` and filtered
 * out. The build must stand before the browser tests.
 */
const steps = [
  ['Types', 'tsc'],
  ['Format and lint', 'biome', 'ci', '--error-on-warnings'],
  ['Floating promises', 'oxlint'],
  ['Doors', 'tsx', 'scripts/check-doors.ts'],
  ['React Compiler', 'tsx', 'scripts/check-compiler.mjs'],
  runsUnitTests && ['Unit tests', 'vitest', 'run', ...unitTests],
  runsBrowserTests && ['Production build', 'vite', 'build', '--outDir', process.env.BUILT_PAGE, '--logLevel', 'warn'],
  hasBrowser && ['Browser tests', 'playwright', 'test', ...browserTests],
].filter(Boolean)

for (const [title, tool, ...args] of steps) {
  const began = Date.now()
  console.log(`\n── ${title}`)
  try {
    await runTool(tool, ...args)
  } catch {
    console.error(`\n${title}: failed.`)
    process.exit(1)
  }
  console.log(`   ${((Date.now() - began) / 1000).toFixed(1)} s`)
}
// Ends with an error even when every step passed, so a run that left out its browser tests doesn't
// count as a success.
if (runsBrowserTests && !hasBrowser) {
  console.error(`\n── Browser tests\n${missingBrowser}\n\nBrowser tests: left out.`)
  process.exit(1)
}
