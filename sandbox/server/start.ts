import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Duplex } from 'node:stream'
import type { Company } from '../people/types'
import { routeFamilies } from './families'
import { type BuiltPages, createMessenger, type Messenger } from './messenger'

export interface SandboxOptions extends BuiltPages {
  /** 0 takes any free port. */
  port: number
  /** The moment at which the company's history ends, in epoch milliseconds. */
  now?: number
  /** Another company than the usual one. */
  company?: (now: number) => Company | Promise<Company>
  /** The company with 500 people and years behind it. */
  grown?: boolean
}

export interface Sandbox {
  address: string
  stop(): Promise<void>
}

const loopbackHost = /^(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/

/** Starts the messenger server and its identity provider on this machine's loopback address. */
export async function startSandbox({ port, now, company = usualCompany, grown = false, ...pages }: SandboxOptions): Promise<Sandbox> {
  let messenger = await freshMessenger(grown)

  async function freshMessenger(afterYears: boolean): Promise<Messenger> {
    const endsAt = now ?? Date.now()
    const people = await company(endsAt)
    if (afterYears) (await import('../people/growth')).addYears(people, endsAt)
    return createMessenger(people, pages, reset)
  }

  async function reset(afterYears = grown): Promise<void> {
    const old = messenger
    messenger = await freshMessenger(afterYears)
    await old.stop()
  }

  const server = createServer((request, response) => {
    if (loopbackHost.test(request.headers.host ?? '')) messenger.app.server.emit('request', request, response)
    else response.writeHead(421).end()
  })
  /** The server waits for these when it closes, but does not end them. */
  const upgraded = new Set<Duplex>()
  server.on('upgrade', (request, socket, head) => {
    upgraded.add(socket)
    socket.once('close', () => upgraded.delete(socket))
    messenger.app.server.emit('upgrade', request, socket, head)
  })
  const address = await new Promise<AddressInfo | string | null>((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, '127.0.0.1', () => resolve(server.address()))
  })
  const takenPort = typeof address === 'object' && address ? address.port : port

  return {
    address: `http://127.0.0.1:${takenPort}`,
    async stop() {
      await messenger.stop()
      server.closeAllConnections()
      for (const socket of upgraded) socket.destroy()
      await new Promise((resolve) => server.close(resolve))
    },
  }
}

async function usualCompany(now: number): Promise<Company> {
  const { createCompany } = await import('../people/company')
  const company = createCompany(now)
  for (const family of await routeFamilies()) family.seedCompany?.(company, now)
  company.messages.sort((one, other) => one.createdAt - other.createdAt)
  return company
}
