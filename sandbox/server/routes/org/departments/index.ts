/*
 * Offers administrators the routes to keep departments, try out the classification and read the
 * log, and hands each new channel message to `routeMessage`. The routes and the listener share the
 * departments of `routingOf` and the variable `mode`, which a switch can change while the server
 * runs. Every route here checks the administrator's right before its handler.
 */
import type { FastifyRequest } from 'fastify'
import { refuseOthersThanAdministrators } from '../../../company/rights'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, limitOf, requiredText, textOf } from '../../../request-fields'
import { messagePosted } from '../../../world/writing'
import { classify } from './classify'
import { type Department, readDepartment, routingOf } from './records'
import { routeMessage } from './route-message'
import { type RoutingMode, setRouting } from './switches'

const base = '/api/v1/departments'

/** The departments, which administrators keep, and the routing of channel messages to them. */
export function routes({ app, world, asker, onSwitch }: Context): void {
  let mode: RoutingMode = 'on'
  onSwitch(setRouting, (order) => {
    mode = order.mode
  })

  messagePosted.listen(world, (message) => {
    const channel = world.channels.get(message.channel ?? '')
    // Messages without a channel end here. That includes the notices that `routeMessage` posts, so
    // routing can't set itself off again.
    if (mode === 'off' || !channel) return
    // Not awaited, so posting a message doesn't wait for the model. The catch keeps a failure from
    // becoming an unhandled rejection.
    routeMessage(world, message, channel, mode === 'shadow').catch((failure) => console.error('[routing]', failure))
  })

  const forAdministrators = { preHandler: async (request: FastifyRequest) => refuseOthersThanAdministrators(world, asker(request)) }

  // Finds inactive departments as well, which lets a patch set `active` back to true.
  async function departmentOf(request: FastifyRequest): Promise<Department> {
    const department = (await routingOf(world)).departments.get(textOf(fieldsOf(request.params).slug) ?? '')
    if (!department) throw new Refusal(404, '부서를 찾을 수 없습니다.')
    return department
  }

  app.get(base, forAdministrators, async () => ({
    departments: [...(await routingOf(world)).departments.values()],
    routing_enabled: mode !== 'off',
    routing_shadow: mode === 'shadow',
  }))

  app.post(base, forAdministrators, async ({ body }, reply) => {
    const { departments } = await routingOf(world)
    const department = readDepartment(fieldsOf(body))
    // No await stands between this check and the `set`, so two requests with the same slug can't
    // both pass.
    if (departments.has(department.slug)) throw new Refusal(409, '이미 존재하는 slug 입니다.')
    departments.set(department.slug, department)
    return reply.code(201).send({ department })
  })

  app.patch(`${base}/:slug`, forAdministrators, async (request) => {
    const department = await departmentOf(request)
    // The request's fields cover the stored ones, and the slug comes last because it is the map's
    // key and must not change. `readDepartment` checks the result before `Object.assign` runs, so
    // a refused patch leaves the department as it was.
    return { department: Object.assign(department, readDepartment({ ...department, ...fieldsOf(request.body), slug: department.slug })) }
  })

  app.delete(`${base}/:slug`, forAdministrators, async (request) => {
    const department = await departmentOf(request)
    // The record stays in the map: its slug remains taken, and log entries that name it still have
    // their department.
    department.active = false
    return { department }
  })

  app.post(`${base}/classify-test`, forAdministrators, async (request) => {
    const body = fieldsOf(request.body)
    // Classifies whatever `mode` says, and writes no log entry.
    return classify(world, requiredText(body, 'text'), textOf(body.channel_slug) ?? '')
  })

  app.get(`${base}/routing-log`, forAdministrators, async ({ query }) => ({
    logs: (await routingOf(world)).log.slice(0, limitOf(fieldsOf(query).limit, 30)),
  }))
}
