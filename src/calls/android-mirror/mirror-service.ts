/*
 * Wraps the desktop host's Android operations in typed functions. Answers that the app uses go
 * through readers, which turn unknown JSON into devices, sessions and log entries, while the plain
 * commands pass their answer on unread. Sessions come in two kinds with separate ids: a local one
 * mirrors a device at this machine, and a remote one is the test that colleagues join.
 */
import { idOf, listOf, mustRead, numberOf, optional, type Read, recordOf, recordOrDefaults, textOf } from '~/platform/bridge/json-fields'
import type { AndroidKey } from '../screen-share/viewer/android/android-keys'
import { callAndroidMirrorService as call, sessionOf } from '../screen-share/viewer/android/remote-session'

/**
 * Only the serial has no fallback, since it identifies the device when mirroring starts and keys
 * its row in the list.
 */
const readDevice = recordOf({ serial: textOf, model: '', device: '', label: '', state: '', connection: '' })
/** An Android device that this machine can see. */
export type MirrorDevice = Read<typeof readDevice>

const readSession = recordOf({
  id: idOf,
  deviceLabel: '',
  status: '',
  /** Whether keys and texts reach the device. */
  controlEnabled: false,
  pid: optional(numberOf),
  /** Of the window in which the host shows the device. */
  windowTitle: '',
})
/** A device whose screen this machine mirrors. */
export type MirrorSession = Read<typeof readSession>
const mirrorSessionOf = (answer: unknown) => mustRead(readSession, answer)

const readTool = recordOrDefaults({ ok: false })
/**
 * A tool that is left out of the answer reads as not ok, so the devices and sessions still get
 * through.
 */
const readDiagnostics = recordOf({ adb: readTool, scrcpy: readTool, devices: listOf(readDevice), sessions: listOf(readSession) })

/**
 * The time may be a text or a number and is kept as it came, so whoever shows it must handle both.
 */
const readLogEntry = recordOf({ at: (value: unknown) => textOf(value) ?? numberOf(value), level: '', message: '' })
export type MirrorLogEntry = Read<typeof readLogEntry>

/**
 * The type of the options is derived from this object, so a new option needs a default here.
 * Control is off unless the caller of start says otherwise.
 */
export const androidMirrorDefaults = {
  /** Of the picture's longer side, in pixels. */
  maxSize: 1600,
  maxFps: 30,
  audio: false,
  stayAwake: true,
  turnScreenOff: false,
  showTouches: true,
  controlEnabled: false,
}
export type MirrorOptions = typeof androidMirrorDefaults

export type MirrorInput = { type: 'key'; key: AndroidKey } | { type: 'text'; text: string }

interface CoTestRequest {
  channel_slug: string
  local_session_id: string
  device_label: string
  control_allowed: boolean
}

/** The desktop host's work with Android devices, and the tests that colleagues take part in. */
export const mirrorService = {
  diagnostics: async () => mustRead(readDiagnostics, await call('diagnostics')),
  logs: async (sessionId: string) => listOf(readLogEntry)(await call('logs', { sessionId })),
  start: async (request: MirrorOptions & { serial: string }) => mirrorSessionOf(await call('start', request)),
  stop: (sessionId: string) => call('stop', { sessionId }),
  setControlEnabled: async (sessionId: string, enabled: boolean) =>
    mirrorSessionOf(await call('set-control-enabled', { sessionId, enabled })),
  injectInput: (sessionId: string, input: MirrorInput) => call('inject-input', { sessionId, input }),
  openInstallGuide: () => call('open-install-guide'),

  createCoTest: async (request: CoTestRequest) => sessionOf(await call('create-remote-session', request)),
  // The two spellings of the field names are what the operation is sent, so they can't be made
  // alike here alone.
  allowControl: async (remoteSessionId: string, control_allowed: boolean) =>
    sessionOf(await call('update-remote-session', { remoteSessionId, control_allowed })),
  endCoTest: (remoteSessionId: string) => call('end-remote-session', { remoteSessionId }),
  joinCoTest: (remoteSessionId: string) => call('join-remote-session', { remoteSessionId }),
}
