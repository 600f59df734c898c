import './node-version.mjs'
import { ensurePackages, runTool } from './packages.mjs'

// `node scripts/run-tool.mjs vite build`, also in a fresh clone.
ensurePackages()
try {
  await runTool(...process.argv.slice(2))
} catch {
  // The tool has said what went wrong.
  process.exit(1)
}
