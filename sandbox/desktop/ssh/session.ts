/*
 * Runs one SSH connection from the host key check through login to an interactive terminal. State
 * moves through change, which tells the attached window and makes closed and error final. Terminal
 * output goes two ways: to the window, with a limit on what it has not yet taken, and to a command
 * reader that reports finished commands. Input passes through a typed-line tracker, so a dangerous
 * command can be held before its Enter is sent.
 */
import { createHash } from 'node:crypto'
import ssh2, { type ClientChannel } from 'ssh2'
import type { CommandDanger, HostKeyQuestion, SshAuth, SshServer, SshSession } from '~/platform/bridge/namespaces/desktop/ssh'
import { serverBehind, sshServerOf } from '../../server/ssh-servers/home'
import type { Desktop } from '../process/desktop'
import type { HostWindow } from '../process/windows'
import { createCommandReader, type EndedCommand, longestOutput } from './command-marks'
import { createTypedLine } from './typed-line'

export interface KnownKey {
  keyType: string
  fingerprint: string
}

interface SessionRequest extends SshServer {
  id: string
  user: string
  auth: SshAuth
  cols: number
  rows: number
}

/**
 * What the session leaves to its owner: remembering keys, judging commands and keeping records.
 */
interface SessionEvents {
  /** The server's key, when it was approved before. */
  knownKey: KnownKey | undefined
  approved(key: KnownKey): void
  /** Why a command that somebody typed is not to run yet. */
  dangersOf(command: string): CommandDanger[]
  ended(command: EndedCommand, durationMs: number): void
}

interface ExecOutcome extends EndedCommand {
  durationMs: number
}

/** How much may be on its way to the window before the server has to wait. */
const mostOnTheWay = 1024 * 1024

export type Session = ReturnType<typeof openSession>

