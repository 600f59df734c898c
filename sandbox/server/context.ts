import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { Person } from '../people/types'
import type { Connections } from './connections'
import type { Devices } from './devices'
import type { Releases } from './releases/releases'
import type { SignIn } from './sign-in/provider'
import type { World } from './world/world'

declare module 'fastify' {
  interface FastifyContextConfig {
    /** Answers without a signed-in device. Every other route below "/api/v1/" refuses with 401. */
    open?: boolean
  }
}

/** What a family of routes gets. It keeps records of its own in plain variables: they start afresh with the world. */
export interface Context {
  app: FastifyInstance
  world: World
  devices: Devices
  connections: Connections
  signIn: SignIn
  /** Folder of the built client, where there is one. */
  page: string | undefined
  releases: Releases
  /** Runs the task when this world ends, by a reset or with the sandbox. */
  onEnd(task: () => void): void
  /** Whose device sent the request. */
  asker(request: FastifyRequest): Person
}

/** A module in `routes/<subsystem>/`: `<family>.ts`, or `<family>/index.ts` where a family needs several files. */
export interface RouteModule {
  routes(context: Context): void | Promise<void>
}
