/*
 * Lets a program outside the app write one person's board entry, without that person's login. The
 * owner opens a pairing and gets an address and a PIN; the program reads its instructions at the
 * address, trades the PIN for a token and then sends entries with it. All steps share one map of
 * pairings, and `namedPairing` stands before the three outside routes, so an ended pairing closes
 * them together. The map lives in memory, so a restart ends every pairing.
 */
import { randomBytes, randomInt, randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import type { AssistantConnection, AssistantPairing } from '~/platform/bridge/tool-records/status-board'
import type { Person } from '../../../../people/types'
import { canSignIn } from '../../../company/accounts'
import { dayMs, minuteMs } from '../../../company/seoul-time'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, textOf } from '../../../request-fields'
import { writeEntry } from './records'

const pinLifeMs = 10 * minuteMs
const tokenLifeMs = 90 * dayMs
/**
 * Wrong PINs use these up. Once the PIN is traded the count no longer falls, as a pairing with a
 * device is refused before its PIN is compared.
 */
const pinTries = 5

interface Pairing {
  id: string
  owner: string
  pin: string
  triesLeft: number
  /** Of the PIN and, once that is traded, of the token. */
  expiresAt: number
  /**
   * Absent until the PIN is traded. Its presence is what marks the PIN as used and the connection
   * as active.
   */
  device?: { token: string; label: string; lastUsedAt?: number }
}

const timeText = (time: number | undefined) => (time === undefined ? null : new Date(time).toISOString())
const connectUrl = (request: FastifyRequest, { id }: Pairing) => `http://${request.host}/connect/status-board/${id}`

/** An outside program trades a PIN, once and in time, for a token that writes its owner's entry and opens nothing else. */
export function pairingRoutes({ app, world }: Context, employee: (request: FastifyRequest) => Person): void {
  const pairings = new Map<string, Pairing>()
  // The one test for both phases: a pairing ends when its time is up or its tries are gone.
  const isAlive = (pairing: Pairing) => pairing.expiresAt > world.now() && pairing.triesLeft > 0

  function namedPairing(request: FastifyRequest): Pairing {
    const pairing = pairings.get(String(fieldsOf(request.params).id))
    // Unknown, expired, revoked and used-up pairings get the same answer, so the caller cannot
    // tell which it was.
    if (!pairing || !isAlive(pairing)) throw new Refusal(404, '만료되었거나 폐기된 연동입니다.')
    return pairing
  }

  app.post('/api/v1/status-board/me/connect', async (request): Promise<AssistantPairing> => {
    // Draws from 0 to 999999 and pads with zeros, so 42 becomes "000042" and a PIN has six digits.
    // It must stay a string, or the leading zeros would be lost.
    const pin = String(randomInt(1_000_000)).padStart(6, '0')
    const pairing = { id: randomUUID(), owner: employee(request).tag, pin, triesLeft: pinTries, expiresAt: world.now() + pinLifeMs }
    pairings.set(pairing.id, pairing)
    return {
      pairing_id: pairing.id,
      connect_url: connectUrl(request, pairing),
      pin,
      pin_expires_at: new Date(pairing.expiresAt).toISOString(),
    }
  })

  app.get('/api/v1/status-board/me/connections', async (request): Promise<{ connections: AssistantConnection[] }> => {
    const { tag } = employee(request)
    // A Map keeps the order of insertion, so the reversal below lists the newest pairing first.
    // The expiry is shown only once there is a device; before that it belongs to the PIN.
    const own = [...pairings.values()].filter((pairing) => pairing.owner === tag && isAlive(pairing))
    return {
      connections: own.reverse().map(({ id, device, expiresAt }) => ({
        pairing_id: id,
        label: device?.label ?? '',
        status: device ? 'active' : 'pending',
        last_used_at: timeText(device?.lastUsedAt),
        token_expires_at: timeText(device && expiresAt),
      })),
    }
  })

  app.post('/api/v1/status-board/me/connections/:id/revoke', async (request) => {
    const pairing = pairings.get(String(fieldsOf(request.params).id))
    // An unknown id has no owner and fails the same comparison, so it is answered like somebody
    // else's pairing. Deleting the pairing also ends its token, since the entry route no longer
    // finds it.
    if (pairing?.owner !== employee(request).tag) throw new Refusal(404, '연동을 찾을 수 없습니다.')
    pairings.delete(pairing.id)
    return { ok: true }
  })

  app.get('/connect/status-board/:id', async (request) => {
    const address = connectUrl(request, namedPairing(request))
    return {
      instructions:
        '사용자에게 PIN 을 물어 exchange 로 토큰을 받은 뒤, 그 토큰으로 write 를 호출해 오늘의 업무를 등록하세요. 본문은 JSON 입니다.',
      exchange: { method: 'POST', url: `${address}/token`, body: { pin: 'PIN', label: '이 기기의 이름' }, answer: { token: '토큰' } },
      write: {
        method: 'PUT',
        url: `${address}/entry`,
        headers: { authorization: 'Bearer <token>' },
        body: { today: '오늘 한 일', upcoming: '앞으로 할 일', blockers: '블로커' },
      },
    }
  })

  app.post('/connect/status-board/:id/token', async (request) => {
    const pairing = namedPairing(request)
    const { pin, label } = fieldsOf(request.body)
    // Comes before the PIN check, so a second trade is refused even with the right PIN and costs
    // no try.
    if (pairing.device) throw new Refusal(409, '이미 사용한 PIN 입니다.')
    // Strict comparison: a PIN sent as a JSON number does not match. The fifth wrong one brings
    // `triesLeft` to 0, and from then on the answer is 404.
    if (pin !== pairing.pin) {
      pairing.triesLeft -= 1
      throw new Refusal(403, 'PIN 이 맞지 않습니다.')
    }
    pairing.device = { token: randomBytes(24).toString('base64url'), label: textOf(label) ?? '' }
    // The same field now counts for the token, which moves the end from ten minutes after the
    // pairing to 90 days after the trade.
    pairing.expiresAt = world.now() + tokenLifeMs
    return { token: pairing.device.token, expires_at: timeText(pairing.expiresAt) }
  })

  app.put('/connect/status-board/:id/entry', async (request) => {
    const { device, owner } = namedPairing(request)
    // The owner is looked up on each write, so the token stops working once that person may no
    // longer sign in, even before it expires.
    const person = world.people.get(owner)
    const isAllowed = device && request.headers.authorization === `Bearer ${device.token}` && person && canSignIn(person)
    if (!isAllowed) throw new Refusal(401, '토큰이 유효하지 않습니다.')
    device.lastUsedAt = world.now()
    // `source` follows the spread, so the body cannot pass the entry off as written by hand. The
    // rules of `writeEntry` apply here too: a date other than today is refused.
    return { date: await writeEntry(world, owner, { ...fieldsOf(request.body), source: 'ai-assisted' }) }
  })
}
