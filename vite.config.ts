import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig, type Plugin } from 'vite'
import { firstStyles } from './scripts/first-styles-plugin.ts'
import { prefetchChunks } from './scripts/prefetch-chunks-plugin.ts'

/** The short revision of the source; empty outside a git checkout. */
function sourceRevision(): string {
  try {
    return execFileSync('git', ['rev-parse', '--short=7', 'HEAD'], { encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] }).trim()
  } catch {
    return ''
  }
}

/** Writes into every bundle when it was built, in seconds, and from what. The hosts tell newer bundles by it. */
function buildStamp(): Plugin {
  return {
    name: 'build-stamp',
    apply: 'build',
    generateBundle() {
      const stamp = { buildId: Math.floor(Date.now() / 1000), commit: sourceRevision() }
      this.emitFile({ type: 'asset', fileName: 'ota-build.json', source: JSON.stringify(stamp) })
    },
  }
}

/** The typeface comes in through a style sheet, where `build.license` does not see it. */
function typefaceLicence(): Plugin {
  return {
    name: 'typeface-licence',
    apply: 'build',
    generateBundle() {
      const licence = readFileSync(new URL('node_modules/pretendard/dist/LICENSE.txt', import.meta.url))
      this.emitFile({ type: 'asset', fileName: 'licenses/pretendard.txt', source: licence })
    },
  }
}

/** A desktop host's global `api` may be read-only, so in a bundle the name is an import of the bridge with its readers. */
const readApi: [string, string] = [fileURLToPath(new URL('src/platform/bridge/readers/read-api.ts', import.meta.url)), 'readApi']

/** The client as every host loads it. Addresses are relative, since each host serves it below a path of its own. */
export default defineConfig({
  base: './',
  plugins: [react({ compiler: true }), tailwindcss(), buildStamp(), typefaceLicence(), prefetchChunks(), firstStyles()],
  resolve: { tsconfigPaths: true },
  // By its own name, since a prefix for the variables that are built in would take others' passwords along.
  define: { 'import.meta.env.PASSWORD_AUTOLOCK_MINUTES': JSON.stringify(process.env.PASSWORD_AUTOLOCK_MINUTES ?? '') },
  build: {
    target: 'es2023',
    chunkSizeWarningLimit: 1500,
    license: { fileName: 'licenses/packages.txt' },
    rolldownOptions: { transform: { inject: { api: readApi } } },
  },
})
