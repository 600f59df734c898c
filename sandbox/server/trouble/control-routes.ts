/*
 * Mounts the POST routes below "/sandbox/" through which a test steers the running server: its
 * connections, pushed frames, clock, sign-ins, expiries and resets. Each handler passes fields of
 * the JSON body straight on to the context's objects or to the two levers, and answers an empty
 * object unless there is something to hand back, as a sign-in does.
 */
import { randomUUID } from 'node:crypto'
import type { Context } from '../context'
import { growCompany } from '../growth'
import { Refusal } from '../refusal'
import type { MovableClock } from '../world/clock'

/** What a test asks of the connections; see `ConnectionSwitches`. */
export type ConnectionOrder =
  { order: 'close'; person?: string; code?: number; reason?: string } | { order: 'hold' | 'bar'; person?: string } | { order: 'release' }

export interface PushOrder {
  /** Everybody when left out. */
  people?: string[]
  frame: { type: string; [field: string]: unknown }
}

interface Levers {
  clock: MovableClock
  /**
   * `afterYears` is set only by the switch for a grown company; the plain reset route leaves it
   * out.
   */
  reset(afterYears?: boolean): Promise<void>
}

/** The switches that `control.ts` turns. Only this machine reaches them, so they trust what they are sent. */
export function controlRoutes({ app, world, devices, connections, onSwitch }: Context, { clock, reset }: Levers): void {
  app.post<{ Body: ConnectionOrder }>('/sandbox/connections', async ({ body }) => {
    if (body.order === 'release') connections.release()
    else if (body.order === 'close') connections.close(body.person, body.code, body.reason)
    else connections[body.order](body.person)
    return {}
  })
  app.post<{ Body: PushOrder }>('/sandbox/push', async ({ body }) => {
    connections.push(body.people ?? world.people.keys(), body.frame)
    return {}
  })

  app.post<{ Body: { to?: number; by?: number } }>('/sandbox/clock', async ({ body }) => {
    // `to` wins over `by`: at 1000, `{ by: 500 }` sets 1500, while an empty body sets the current
    // time again. The answer waits for the tasks that fell due, so their effects are there when
    // the test goes on.
    await clock.set(body.to ?? clock.now() + (body.by ?? 0))
    return {}
  })

  app.post<{ Body: { person: string } }>('/sandbox/sign-in', async ({ body }) => {
    // Checked before registering, so an unknown tag leaves no device behind.
    if (!world.people.has(body.person)) throw new Refusal(404, `Nobody has the tag "${body.person}".`)
    const device = devices.register({ owner: body.person, key: randomUUID(), platform: 'web', name: 'Sandbox', appVersion: 'web' })
    return { client_token: device.token, device_id: device.id }
  })
  app.post<{ Body: { person: string } }>('/sandbox/expire', async ({ body }) => {
    devices.expire(body.person)
    return {}
  })
  app.post('/sandbox/reset', async () => {
    await reset()
    return {}
  })
  onSwitch(growCompany, () => reset(true))
}
