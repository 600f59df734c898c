/*
 * Joins a remote Android session, takes and returns its control, and sends key presses. Answers to
 * requests and events from the host both end in `set`, which merges the change, starts or stops
 * the heartbeat to match, and publishes the result. The state is replaced and never altered in
 * place, so the shared initial object stays as it is.
 */
import { errorMessage } from '~/platform/bridge/errors'
import type { Unsubscribe } from '~/platform/bridge/events'
import { fieldOf } from '~/platform/bridge/json-fields'
import type { AndroidKey } from './android-keys'
import { callAndroidMirrorService, type RemoteAndroidSession, readRemoteAndroidSession, sessionOf } from './remote-session'

export interface AndroidControlState {
  session: RemoteAndroidSession | null
  hasControl: boolean
  isBusy: boolean
  error: string | null
}

export const initialAndroidControl: AndroidControlState = { session: null, hasControl: false, isBusy: false, error: null }

export const heartbeatMs = 2000

/**
 * Undefined without a session, which is why `follow` wraps it in `Boolean`.
 */
export const isControlPossible = ({ session }: AndroidControlState) => session?.status === 'live' && session.control_allowed

/**
 * The first match wins: busy hides an error, and an error hides the session. A live session held
 * by somebody with a blank name shows the user tag instead.
 */
export function androidSessionStatusText({ session, hasControl, isBusy, error }: AndroidControlState): string {
  if (isBusy) return '원격 세션 확인 중'
  if (error) return error
  if (!session) return '원격 세션 미연결'
  if (session.status !== 'live') return '세션 종료됨'
  if (!session.control_allowed) return '보기 전용'
  if (hasControl) return '제어권 보유 중'
  const { controller } = session
  return controller ? `현재 제어: ${controller.holder_name || controller.holder_user_tag}` : '제어 가능'
}

/** The remote control of one shared device, on which one person at a time may press keys. */
export class AndroidControl {
  private readonly remoteSessionId: string
  private readonly publish: (state: AndroidControlState) => void
  private readonly unsubscribe: Unsubscribe
  private state = initialAndroidControl
  /**
   * Empty until the join has answered, and afterwards too if the device could not be identified.
   */
  private ownDeviceId = ''
  /**
   * Set exactly while the state has both control and a session.
   */
  private heartbeat: ReturnType<typeof setInterval> | undefined
  private isClosed = false

  constructor(remoteSessionId: string, publish: (state: AndroidControlState) => void) {
    this.remoteSessionId = remoteSessionId
    this.publish = publish
    // Subscribed before joining, so that no event falls between the two.
    this.unsubscribe = api.plugin.onAndroidSession((event) => this.follow(fieldOf('session', readRemoteAndroidSession)(event)))
    void this.join()
  }

  /** By force also from somebody else. */
  take(force: boolean): Promise<void> {
    return this.change(async (remoteSessionId) => {
      const answer = await callAndroidMirrorService('acquire-control', { remoteSessionId, force })
      return { session: fieldOf('session', sessionOf)(answer), hasControl: true }
    })
  }

  giveBack(): Promise<void> {
    // Remembered for a failed return: whoever held control still has it then, and the heartbeat
    // goes on.
    const { hasControl } = this.state
    return this.change(
      async (remoteSessionId) => ({
        session: sessionOf(await callAndroidMirrorService('release-control', { remoteSessionId })),
        hasControl: false,
      }),
      hasControl,
    )
  }

  async press(key: AndroidKey): Promise<void> {
    const { session, hasControl } = this.state
    // Without control a press is dropped silently. A press that fails only sets the error and
    // leaves control in place.
    if (!session || !hasControl) return
    const request = { remoteSessionId: session.session_id, input: { type: 'key', key } }
    await callAndroidMirrorService('send-remote-input', request).catch((failure) => this.set({ error: errorMessage(failure) }))
  }

  close(): void {
    this.isClosed = true
    this.unsubscribe()
    clearInterval(this.heartbeat)
  }

  private async join(): Promise<void> {
    this.set({ isBusy: true, error: null })
    try {
      // A device that cannot identify itself may still join and watch; only a failed join is an
      // error.
      const [self, answer] = await Promise.all([
        api.screenShare.selfInfo().catch(() => undefined),
        callAndroidMirrorService('join-remote-session', { remoteSessionId: this.remoteSessionId }),
      ])
      // Must precede `isHeldHere`, which compares with it.
      this.ownDeviceId = self?.device_id ?? ''
      const session = sessionOf(answer)
      this.set({ session, hasControl: this.isHeldHere(session), isBusy: false })
    } catch (failure) {
      const text = errorMessage(failure)
      // "HTTP 404" and "session not_found" both read as an expired session; other texts are shown
      // as they are.
      this.set({ error: /404|not_found/.test(text) ? 'Android 공동 테스트 세션이 만료되었습니다.' : text, isBusy: false })
    }
  }

  private follow(session: RemoteAndroidSession | undefined): void {
    // Also drops an event without a readable session, as undefined equals no id.
    if (session?.session_id !== this.remoteSessionId) return
    // Permission is judged by the session in the event, not by the one it replaces.
    const state = { ...this.state, session }
    this.set({ session, error: null, hasControl: Boolean(isControlPossible(state)) && this.isHeldHere(session) })
  }

  private isHeldHere({ controller }: RemoteAndroidSession): boolean {
    // While the own id is unknown, no holder matches.
    return Boolean(this.ownDeviceId) && controller?.holder_device_id === this.ownDeviceId
  }

  /**
   * Wraps a request in the busy state. `work` returns the fields to change; when it fails, control
   * falls to `hasControlAfterFailure`, so a failed `take` ends without control.
   */
  private async change(work: (remoteSessionId: string) => Promise<Partial<AndroidControlState>>, hasControlAfterFailure = false) {
    const { session } = this.state
    if (!session) return
    this.set({ isBusy: true, error: null })
    try {
      this.set({ ...(await work(session.session_id)), isBusy: false })
    } catch (failure) {
      this.set({ hasControl: hasControlAfterFailure, error: errorMessage(failure), isBusy: false })
    }
  }

  private set(change: Partial<AndroidControlState>): void {
    // A late answer after `close` stops here; otherwise it could start a heartbeat that nobody
    // clears.
    if (this.isClosed) return
    this.state = { ...this.state, ...change }
    this.keepControl(this.state.hasControl ? this.state.session?.session_id : undefined)
    this.publish(this.state)
  }

  /** The server takes the control back from whoever falls silent. */
  private keepControl(remoteSessionId: string | undefined): void {
    // Only a change between held and not held matters. Restarting at every `set` would push the
    // next beat back each time.
    if (Boolean(remoteSessionId) === Boolean(this.heartbeat)) return
    clearInterval(this.heartbeat)
    this.heartbeat = remoteSessionId
      ? setInterval(() => {
          // `set` comes back to `keepControl` without an id, which clears this interval.
          callAndroidMirrorService('heartbeat-control', { remoteSessionId }).catch(() => this.set({ hasControl: false }))
        }, heartbeatMs)
      : undefined
  }
}
