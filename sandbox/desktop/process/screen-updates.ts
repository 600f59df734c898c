import type { RendererOtaBridge, RendererOtaEvent, RendererOtaHistoryEntry } from '~/platform/bridge/namespaces/desktop/updates'
import type { BundleFiles } from '../../server/releases/signed-bundle'
import { textOf } from '../../server/request-fields'
import type { Desktop } from './desktop'
import { downloadSigned } from './download'
import { requestJson } from './server-requests'
import type { Answered } from './windows'

interface Screens {
  /** When they were published, in seconds; 0 for those that came with the application. */
  version: number
  files?: BundleFiles
}

/** So long a window may take to say that it came up with newer screens. */
const maxWaitMs = 15_000
const installed: Screens = { version: 0 }

export type ScreenUpdates = ReturnType<typeof createScreenUpdates>

/** Newer screens: downloaded as soon as they are published, loaded when the user or a new start asks for them. */
export function createScreenUpdates({ address, releases, windows, log }: Pick<Desktop, 'address' | 'releases' | 'windows' | 'log'>) {
  const history: RendererOtaHistoryEntry[] = []
  let running = installed
  let before = installed
  let pending: Screens | undefined
  let proof: NodeJS.Timeout | undefined

  const tell = (event: RendererOtaEvent) => windows.tell('rendererOta.onEvent', event)
  const note = (event: string, { version }: Screens) => history.unshift({ ts: Date.now(), event, bundleVersion: version })

  async function download(): Promise<void> {
    const release = await requestJson(`${address}/releases/mobile-ota-latest.json`)
    const version = Number(release.buildId)
    if (version <= Math.max(running.version, pending?.version ?? 0)) return
    const files = await downloadSigned(String(release.url), (doneBytes, totalBytes) =>
      tell(
        doneBytes === 0
          ? { event: 'download-start', totalBytes }
          : { event: 'download-progress', doneBytes, totalBytes, doneFiles: Number(doneBytes === totalBytes), totalFiles: 1 },
      ),
    )
    pending = { version, files }
    note('downloaded', pending)
    tell({ event: 'ready', note: textOf(release.notes) })
  }

  function load(screens: Screens): void {
    running = screens
    tell({ event: 'applying' })
    windows.tell('reload')
  }

  /** Screens that don't come up are set aside, and those before them return. */
  function giveUp(): void {
    log(`screens ${running.version} did not come up`)
    note('quarantined', running)
    load(before)
  }

  function applyNow(): boolean {
    if (!pending) return false
    before = running
    note('applied', pending)
    load(pending)
    pending = undefined
    clearTimeout(proof)
    proof = setTimeout(giveUp, maxWaitMs)
    return true
  }

  const look = () => void download().catch((failure) => log(`screens: ${failure}`))
  releases.onPublish(look)
  look()

  const members: Answered<RendererOtaBridge> = {
    getStatus: async () => ({ loaded: running.version, active: running.version, pending: pending?.version }),
    getHistory: async () => history,
    applyNow: async () => applyNow(),
    alive: async () => {
      if (!proof) return
      clearTimeout(proof)
      proof = undefined
      note('confirmed', running)
    },
  }
  return {
    members,
    /** The newer screens that the windows are to load; nothing for those that came with the application. */
    files: () => running.files,
    applyNow,
    stop: () => clearTimeout(proof),
  }
}
