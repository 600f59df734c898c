import { ensureBrowser } from './browser.mjs'
import { ensurePackages, runTool } from './packages.mjs'

// That of the scenes' browser, or around midnight both would mean different days.
process.env.TZ = 'Asia/Seoul'

ensurePackages()
ensureBrowser()
try {
  await runTool('tsx', 'bench/run.ts', ...process.argv.slice(2))
} catch {
  // The bench has said what went wrong.
  process.exit(1)
}
