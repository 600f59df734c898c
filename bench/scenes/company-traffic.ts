/*
 * Puts numbers on what one signed-in page asks of the server while a colleague acts. The page
 * stays in the notice channel as `harin` posts, edits, deletes, leaves and joins through the API,
 * and `count` runs each act inside `traffic` and turns the result into two figures with limits.
 * The acts run in order and build on one another: the edit and the deletion need the id of the
 * message posted before them, and joining takes back the leaving.
 */
import { setTimeout as wait } from 'node:timers/promises'
import { openChannel } from '../../e2e/support/locators'
import { growCompany } from '../../sandbox/server/growth'
import type { Scene } from '../scene'

/** All but what is asked for each message that is seen, and what the clock asks. */
const counted = /\/api\/v1\/(?!messages\/mark-read|message-calendar-candidates|ack-requests)/

/** What one window in a company of 500 asks of the server when a colleague does something. Counts are the same on every machine. */
export const scene: Scene = {
  async play({ control, signIn, figure }) {
    await control.turn(growCompany)
    const harin = await control.actAs('harin.park')
    // Resolves to the id of the new message, which the later PATCH and DELETE put in their path.
    const write = async (place: { channel: string } | { to: string[] }): Promise<string> =>
      (await harin.ask('POST', '/messages', { ...place, body: '네' })).body.notification_id
    const toOpenChannel = () => write({ channel: 'notice' })

    const { page, traffic } = await signIn('한지우')
    // The result is dropped, so what opening the channel costs enters no figure.
    await traffic(() => openChannel(page, /공지사항/), counted)
    async function count(act: string, step: () => Promise<unknown>, most = { requests: 2, kib: 2 }): Promise<void> {
      const { requests, kib } = await traffic(step, counted)
      figure(`${act}: requests`, requests, { atMost: most.requests })
      figure(`${act}: KiB`, kib, { atMost: most.kib })
    }

    await count('message in the open channel', toOpenChannel, { requests: 6, kib: 4 })
    let message = ''
    await count('message in another channel', async () => {
      message = await write({ channel: 'field-desk' })
    })
    await count('its edit', () => harin.ask('PATCH', `/messages/${message}`, { body: '네, 확인했습니다.' }))
    await count('its deletion', () => harin.ask('DELETE', `/messages/${message}`))
    await count('direct message', () => write({ to: ['jiwoo.han'] }))
    await count('colleague leaves a channel', () => harin.ask('DELETE', '/channels/field-desk/subscribe'))
    await count('colleague joins it', () => harin.ask('POST', '/channels/field-desk/subscribe', {}))
    // Delays of 0, 500, up to 9,500 ms. `writeAll` starts all waits at once, so a slow answer does
    // not hold up the next message.
    const inTenSeconds = Array.from({ length: 20 }, (_, n) => n * 500)
    const writeAll = () => Promise.all(inTenSeconds.map((ms) => wait(ms).then(toOpenChannel)))
    // 45 requests for 20 messages is 2.25 for each, while a single message may take 6.
    await count('20 messages in 10 seconds', writeAll, { requests: 45, kib: 10 })
  },
}
