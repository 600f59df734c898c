import type { FastifyReply, FastifyRequest } from 'fastify'
import type { Person } from '../../../../people/types'
import { canSignIn } from '../../../company/accounts'
import type { AuditNote } from '../../../company/audit'
import { auditOf } from '../../../company/audit'
import { organisationOf } from '../../../company/organisation'
import { holdsPermission, isAdministrator, refuseGuests } from '../../../company/rights'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, textOf } from '../../../request-fields'
import type { World } from '../../../world/world'
import { setIamModule } from './switches'

export const consoleKey = 'menu.org-admin.view'

interface IamRequest {
  asker: Person
  /** A step of the path, decoded. */
  param(name: string): string
  query: Fields
  body: Fields
}

/** What a write did: its entries for the audit log, and what it answers beside `ok`. */
interface Outcome {
  audit: AuditNote | AuditNote[]
  answer?: Fields
}

export interface IamRouter {
  read(path: string, readers: 'everybody' | 'colleagues' | 'console', answer: (request: IamRequest, reply: FastifyReply) => unknown): void
  /** For those who hold the key; in a path with ":unit", holding it for that unit is enough. */
  write(
    method: 'POST' | 'PUT' | 'PATCH' | 'DELETE',
    path: string,
    key: string | ((body: Fields) => string),
    change: (request: IamRequest) => Outcome,
  ): void
}

/** What all routes of the module have in common: the key they want, the audit, and that somebody stays in charge. */
export function createIamRouter({ app, world, asker, onSwitch }: Context): IamRouter {
  let isEnabled = true
  onSwitch(setIamModule, ({ enabled }) => {
    isEnabled = enabled
  })

  const onRequest = async (_request: FastifyRequest, reply: FastifyReply) => (isEnabled ? undefined : reply.code(404).send({}))
  const read = (request: FastifyRequest): IamRequest => ({
    asker: asker(request),
    param: (name) => textOf(fieldsOf(request.params)[name]) ?? '',
    query: fieldsOf(request.query),
    body: fieldsOf(request.body),
  })
  function demand({ asker: { tag }, param }: IamRequest, key: string): void {
    if (!holdsPermission(world, tag, key, param('unit'))) throw new Refusal(403, `권한이 없습니다 (${key}).`)
  }

  return {
    read(path, readers, answer) {
      app.get(`/api/v1/iam${path}`, { onRequest }, async (raw, reply) => {
        const request = read(raw)
        if (readers === 'colleagues' && !holdsPermission(world, request.asker.tag, consoleKey)) refuseGuests(request.asker)
        if (readers === 'console') demand(request, consoleKey)
        return answer(request, reply)
      })
    },
    write(method, path, key, change) {
      async function handler(raw: FastifyRequest) {
        const request = read(raw)
        demand(request, typeof key === 'string' ? key : key(request.body))
        const log = await auditOf(world)
        const { audit, answer } = allOrNothing(world, () => change(request))
        for (const note of [audit].flat()) log.push({ ...note, id: `audit-${log.length}`, actor: request.asker.tag, at: world.now() })
        return { ok: true, ...answer }
      }
      app.route({ method, url: `/api/v1/iam${path}`, onRequest, handler })
    },
  }
}

/** Rights come through teams, leads, groups and roles, so only the result shows whether a change costs the last super user. */
function allOrNothing(world: World, change: () => Outcome): Outcome {
  const organisation = organisationOf(world)
  const before = structuredClone(organisation)
  try {
    const outcome = change()
    refuseLossOfLastSuperUser(world)
    return outcome
  } catch (failure) {
    Object.assign(organisation, before)
    throw failure
  }
}

export function refuseLossOfLastSuperUser(world: World, leaving?: Person): void {
  const remains = [...world.people.values()].some((person) => person !== leaving && canSignIn(person) && isAdministrator(world, person.tag))
  if (!remains) throw new Refusal(409, '마지막 최고 관리자의 권한은 없앨 수 없습니다.')
}
