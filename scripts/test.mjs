import { ensureBrowser } from './browser.mjs'
import { ensurePackages, runTool } from './packages.mjs'

const steps = [
  ['Types', 'tsc'],
  ['Format and lint', 'biome', 'ci', '--error-on-warnings'],
  ['Doors', 'tsx', 'scripts/check-doors.ts'],
  ['Unit tests', 'vitest', 'run'],
  ['Production build', 'vite', 'build', '--logLevel', 'warn'],
  ['Browser tests', 'playwright', 'test'],
]

ensurePackages()
ensureBrowser()
for (const [title, tool, ...args] of steps) {
  const began = Date.now()
  console.log(`\n── ${title}`)
  try {
    runTool(tool, ...args)
  } catch {
    console.error(`\n${title}: failed.`)
    process.exit(1)
  }
  console.log(`   ${((Date.now() - began) / 1000).toFixed(1)} s`)
}
