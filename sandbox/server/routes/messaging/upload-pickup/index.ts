/*
 * Passes files from a phone to a computer by way of a token that lives for a short time. Creating
 * a pickup yields the token and the address for the phone; the phone's uploads go into the
 * pickup's `files`, and the computer polls that list. The pickups are held in a map in memory, so
 * they end with the process.
 */
import { randomBytes } from 'node:crypto'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, textOf } from '../../../request-fields'
import { storeUpload, type UploadedFile } from '../../../world/uploads'
import { expiredPage, phonePage } from './phone-page'

interface Pickup {
  takes: 'image' | 'any'
  label: string
  expiresAt: number
  files: UploadedFile[]
}

interface ByToken {
  Params: { token: string }
}

/**
 * Ten minutes, counted from creation; neither polls nor uploads extend them.
 */
const lifeMs = 10 * 60_000

/** Files that a phone hands to a computer: the computer shows an address, the phone opens it and picks files, the computer asks for them. */
export function routes({ app, world }: Context): void {
  const pickups = new Map<string, Pickup>()

  const runningPickup = (token: string) => {
    const pickup = pickups.get(token)
    // Expiry is judged at each lookup, and a pickup is already over at the exact millisecond of
    // `expiresAt`. Unknown and expired tokens look the same to callers.
    return pickup && pickup.expiresAt > world.now() ? pickup : undefined
  }
  function openPickup(token: string): Pickup {
    const pickup = runningPickup(token)
    if (!pickup) throw new Refusal(410, '세션이 만료되었습니다.')
    return pickup
  }

  app.post('/api/v1/upload-pickup/create', async (request) => {
    const { mode, label } = fieldsOf(request.body)
    const token = randomBytes(18).toString('base64url')
    const expiresAt = world.now() + lifeMs
    pickups.set(token, { takes: mode === 'image' ? 'image' : 'any', label: textOf(label) ?? '', expiresAt, files: [] })
    return { token, mobile_url: `http://${request.host}/pickup/${token}`, expires_at: expiresAt }
  })

  // Gives the whole list each time, not just what is new since the last poll.
  app.get<ByToken>('/api/v1/upload-pickup/:token/poll', async (request) => ({ files: openPickup(request.params.token).files }))

  // A person reads this answer, so an ended pickup gets a page with status 410 instead of the
  // Refusal from `openPickup`.
  app.get<ByToken>('/pickup/:token', async (request, reply) => {
    const pickup = runningPickup(request.params.token)
    reply.type('text/html; charset=utf-8')
    return pickup ? phonePage(pickup.takes, pickup.label) : reply.code(410).send(expiredPage())
  })

  app.post<ByToken>('/pickup/:token', async (request) => {
    const pickup = openPickup(request.params.token)
    const part = await request.file()
    if (!part) throw new Refusal(400, '파일이 없습니다.')
    if (pickup.takes === 'image' && !part.mimetype.startsWith('image/')) throw new Refusal(415, '사진만 보낼 수 있습니다.')
    // The file joins the list only after it has been read in full and stored, so a poll can't meet
    // half of one.
    pickup.files.push(storeUpload(world, part.filename, part.mimetype, await part.toBuffer()))
    return { ok: true }
  })
}
