/*
 * Runs the SSH sessions of the host and answers for them by session id. `open` creates a session
 * and stores it; the window whose address carries that id then attaches itself through
 * `getStatus`. Typing, resizing and answers to prompts go through the same map, and an id it
 * doesn't hold is ignored or answered as not existing. Commands from the terminal and from `exec`
 * both end in the command records.
 */
import { randomUUID } from 'node:crypto'
import type { SshBridge } from '~/platform/bridge/namespaces/desktop/ssh'
import { openCredential, sealCredential } from '../../process/credentials'
import type { Desktop } from '../../process/desktop'
import type { Answered, HostWindow } from '../../process/windows'
import { dangersIn } from '../../ssh/dangers'
import { createCommandRecords } from '../../ssh/records'
import type { KnownKey, Session } from '../../ssh/session'

/**
 * `openInWindow` is left out because the page builds it from `open`, and `getStatus` is declared
 * again because it needs the calling window as `this`.
 */
export interface SshProcess extends Omit<Answered<SshBridge>, 'openInWindow' | 'getStatus'> {
  getStatus(this: HostWindow, sessionId: string): ReturnType<SshBridge['getStatus']>
  /** Starts a session, whose id is the answer. */
  open(request: Omit<Parameters<SshBridge['openInWindow']>[0], 'label'>): Promise<string>
  /** The window has got this much of the output. */
  taken(sessionId: string, length: number): void
}

export function members(desktop: Desktop): SshProcess {
  const sessions = new Map<string, Session>()
  // Approved host keys by `host:port`. They outlive the sessions, so a later session to the same
  // address starts with the key already known.
  const knownKeys = new Map<string, KnownKey>()
  const records = createCommandRecords(desktop)

  /** Ended sessions stay only as long as their windows. */
  const forget = ({ query }: HostWindow) => {
    // The same query parameter that the page writes when it opens the window ties the window to
    // its session.
    const id = query.get('ssh-session') ?? ''
    sessions.get(id)?.close()
    sessions.delete(id)
  }
  desktop.windows.onClose(forget)
  desktop.onForgetUser(() => {
    // Each session is closed before the map is emptied, since afterwards nothing here could reach
    // it.
    for (const session of sessions.values()) session.close()
    sessions.clear()
  })

  return {
    credAvailable: async () => ({ available: true }),
    wrapCredential: async (auth) => sealCredential(desktop, auth),
    unwrapCredential: async (wrapped) => openCredential(desktop, wrapped),

    async open(request) {
      const { openSession } = await import('../../ssh/session')
      const id = randomUUID()
      const server = { sessionId: id, host: request.host, port: request.port }
      // Port included, so two servers on one host, such as ports 22 and 2222, have separate known
      // keys.
      const address = `${request.host}:${request.port}`
      const session = openSession(
        desktop,
        { ...request, id },
        {
          knownKey: knownKeys.get(address),
          // Read by sessions opened from now on; one already open got its `knownKey` when it
          // started.
          approved: (key) => void knownKeys.set(address, key),
          // The setting is read for each command, so changing `blockDangerous` also affects
          // sessions that are already running.
          dangersOf: (command) => (records.config().blockDangerous ? dangersIn(command) : []),
          ended: (command, durationMs) => void records.keep(server, command, durationMs, 'terminal'),
        },
      )
      sessions.set(id, session)
      return id
    },
    // An ended session may still be in the map while its window is open, so it is filtered out
    // here.
    listSessions: async () => [...sessions.values()].filter((session) => !session.isOver()).map((session) => session.about()),
    async getStatus(sessionId) {
      const session = sessions.get(sessionId)
      // Only the window opened for this session is attached. Any other window may ask for the
      // status without taking over the output.
      if (this.query.get('ssh-session') === sessionId) session?.attach(this)
      return session?.status() ?? { exists: false }
    },
    taken: (sessionId, length) => sessions.get(sessionId)?.taken(length),
    write: async (sessionId, data) => sessions.get(sessionId)?.type(data),
    resize: async (sessionId, columns, rows) => sessions.get(sessionId)?.resize(columns, rows),
    // The session stays in the map until its window closes, so the window can still ask how it
    // ended.
    close: async (sessionId) => sessions.get(sessionId)?.close(),
    approveHostKey: async ({ sessionId }) => sessions.get(sessionId)?.answerHostKey(true),
    rejectHostKey: async ({ sessionId }) => sessions.get(sessionId)?.answerHostKey(false),
    confirmDangerous: async (sessionId, isMeant) => sessions.get(sessionId)?.answerDanger(isMeant),

    // Runs one command outside the terminal. The answer is an error without a connection, the list
    // of dangers if it needs confirming, or the exit code with the id of its record.
    async exec(sessionId, command, options) {
      const session = sessions.get(sessionId)
      if (session?.about().state !== 'connected') return { ok: false, error: '연결된 세션이 아닙니다' }
      const flags = dangersIn(command)
      // Checked whatever `blockDangerous` says. The caller gets past it by repeating the call with
      // `confirmedDangerous`.
      if (flags.length > 0 && !options?.confirmedDangerous) return { blocked: true, flags }
      const { host, port } = session.about()
      // The duration is split off because `keep` takes it as an argument of its own.
      const { durationMs, ...ended } = await session.exec(command)
      return { ok: true, exitCode: ended.exitCode, recordId: records.keep({ sessionId, host, port }, ended, durationMs, 'exec') }
    },
    recordings: {
      query: records.query,
      stats: records.stats,
      analyze: records.analyze,
      config: { get: async () => records.config(), set: async (change) => records.setConfig(change) },
    },
  }
}
