import { ensureBrowser } from './browser.mjs'
import { ensurePackages, runTool } from './packages.mjs'

ensurePackages()
ensureBrowser()
try {
  await runTool('tsx', 'bench/run.ts', ...process.argv.slice(2))
} catch {
  // The bench has said what went wrong.
  process.exit(1)
}
