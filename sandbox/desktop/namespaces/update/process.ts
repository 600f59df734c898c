/*
 * Carries one update state from the check through the download to the install, and tells the
 * windows of each step. A check starts on request, at the start and when a version is published,
 * but only one runs at a time. Installing requires the state `downloaded`; it sets the
 * application's version and reloads the windows after a short delay.
 */
import type { InstallResult, UpdateBridge, UpdateState } from '~/platform/bridge/namespaces/desktop/updates'
import { fieldsOf, textOf } from '../../../server/request-fields'
import type { Desktop } from '../../process/desktop'
import { downloadSigned } from '../../process/download'
import { requestJson } from '../../process/server-requests'
import type { Answered } from '../../process/windows'

/** Of the machine that this installation pretends to be on. The download page tells it to whoever tries an update. */
const administratorPassword = 'sandbox'
/**
 * Which field of the manual download holds the address on each platform; others fall back to
 * `appimage_url`.
 */
const installerFields: Record<string, string> = { darwin: 'dmg_url', win32: 'exe_url' }

/** So long the old version still shows that it is ending. */
const restartMs = 500

/** Newer versions of the application itself: found, downloaded and checked by the host, installed when the user says so. */
export function members({ address, application, releases, windows, log }: Desktop): Answered<UpdateBridge> {
  const releasePage = `${address}/releases/`
  // Kept as well as sent, so that `getStatus` can answer windows that missed the events.
  let state: UpdateState = { kind: 'idle' }
  let autoCheckEnabled = true
  let checking: Promise<void> | undefined

  // The state is set before the windows hear of it, so one that asks back at once gets the new
  // state.
  function change(next: UpdateState): void {
    state = next
    windows.tell('update.onEvent', next)
  }

  // Goes from `checking` to `not-available`, or through `available` and `progress` to
  // `downloaded`. Failures end in the state `error` instead of a rejection, so `look` can drop the
  // promise.
  async function check(): Promise<void> {
    change({ kind: 'checking' })
    try {
      const release = fieldsOf(await requestJson(`${releasePage}desktop-latest.json`))
      const version = String(release.version)
      if (version === application.version) return change({ kind: 'not-available' })
      // Kept because the `progress` states replace `available`, and `downloaded` has to name the
      // version and notes again.
      const found = { version, releaseNotes: textOf(release.releaseNotes) }
      change({ kind: 'available', ...found })
      // 512 of 2048 gives 25 percent. A total of 0 is replaced by 1 so that the division stays
      // finite.
      await downloadSigned(`${releasePage}desktop/${version}`, (transferred, total) =>
        change({ kind: 'progress', percent: Math.round((100 * transferred) / (total || 1)), transferred, total }),
      )
      change({ kind: 'downloaded', ...found })
    } catch (failure) {
      log(`update: ${failure}`)
      change({ kind: 'error', message: failure instanceof Error ? failure.message : String(failure) })
    }
  }

  // Whoever asks during a check gets the promise of the running one, so two downloads never
  // overwrite each other's state.
  function checkOnce(): Promise<void> {
    checking ??= check().finally(() => {
      // Cleared on either outcome, or no later check could start.
      checking = undefined
    })
    return checking
  }

  /** The windows come back with the new version. */
  function install(version: string): InstallResult {
    application.version = version
    // Set directly rather than through `change`: the windows get no event, only the reload that
    // follows.
    state = { kind: 'idle' }
    // Delayed so that the caller receives the answer before its window reloads.
    setTimeout(() => windows.tell('reload'), restartMs)
    return { ok: true }
  }

  // Starts a check only for a version that is neither running nor already downloaded. With 1.0
  // running and 1.1 downloaded, publishing 1.1 again does nothing, while 1.2 starts a check.
  function look(): void {
    const { version } = releases.desktopApp()
    const isKnown = version === application.version || (state.kind === 'downloaded' && state.version === version)
    if (autoCheckEnabled && !isKnown) void checkOnce()
  }
  releases.onPublish(look)
  // Finds a version that was published before this host started.
  look()

  return {
    getStatus: async () => ({ disabled: false, state, autoCheckEnabled, currentVersion: application.version }),
    check: checkOnce,
    // Governs only the checks that `look` starts. One already running goes on, and `check` works
    // either way.
    setAutoCheck: async (enabled) => {
      autoCheckEnabled = enabled
    },
    getManualDownload: async () => {
      const { version } = releases.desktopApp()
      return {
        latest_version: version,
        platform: process.platform,
        [installerFields[process.platform] ?? 'appimage_url']: `${releasePage}desktop/${version}`,
        release_page: releasePage,
      }
    },
    installNow: async () => {
      if (state.kind !== 'downloaded') return { ok: false, reason: '설치할 새 버전이 없습니다.' }
      // With `needsAuth` the state stays `downloaded`, so the user can go on to
      // `installWithPassword`.
      return releases.desktopApp().needsPassword ? { ok: false, needsAuth: true } : install(state.version)
    },
    installWithPassword: async (password) => {
      if (state.kind !== 'downloaded') return { ok: false, reason: '설치할 새 버전이 없습니다.' }
      // A wrong password also leaves the state alone, so it can be tried again without another
      // download.
      return password === administratorPassword ? install(state.version) : { ok: false, reason: '암호가 올바르지 않습니다.' }
    },
  }
}
