import { isPhoneShell } from '~/platform/bridge/host'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import { getNativePlugin, type PhonePlugins } from '~/platform/bridge/phone-shell'
import { releaseBase } from '~/shell/updates/release-server'

/** Which build of the page this is. */
interface BundleStamp {
  /** When it was published, in seconds since 1970; 0 when unknown. */
  buildId: number
  /** The short source revision. */
  commit: string
}

/** A newer bundle of the page that the phone has downloaded. */
export interface PendingOta {
  id: string
  notes: string
}

type Listener = (pending: PendingOta | null) => void

let plugin: PhonePlugins['LiveUpdate']
let hasStarted = false
let pending: PendingOta | null = null
const listeners = new Set<Listener>()

function setPending(next: PendingOta | null): void {
  pending = next
  for (const listener of [...listeners]) {
    try {
      listener(pending)
    } catch (failure) {
      console.error('[live-update]', failure)
    }
  }
}

/** Looks for newer bundles of the page, now and whenever the app comes to the foreground. For the phone shell, once per page. */
export function initLiveUpdate(): void {
  if (!isPhoneShell || hasStarted) return
  hasStarted = true
  plugin = getNativePlugin('LiveUpdate')
  if (!plugin) return
  void plugin.reportStarted().catch(() => undefined)
  getNativePlugin('App')?.addListener('stateChanged', ({ active }) => {
    if (active) void checkMobileOta()
  })
  void checkMobileOta()
}

async function checkMobileOta(): Promise<void> {
  if (!plugin || pending) return
  try {
    const manifest = fieldsOf(await fetchFresh(`${releaseBase}/mobile-ota-latest.json`))
    const buildId = readBuildId(manifest.buildId)
    const address = textOf(manifest.url)
    if (!buildId || !address || buildId <= (await currentBuildId())) return
    const version = String(buildId)
    const downloaded = await plugin.listBundles().catch(() => [])
    const bundle = downloaded.find((known) => known.version === version) ?? (await plugin.download(address, version))
    setPending({ id: bundle.id, notes: textOf(manifest.notes)?.trim() ?? '' })
  } catch {
    // Nobody waits for this; the next return to the foreground tries again.
  }
}

/** Small files that change in place are asked for anew each time. Nothing when the server refuses. */
export async function fetchFresh(address: string): Promise<unknown> {
  const answer = await fetch(address, { cache: 'no-store' })
  return answer.ok ? answer.json() : undefined
}

const readBuildId = (value: unknown): number => Number(value) || 0

/** The stamp lies beside the page in every bundle. */
export async function currentBundleStamp(): Promise<BundleStamp> {
  try {
    const { buildId, commit } = fieldsOf(await fetchFresh('./ota-build.json'))
    return { buildId: readBuildId(buildId), commit: textOf(commit) ?? '' }
  } catch {
    return { buildId: 0, commit: '' }
  }
}

export async function currentBuildId(): Promise<number> {
  return (await currentBundleStamp()).buildId
}

/** Tells the listener of the downloaded bundle, at once and on every change. */
export function subscribeOta(listener: Listener): () => void {
  listeners.add(listener)
  listener(pending)
  return () => void listeners.delete(listener)
}

/** Loads the page anew from the downloaded bundle. When that fails, the bundle stays on offer. */
export async function applyOtaNow(): Promise<void> {
  if (!pending) return
  await plugin?.switchTo(pending.id).catch(() => undefined)
}

/** The bundle waits for the next start; until then it is offered again whenever the app comes to the foreground. */
export async function applyOtaLater(): Promise<void> {
  const later = pending
  setPending(null)
  if (later) await plugin?.useFromNextStart(later.id).catch(() => undefined)
}
