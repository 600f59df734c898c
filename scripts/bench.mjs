import './node-version.mjs'
import { ensureBrowser, missingBrowser } from './browser.mjs'
import { ensurePackages, runTool } from './packages.mjs'

// That of the scenes' browser, or around midnight both would mean different days.
process.env.TZ = 'Asia/Seoul'

ensurePackages()
if (!ensureBrowser()) {
  console.error(missingBrowser)
  process.exit(1)
}
try {
  await runTool('tsx', 'bench/run.ts', ...process.argv.slice(2))
} catch {
  // The bench has said what went wrong.
  process.exit(1)
}
