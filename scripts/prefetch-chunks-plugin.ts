import { posix } from 'node:path'
import type { Plugin } from 'vite'

type Chunks = Record<string, { fileName: string; isEntry: boolean; imports: string[] }>

/** These files and all that they import statically. */
function withImports(files: string[], chunks: Chunks): Set<string> {
  const all = new Set(files)
  for (const file of all) for (const imported of chunks[file]?.imports ?? []) all.add(imported)
  return all
}

/** Lets every dynamic import wait for `prefetchChunks`; `src/foundation/on-demand/prefetch-chunks.ts` says why. */
export function prefetchChunks(): Plugin {
  return {
    name: 'prefetch-chunks',
    apply: 'build',
    // A failed `modulepreload` is remembered just like a failed import.
    config: () => ({ build: { modulePreload: false } }),
    renderChunk(code, { fileName }, _options, { chunks }) {
      const folder = posix.dirname(fileName)
      const entries = Object.values(chunks).flatMap((chunk) => (chunk.isEntry ? chunk.fileName : []))
      const loaded = withImports([fileName, ...entries], chunks)
      return code.replace(/\bimport\((["'`])(\.[^"'`]+\.js)\1\)/g, (call, _quote, path: string) => {
        const needed = [...withImports([posix.join(folder, path)], chunks)].filter((file) => !loaded.has(file))
        const paths = JSON.stringify(needed.map((file) => posix.relative(folder, file)))
        return `Promise.resolve(globalThis.prefetchChunks?.(${paths}, import.meta.url)).then(() => ${call})`
      })
    },
  }
}
