import type { FastifyInstance } from 'fastify'

/**
 * A tool's own switch for tests. Its family exports it and answers it with `onSwitch`; a test turns it with `control.turn`.
 * Order and result cross as JSON.
 */
export interface Switch<Order, Result> {
  path: string
  /** Only carries the types. */
  signature?: (order: Order) => Result
}

export function defineSwitch<Order = void, Result = void>(name: string): Switch<Order, Result> {
  return { path: `switches/${name}` }
}

export function answerSwitch<Order, Result>(app: FastifyInstance, which: Switch<Order, Result>, turn: (order: Order) => unknown): void {
  app.post<{ Body: { order: Order } }>(`/sandbox/${which.path}`, async ({ body }) => ({ result: await turn(body.order) }))
}
