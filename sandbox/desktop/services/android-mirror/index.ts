/*
 * Keeps mirror sessions in memory by id and answers the calls about them. A session is added by
 * start, becomes running after a short delay and is taken out by stop. Input reaches its played
 * phone through inject, either from a direct call or from an incoming "android.input" frame, and
 * accepted input sends the changed picture out as "window-changed". The calls on remote sessions
 * touch none of this state and go to the server through ask.
 */
import { type Fields, fieldsOf, textOf } from '../../../server/request-fields'
import type { Desktop, Service } from '../../process/desktop'
import type { DrawnScreen } from '../../screens/drawn-screens'
import { createPlayedPhone } from './played-phone'

const devices = [
  { serial: '3A241FDJH0017', model: 'Pixel 9', device: 'tokay', label: 'Pixel 9 · USB', state: 'device', connection: 'usb' },
  { serial: '10.20.4.31:5555', model: '매표소 태블릿', device: 'gts9', label: '매표소 태블릿 · TCP', state: 'device', connection: 'tcp' },
  { serial: 'R5CT80XKB2M', model: 'Galaxy A35', device: 'a35x', label: 'Galaxy A35 · USB', state: 'unauthorized', connection: 'usb' },
]

interface MirrorSession {
  id: string
  deviceLabel: string
  status: 'starting' | 'running' | 'stopped'
  controlEnabled: boolean
  pid: number
  windowTitle: string
  phone: ReturnType<typeof createPlayedPhone>
  log: { at: number; level: string; message: string }[]
}

const startingMs = 600
const keptLogLines = 50

