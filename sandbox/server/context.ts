import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { Company, Person } from '../people/types'
import type { Device, Devices } from './devices'
import type { Connections } from './push/connections'
import type { Releases } from './releases/releases'
import type { SignIn } from './sign-in/provider'
import type { Switch } from './trouble/switch'
import type { World } from './world/world'

declare module 'fastify' {
  interface FastifyContextConfig {
    /** Answers without a signed-in device. Every other route below "/api/v1/" refuses with 401. */
    open?: boolean
  }
}

/** What a family of routes gets. Its own records are plain variables, shared and seeded ones `perWorld`: both start afresh with the world. */
export interface Context {
  app: FastifyInstance
  world: World
  devices: Devices
  connections: Connections
  signIn: SignIn
  /** Folder of the built client, where there is one. */
  page: string | undefined
  releases: Releases
  /** Whose device sent the request. */
  asker(request: FastifyRequest): Person
  askingDevice(request: FastifyRequest): Device
  /** Says what happens when a test turns one of the family's own switches. */
  onSwitch<Order, Result>(which: Switch<Order, Result>, turn: (order: Order) => NoInfer<Result> | Promise<NoInfer<Result>>): void
  /** Adds what the tool has in a company of 500 people with years behind it, where a test or `npm start` asks for one. */
  onGrowth(grow: () => void | Promise<void>): void
  /** Adds a line to what `npm start` prints, for what nobody can guess, such as a password. `text` gets the sandbox's address. */
  introduce(label: string, text: (address: string) => string | Promise<string>): void
}

/** A module in `routes/<subsystem>/`: `<family>.ts`, or `<family>/index.ts` where a family needs several files. */
export interface RouteModule {
  routes(context: Context): void | Promise<void>
  /** Adds the tool's channels, messages, files or accounts to the usual company. It runs at every start, so it is to be quick. */
  seedCompany?(company: Company, now: number): void
}
