/*
 * All but the newest browsers remember a module that they could not fetch until the page is reloaded, also one that another imports.
 * So a built page imports nothing before all of it is in the HTTP cache: the build puts a call of `prefetchChunks` before
 * every dynamic import (`scripts/prefetch-chunks-plugin.ts`). A failed fetch, unlike a failed import, can be tried again.
 */

import { inWindowLanguage } from '~/platform/bridge/errors'
import { allStyles } from './all-styles'

/** The server no longer has a script that this page knows, as after a deploy. */
export class ScriptGoneError extends Error {
  override name = 'ScriptGoneError'

  constructor() {
    super(
      inWindowLanguage(
        '새 버전이 나왔을 수 있습니다. 페이지를 새로고침한 뒤 다시 시도해 주세요.',
        'There may be a new version. Reload the page and try again.',
      ),
    )
  }
}

const fetched = new Map<string, Promise<void>>()

async function fetchScript(address: string): Promise<void> {
  const response = await fetch(address)
  // Some servers answer with their start page for a file they lack.
  const isPage = response.ok && response.headers.get('content-type')?.includes('html')
  if (isPage || [404, 410].includes(response.status)) throw new ScriptGoneError()
  if (!response.ok) throw new Error(`The script ${address} did not come (${response.status})`)
  await response.arrayBuffer()
}

function fetchOnce(address: string): Promise<void> {
  const fetching =
    fetched.get(address) ??
    fetchScript(address).catch((failure: unknown) => {
      fetched.delete(address)
      throw failure
    })
  fetched.set(address, fetching)
  return fetching
}

async function prefetchChunks(paths: string[], importer: string): Promise<void> {
  // What a host serves from the device does not go missing, and may not be open to `fetch`.
  const scripts = importer.startsWith('http') ? paths.map((path) => fetchOnce(new URL(path, importer).href)) : []
  await Promise.all([allStyles(), ...scripts])
}

Object.assign(globalThis, { prefetchChunks })