/** One connection to a played server, with its terminal. */
export function openSession(desktop: Desktop, request: SessionRequest, events: SessionEvents) {
  const { id, host, port, user, auth, cols, rows } = request
  const client = new ssh2.Client()
  const about = { sessionId: id, host, port }
  let state: SshSession['state'] = 'connecting'
  let error: string | null = null
  // Set only while the user is being asked about the server's key.
  let question: { asked: HostKeyQuestion; answer(isTrusted: boolean): void } | undefined
  let channel: ClientChannel | undefined
  // While this is true, a command waits at the prompt for answerDanger and typing is ignored.
  let heldCommand = false
  const typed = createTypedLine()

  let window: HostWindow | undefined
  let unheard = ''
  // Counted in string length, so the lengths passed to taken have to be counted the same way.
  let onTheWay = 0

  const isOver = () => state === 'closed' || state === 'error'

  function change(next: typeof state, why: string | null = null): void {
    // The first ending wins. A failed login reports an error and then a close, and without this
    // check the close would wipe out the reason.
    if (isOver()) return
    state = next
    error = why
    window?.tell('ssh.onState', { ...about, user, state, error })
    if (!isOver()) return
    question = undefined
    client.end()
  }

  function deliver(data: string): void {
    // The terminal may speak before a window is attached, so its output is collected until then.
    if (!window) {
      unheard += data
      return
    }
    onTheWay += data.length
    if (onTheWay > mostOnTheWay) channel?.pause()
    window.tell('ssh.onData', { sessionId: id, data })
  }

  function checkHostKey(key: Buffer, verify: (isTrusted: boolean) => void): void {
    // The key begins with the length of its type name as four big-endian bytes. For ssh-ed25519
    // the length is 11, so the name is in bytes 4 to 14.
    const keyType = key.subarray(4, 4 + key.readUInt32BE(0)).toString()
    // The usual OpenSSH form: the SHA-256 hash in base64 without its padding.
    const fingerprint = `SHA256:${createHash('sha256').update(key).digest('base64').replace(/=+$/, '')}`
    const known = events.knownKey
    // A key that was approved before passes without a question.
    if (known?.fingerprint === fingerprint) {
      verify(true)
      return
    }
    const asked: HostKeyQuestion = {
      kind: known ? 'changed' : 'tofu',
      keyType,
      fingerprint,
      previousFingerprints: known && [known.fingerprint],
    }
    question = {
      asked,
      answer(isTrusted) {
        // Cleared first, so a second answer finds no question and does nothing.
        question = undefined
        if (isTrusted) events.approved({ keyType, fingerprint })
        // The state changes before the handshake hears the answer. After a refusal the session is
        // already closed, so the connection error that follows can't turn it into an error.
        change(isTrusted ? 'connecting' : 'closed')
        verify(isTrusted)
      },
    }
    change('awaiting-hostkey')
    const { kind, ...shown } = asked
    desktop.windows.tell(kind === 'tofu' ? 'ssh.onHostKeyTofu' : 'ssh.onHostKeyChanged', { ...about, ...shown })
  }

  function openTerminal(): void {
    client.shell({ term: 'xterm-256color', cols, rows }, (failure, opened) => {
      if (failure) {
        change('error', failure.message)
        return
      }
      // Set when a command starts and read when it ends, to get its duration.
      let startedAt = 0
      const read = createCommandReader(
        () => {
          startedAt = Date.now()
        },
        (command) => events.ended(command, Date.now() - startedAt),
      )
      channel = opened
      // Decoding in the stream keeps a character whole when its bytes arrive in two chunks.
      opened.setEncoding('utf8')
      opened.on('data', (data: string) => {
        deliver(data)
        read(data)
      })
      opened.on('close', () => change('closed'))
      change('connected')
    })
  }

  async function connect(): Promise<void> {
    const server = serverBehind(desktop.world, host, port)
    // Host and port only select the played server; the connection itself goes to the local port on
    // which that server listens.
    if (!server) {
      change('error', `${host}:${port} 에 연결할 수 없습니다`)
      return
    }
    const login = auth.method === 'password' ? { password: auth.password } : { privateKey: auth.privateKey, passphrase: auth.passphrase }
    client.on('ready', openTerminal)
    client.on('error', (failure) => change('error', reasonOf(failure)))
    client.on('close', () => change('closed'))
    const address = { host: '127.0.0.1', port: (await sshServerOf(desktop.world, server)).port() }
    // The user may take any time to compare fingerprints.
    client.connect({ ...address, ...login, username: user, readyTimeout: 0, hostVerifier: checkHostKey })
  }
  // The client throws for a key that it can't read.
  void connect().catch((failure) => change('error', reasonOf(failure)))

  return {
    about: (): SshSession => ({ id, host, port, user, state }),
    isOver,
    status: () => ({ exists: true, state, error, host, port, user, pendingPrompt: question?.asked ?? null }),
    /** From now on the window hears what the terminal shows, beginning with what it has missed. */
    attach(listening: HostWindow): void {
      // The first window keeps the session; later calls change nothing.
      if (window) return
      window = listening
      // The window is already set at this point, otherwise deliver would put the missed text back
      // into the buffer.
      const missed = unheard
      unheard = ''
      if (missed) deliver(missed)
    },
    taken(length: number): void {
      onTheWay -= length
      // Resumes below 512 KiB although it pauses above 1 MiB, so the channel doesn't switch back
      // and forth around a single limit.
      if (onTheWay < mostOnTheWay / 2) channel?.resume()
    },
    type(data: string): void {
      if (heldCommand) return
      // Splits pasted text into lines that keep their line break. For "ls\rpwd" the first piece
      // ends with a break and is entered, while "pwd" stays at the prompt.
      for (const [line] of data.matchAll(/[^\r\n]*[\r\n]?/g)) {
        const text = line.replace(/[\r\n]$/, '')
        typed.type(text)
        channel?.write(text)
        if (text === line) continue
        const command = typed.enter()
        // The text has already been sent and stands at the prompt; only the Enter is held back. If
        // the line is flagged, whatever follows it in the same data is dropped.
        const flags = events.dangersOf(command)
        if (flags.length > 0) {
          heldCommand = true
          desktop.windows.tell('ssh.onCommandBlocked', { sessionId: id, command, flags })
          return
        }
        channel?.write('\r')
      }
    },
    answerDanger(isMeant: boolean): void {
      // Enter runs the waiting command, and Ctrl+C discards the line.
      if (heldCommand) channel?.write(isMeant ? '\r' : '\x03')
      heldCommand = false
    },
    // The ssh2 call takes rows before columns, the reverse of the order here.
    resize: (columns: number, lines: number) => channel?.setWindow(lines, columns, 0, 0),
    answerHostKey: (isTrusted: boolean) => question?.answer(isTrusted),
    close: () => change('closed'),
    // Runs on a channel of its own beside the terminal, so its output doesn't reach the window or
    // the command reader. The caller gets the outcome instead, or a rejection if the channel can't
    // be opened.
    exec(command: string): Promise<ExecOutcome> {
      const startedAt = Date.now()
      return new Promise((resolve, reject) => {
        client.exec(command, (failure, running) => {
          if (failure) {
            reject(failure)
            return
          }
          let output = ''
          running.setEncoding('utf8')
          running.on('data', (data: string) => {
            output += data
            // Nobody could stop a command that never ends.
            if (output.length > longestOutput) running.close()
          })
          // Without an exit code the outcome has null. Output past 64 KiB is cut off and marked as
          // truncated.
          running.on('close', (exitCode: number | null = null) =>
            resolve({
              command,
              output: output.slice(0, longestOutput),
              truncated: output.length > longestOutput,
              exitCode,
              durationMs: Date.now() - startedAt,
            }),
          )
        })
      })
    },
  }
}

/**
 * Turns a refused login and an unreadable key into advice for the user; other messages pass
 * through unchanged.
 */
function reasonOf(failure: Error & { level?: string }): string {
  if (failure.level === 'client-authentication') return '인증 실패 — 사용자와 비밀번호 또는 개인키를 확인하세요'
  if (/privateKey|passphrase/i.test(failure.message)) return '개인키를 읽을 수 없습니다 — 키와 passphrase 를 확인하세요'
  return failure.message
}