/** Plays the devices at this machine, each with the window that mirrors it. The tests with colleagues are the server's. */
export function service(
  { ask, world, log, windows, onFrame, onForgetUser }: Desktop,
  emit: (event: string, payload: unknown) => void,
): Service {
  const sessions = new Map<string, MirrorSession>()
  // Counts up and never down, so the id of a stopped session isn't given out again.
  let started = 0
  onForgetUser(() => sessions.clear())

  // Leaves out the phone, which holds functions, and the log, which has a call of its own. The
  // result is a copy, so a caller doesn't see later changes of status in it.
  const recordOf = ({ phone, log, ...session }: MirrorSession) => session
  function find(id: string): MirrorSession {
    const session = sessions.get(id)
    if (!session) throw new Error('미러링 세션을 찾을 수 없습니다.')
    return session
  }
  // Puts the newest line first and cuts the list behind the fiftieth, so the oldest line goes when
  // a new one comes in.
  function note({ log }: MirrorSession, message: string, level = 'info'): void {
    log.unshift({ at: world.now(), level, message })
    log.splice(keptLogLines)
  }
  // The phone's picture supplies the colour and the text, so they are read anew at each call and
  // follow the last input.
  const windowOf = ({ id, windowTitle, phone }: MirrorSession): DrawnScreen => ({
    id: `window:${id}:0`,
    name: windowTitle,
    type: 'window',
    width: 540,
    height: 1080,
    density: 1,
    ...phone.picture(),
  })

  // Throws for a session that is view-only, and take throws for a key it doesn't know. In both
  // cases nothing is noted as input and no window change is sent.
  function inject(session: MirrorSession, input: Fields): void {
    if (!session.controlEnabled) throw new Error('이 세션은 보기 전용입니다.')
    note(session, `입력: ${session.phone.take(input)}`)
    emit('window-changed', windowOf(session))
  }
  onFrame((frame) => {
    if (frame.type === 'android.session') windows.tell('plugin.onAndroidSession', { session: frame.session })
    // False for a frame of another type and undefined for an id that isn't held here; the next
    // line ends both.
    const session = frame.type === 'android.input' && sessions.get(textOf(frame.local_session_id) ?? '')
    if (!session) return
    try {
      inject(session, fieldsOf(frame.input))
    } catch (failure) {
      // No caller waits for the result of a frame, so a refused input ends up as a warning in the
      // session's log. The same failure in "inject-input" goes back to the one who called.
      note(session, String(failure), 'warn')
    }
  })

  // The id stays one segment of the path: "a/b" becomes "a%2Fb".
  const pathOf = (id: string) => `/co-tests/${encodeURIComponent(id)}`
  interface Named {
    remoteSessionId: string
  }
  return {
    diagnostics: () => ({ adb: { ok: true }, scrcpy: { ok: true }, devices, sessions: [...sessions.values()].map(recordOf) }),
    // An unknown session gives an empty list here, where the calls that use find throw.
    logs: ({ sessionId }: { sessionId: string }) => sessions.get(sessionId)?.log ?? [],
    start({ serial, controlEnabled }: { serial: string; controlEnabled: boolean }) {
      // A device that is listed but not in the state "device", such as the unauthorized Galaxy
      // A35, fails just like an unknown serial.
      const device = devices.find((one) => one.serial === serial && one.state === 'device')
      if (!device) throw new Error('기기를 사용할 수 없습니다. USB 디버깅 권한을 확인하세요.')
      started += 1
      const session: MirrorSession = {
        id: `mirror-${started}`,
        // Not every host writes it as in the list of devices.
        deviceLabel: device.connection === 'tcp' ? `${device.model} · ${serial}` : device.label,
        status: 'starting',
        controlEnabled,
        pid: 4100 + started,
        windowTitle: `Parlora Android · ${device.model} · mirror-${started}`,
        phone: createPlayedPhone(),
        log: [],
      }
      sessions.set(session.id, session)
      note(session, `scrcpy --serial ${serial}`)
      // The session may be stopped within these 600 ms. The callback still holds the object, so it
      // looks at the status first and leaves a stopped one alone.
      world.at(world.now() + startingMs, () => {
        if (session.status !== 'starting') return
        session.status = 'running'
        note(session, '미러링 창이 열렸습니다.')
      })
      return recordOf(session)
    },
    stop({ sessionId }: { sessionId: string }) {
      // The status is set before the session is removed, because the pending start callback can
      // learn of the stop only from the object itself.
      find(sessionId).status = 'stopped'
      sessions.delete(sessionId)
    },
    'set-control-enabled'({ sessionId, enabled }: { sessionId: string; enabled: boolean }) {
      const session = find(sessionId)
      // Takes effect with the next input, since inject reads this flag each time.
      session.controlEnabled = enabled
      note(session, enabled ? '원격 입력을 허용했습니다.' : '원격 입력을 막았습니다.')
      return recordOf(session)
    },
    'inject-input': ({ sessionId, input }: { sessionId: string; input: Fields }) => inject(find(sessionId), input),
    'open-install-guide': () => log('android-mirror: opened the installation guide'),

    'create-remote-session': (request: object) => ask('POST', '/co-tests', request),
    'update-remote-session': ({ remoteSessionId, ...change }: Named) => ask('PATCH', pathOf(remoteSessionId), change),
    'end-remote-session': ({ remoteSessionId }: Named) => ask('DELETE', pathOf(remoteSessionId)),
    'join-remote-session': ({ remoteSessionId }: Named) => ask('POST', `${pathOf(remoteSessionId)}/members`),
    'acquire-control': ({ remoteSessionId, force }: Named & { force: boolean }) =>
      ask('POST', `${pathOf(remoteSessionId)}/control`, { force }),
    'heartbeat-control': ({ remoteSessionId }: Named) => ask('PUT', `${pathOf(remoteSessionId)}/control`),
    'release-control': ({ remoteSessionId }: Named) => ask('DELETE', `${pathOf(remoteSessionId)}/control`),
    'send-remote-input': ({ remoteSessionId, input }: Named & { input: object }) =>
      ask('POST', `${pathOf(remoteSessionId)}/input`, { input }),

    /** For the host's page, which draws them like all other windows. */
    windows: () => [...sessions.values()].filter(({ status }) => status === 'running').map(windowOf),
  }
}
