import { officeDevices } from '../../people/seeds/office-devices'
import { officeOf } from '../company/office'
import { perWorld } from '../world/per-world'
import type { World } from '../world/world'
import { initialFiles } from './files'
import type { PlayedServer } from './played-server'

/** Ids of the office's devices that can really be entered. */
const playedServerIds = ['build', 'files', 'database'] as const
export type PlayedServerId = (typeof playedServerIds)[number]

export const sshUser = 'deploy'
export const sshPassword = 'sandbox-shell'
export const sshPassphrase = 'sandbox-key'

/** The server that this machine's own address leads to. */
const ownServer: PlayedServerId = 'build'

const nameOf = (id: PlayedServerId) => officeDevices.find((device) => device.id === id)?.hostname ?? id

/** What lies behind an address that somebody connects to; nothing for all the world but the played servers. */
export function serverBehind(world: World, host: string, port: number): PlayedServerId | undefined {
  if (port !== 22) return undefined
  if (host === '127.0.0.1' || host === 'localhost') return ownServer
  const device = officeOf(world).find(({ ip, hostname, id }) => [ip, hostname, hostname?.split('.')[0], id].includes(host))
  return playedServerIds.find((id) => id === device?.id)
}

/** The user's private key, which opens with `sshPassphrase`. Made at its first use. */
export const sshKeyOf = perWorld(async () => {
  const { default: ssh2 } = await import('ssh2')
  const { private: privateKey } = ssh2.utils.generateKeyPairSync('ed25519', { passphrase: sshPassphrase, cipher: 'aes256-ctr', rounds: 16 })
  const publicKey = ssh2.utils.parseKey(privateKey, sshPassphrase)
  if (publicKey instanceof Error) throw publicKey
  return { privateKey, publicKey }
})

const startedOf = perWorld(() => new Map<PlayedServerId, Promise<PlayedServer>>())

/** The server, started at its first use. */
export function sshServerOf(world: World, id: PlayedServerId): Promise<PlayedServer> {
  const started = startedOf(world)
  const server = started.get(id) ?? start(world, id)
  started.set(id, server)
  return server
}

async function start(world: World, id: PlayedServerId): Promise<PlayedServer> {
  const { startServer } = await import('./played-server')
  const { publicKey } = await sshKeyOf(world)
  const machine = { name: nameOf(id).split('.')[0] ?? id, files: initialFiles(), now: world.now }
  const server = await startServer(machine, { user: sshUser, password: sshPassword, publicKey })
  world.onEnd(server.stop)
  return server
}
