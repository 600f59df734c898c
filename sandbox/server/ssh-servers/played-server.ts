/*
 * Runs an SSH server on a free loopback port and returns the controls to cut, re-key or stop it. A
 * connection is remembered, checked against the one login, and then served: a shell goes to
 * `openShell`, a single command through `runLine` and `pour`. All connections work on the same
 * `machine`, so a file deleted in one session is gone for the others too.
 */
import { once } from 'node:events'
import ssh2, { type AuthContext, type Connection, type ParsedKey } from 'ssh2'
import type { Machine } from './commands'
import { runLine } from './commands'
import { openShell, pour } from './shell'

interface Login {
  user: string
  password: string
  /** The user may come with this key instead. */
  publicKey: ParsedKey
}

export type PlayedServer = Awaited<ReturnType<typeof startServer>>

const makeHostKey = () => ssh2.utils.generateKeyPairSync('ed25519').private

/** A real SSH server on this machine's loopback address, with a shell that only plays. */
export async function startServer(machine: Machine, login: Login) {
  // Kept outside `listen`, so that `cut` also reaches connections accepted before a change of host
  // key.
  const connections = new Set<Connection>()

  async function listen() {
    const server = new ssh2.Server({ hostKeys: [makeHostKey()], ident: 'sandbox' }, (connection) => {
      connections.add(connection)
      connection.on('close', () => connections.delete(connection))
      // Whoever leaves without a word is simply gone.
      connection.on('error', () => connection.end())
      connection.on('authentication', (attempt) =>
        mayEnter(attempt, login) ? attempt.accept() : attempt.reject(['password', 'publickey']),
      )
      connection.on('ready', () => serve(connection, machine, login.user))
    })
    server.listen(0, '127.0.0.1')
    // Rejects if listening fails, so nobody receives a server without a port.
    await once(server, 'listening')
    return server
  }

  let server = await listen()

  function cut(): void {
    for (const connection of connections) connection.end()
  }

  return {
    port(): number {
      const address = server.address()
      return typeof address === 'object' && address ? address.port : 0
    },
    /** Ends every connection, as a network does. */
    cut,
    /** As after a new installation. Those who are connected stay. */
    async changeHostKey(): Promise<void> {
      const former = server
      // The new server listens before the old one closes, so it gets a different port; callers
      // must ask `port()` again. Closing the old one only refuses newcomers.
      server = await listen()
      former.close()
    },
    stop(): void {
      // Closing the server does not end open connections, so they are ended first.
      cut()
      server.close()
    },
  }
}

function mayEnter(attempt: AuthContext, { user, password, publicKey }: Login): boolean {
  if (attempt.username !== user) return false
  if (attempt.method === 'password') return attempt.password === password
  // Compares the public key's raw bytes first; the signature is then checked against this known
  // key.
  if (attempt.method !== 'publickey' || !attempt.key.data.equals(publicKey.getPublicSSH())) return false
  // At first only the key is asked about.
  return !attempt.signature || (attempt.blob !== undefined && publicKey.verify(attempt.blob, attempt.signature, attempt.hashAlgo))
}

function serve(connection: Connection, machine: Machine, user: string): void {
  connection.on('session', (accept) => {
    const session = accept()
    session.on('pty', (acceptPty) => acceptPty())
    // There is no accept function when the client wants no reply to its change of size.
    session.on('window-change', (acceptChange) => acceptChange?.())
    session.on('shell', (acceptShell) => openShell(acceptShell(), machine, user))
    session.on('exec', async (acceptExec, _reject, { command }) => {
      const channel = acceptExec()
      // Nobody can set `isStopped` here, so an endless command runs until the channel closes. Line
      // ends stay plain `\n`, unlike in the shell, which needs `\r\n`.
      const code = await pour(runLine(command, { machine, user }), channel, { isStopped: false }, '\n')
      if (channel.destroyed) return
      // The exit code has to go out before the channel ends.
      channel.exit(code)
      channel.end()
    })
  })
}
