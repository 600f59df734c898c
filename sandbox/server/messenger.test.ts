/*
 * Drives a whole messenger server over HTTP and sockets, with a new sandbox on a free port for
 * each test. A test acts as one or more people through `control`, writes and reads as they would,
 * and compares what the others see. Socket frames are gathered in arrays that go on filling during
 * a test, so what is pushed is mostly awaited with `vi.waitFor`. The same `control` also plans
 * failures, holds answers and moves the clock.
 */
import { randomBytes } from 'node:crypto'
import { connect as connectTcp } from 'node:net'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { controlSandbox, type SandboxControl } from './control'
import { type Sandbox, startSandbox } from './start'
import { framesOf as connect } from './testing/frames'
import { minute, smallCompany } from './testing/small-company'

type Person = Awaited<ReturnType<SandboxControl['actAs']>>

let sandbox: Sandbox
let control: SandboxControl

beforeEach(async () => {
  sandbox = await startSandbox({ port: 0, company: smallCompany })
  control = controlSandbox(sandbox.address)
})
afterEach(() => sandbox.stop())

/**
 * Gives the status in place of the ids when the answer is not 200, so one `toEqual` can expect
 * either a list or a refusal such as 404.
 */
async function idsAt(person: Person, path: string): Promise<string[] | number> {
  const { status, body } = await person.ask('GET', path)
  return status === 200 ? body.messages.map((message: { id: string }) => message.id) : status
}

/**
 * Archived channels are asked for as well, so `undefined` means that the person's list lacks the
 * channel, not that it was filtered out as archived.
 */
async function channelOf(person: Person, slug: string) {
  const { body } = await person.ask('GET', '/channels?include_archived=true')
  return body.channels.find((channel: { slug: string }) => channel.slug === slug)
}

/**
 * Checks the status itself, so a message that is refused by mistake fails here and not in some
 * later comparison. Tests that expect a refusal call `ask` directly.
 */
async function send(person: Person, message: object): Promise<string> {
  const { status, body } = await person.ask('POST', '/messages', message)
  expect(status).toBe(200)
  return body.notification_id
}

const framesOf = (person: Person) => connect(sandbox.address, person)

describe('who sees what', () => {
  it.each([
    ['ara', 'closed', ['closed-5', 'closed-4', 'closed-3', 'closed-2', 'closed-1']],
    ['bom', 'closed', ['closed-5', 'closed-4', 'closed-3']],
    ['dan', 'open', ['open-5', 'open-4', 'open-3', 'open-2', 'open-1']],
    ['dan', 'closed', 404],
    ['guest', 'open', 404],
  ])('%s in the channel "%s"', async (tag, slug, seen) => {
    const person = await control.actAs(tag)
    expect(await idsAt(person, `/channels/${slug}/messages`)).toEqual(seen)
    // The channel list has to agree with the history: what answers 404 must be missing from the
    // list, and everything else must be in it.
    expect((await channelOf(person, slug)) !== undefined).toBe(seen !== 404)
  })

  it('keeps a direct message and its thread between the two', async () => {
    const [ara, bom, dan] = [await control.actAs('ara'), await control.actAs('bom'), await control.actAs('dan')]
    const id = await send(ara, { to: ['bom'], body: '둘만의 이야기' })
    // The reply names dan as a recipient, but the thread belongs to ara and bom. The checks below
    // hold that a reply can't widen the circle of its parent.
    await send(bom, { to: ['ara', 'dan'], body: '답글', reply_to_id: id })
    expect(await idsAt(bom, '/messages/inbox?peer=ara')).toEqual([id])
    expect(await idsAt(dan, '/messages/inbox')).toEqual([])
    expect(await idsAt(dan, '/messages/feed')).not.toContain(id)
    // Each way to the message by its id has to be closed, not only the lists. The answer is 404
    // and not 403, which would tell dan that the message exists.
    for (const [method, path] of [
      ['GET', 'replies'],
      ['GET', 'revisions'],
      ['POST', 'react'],
      ['POST', 'pin'],
    ]) {
      expect(await dan.ask(method ?? '', `/messages/${id}/${path}`, method === 'POST' ? { emoji: '👍' } : undefined)).toMatchObject({
        status: 404,
      })
    }
  })

  // Three different reasons: dan may read "open" but not write there, "old" takes no messages from
  // ara, and "closed" is as good as absent for dan.
  it.each([
    ['dan', 'open', 403],
    ['ara', 'old', 409],
    ['dan', 'closed', 404],
  ])('refuses what %s writes into "%s"', async (tag, slug, status) => {
    const answer = await (await control.actAs(tag)).ask('POST', '/messages', { channel: slug, body: '안녕하세요' })
    // The error must hold at least one Korean syllable, as it is text for the user and not a bare
    // code.
    expect(answer).toEqual({ status, body: { error: expect.stringMatching(/[가-힣]/) } })
  })
})

describe('pages of a conversation', () => {
  // Both bounds are left out of the page, and a page holds the messages nearest to its bound,
  // newest first. After message 2 come 3, 4 and 5; with a limit of two that gives 4 and 3, not 5
  // and 4.
  it.each([
    ['limit=2', [5, 4]],
    [`limit=2&before=${at(4)}`, [3, 2]],
    [`limit=2&after=${at(2)}`, [4, 3]],
    [`limit=2&after=${at(5)}`, []],
  ])('%s', async (query, expected) => {
    const person = await control.actAs('ara')
    expect(await idsAt(person, `/channels/open/messages?${query}`)).toEqual(expected.map((number) => `open-${number}`))
  })

  // Has to stay a function declaration: the table above calls it before this line is reached,
  // which only hoisting allows.
  function at(count: number) {
    return new Date(minute(count)).toISOString()
  }

  it('lose nothing of a burst', async () => {
    const person = await control.actAs('ara')
    // Sent all at once, so that many arrive within a very short time. The order in which they are
    // stored is open, hence the sorting before the comparison.
    const sent = await Promise.all(Array.from({ length: 30 }, (_, index) => send(person, { to: ['bom'], body: `${index}` })))
    const read: string[] = []
    // Pages back until a page is empty: 30 messages make four pages of 7, one of 2 and the empty
    // one. The bound is only as fine as a millisecond, so two messages with the same time on
    // either side of a page's end would cost one of them.
    for (let before = ''; ; ) {
      const { body } = await person.ask('GET', `/messages/inbox?limit=7${before}`)
      if (body.messages.length === 0) break
      read.push(...body.messages.map((message: { id: string }) => message.id))
      before = `&before=${new Date(body.messages.at(-1).received_at).toISOString()}`
    }
    expect(read.toSorted()).toEqual(sent.toSorted())
  })
})

describe('what is unread', () => {
  it('follows messages, mentions and the reader, on all devices of everybody concerned', async () => {
    const [ara, bom] = [await control.actAs('ara'), await control.actAs('bom')]
    const frames = { ara: await framesOf(ara), bom: await framesOf(bom) }
    await bom.ask('PATCH', '/channels/open/subscribe', { last_read_at: new Date(minute(5)).toISOString() })
    expect(await channelOf(bom, 'open')).toMatchObject({ unread_count: 0, message_count: 5 })
    await vi.waitFor(() => expect(frames.ara).toContainEqual(expect.objectContaining({ type: 'channel.read', user_tag: 'bom' })))

    await send(ara, { channel: 'open', body: '@bomi 님 말고' })
    const mention = await send(ara, { channel: 'open', body: '@bom 님, 확인해 주세요' })
    expect(await channelOf(bom, 'open')).toMatchObject({ unread_count: 2, mention_count: 1, message_count: 7 })
    expect(await channelOf(ara, 'open')).toMatchObject({ unread_count: 0 })
    // The sender's sockets get the message too, which keeps a person's other devices up to date.
    for (const received of Object.values(frames)) {
      await vi.waitFor(() =>
        expect(received).toContainEqual(expect.objectContaining({ notification: expect.objectContaining({ notification_id: mention }) })),
      )
    }

    // Marks this one message and not all up to it: the earlier one stays unread, so the count goes
    // from 2 to 1 and not to 0.
    await bom.ask('POST', '/messages/mark-read', { notification_id: mention })
    expect(await channelOf(bom, 'open')).toMatchObject({ unread_count: 1, mention_count: 0 })
  })

  it('makes a device fetch the counts at once, then at most once a second', async () => {
    const [ara, bom] = [await control.actAs('ara'), await control.actAs('bom')]
    const frames = await framesOf(bom)
    const asked = () => frames.filter((frame) => frame.type === 'subscription.updated').length
    for (let index = 0; index < 20; index += 1) await send(ara, { channel: 'open', body: `${index}` })
    // Waits for all 20 messages first; a count taken earlier would prove nothing about the rest of
    // the burst. The burst has to fit into one second, or the second notice would already be
    // there.
    await vi.waitFor(() => expect(frames.filter((frame) => frame.type === 'notification')).toHaveLength(20))
    expect(asked()).toBe(1)
    // The time limit is raised because the default of one second is no longer than the pause that
    // is being waited for.
    await vi.waitFor(() => expect(asked()).toBe(2), 1500)
  })

  it('counts the replies of a thread for those who take part', async () => {
    const [ara, bom, dan] = [await control.actAs('ara'), await control.actAs('bom'), await control.actAs('dan')]
    // Dan follows the channel without taking part in the thread, and bom writes the reply, so only
    // ara has something unread.
    await dan.ask('POST', '/channels/open/subscribe')
    const frames = await framesOf(ara)
    const reply = await send(bom, { channel: 'open', body: '답글', reply_to_id: 'open-5' })
    const unread = async (person: Person) => (await person.ask('GET', '/threads/me/unread-summary')).body.total_unread
    expect([await unread(ara), await unread(bom), await unread(dan)]).toEqual([1, 0, 0])
    await vi.waitFor(() =>
      expect(frames).toEqual(
        expect.arrayContaining([
          expect.objectContaining({ type: 'message.update', notification_id: 'open-5', reply_count_delta: 1 }),
          expect.objectContaining({ type: 'thread.unread', parent_id: 'open-5', unread_count: 1 }),
        ]),
      ),
    )
    expect(await idsAt(ara, '/channels/open/messages')).not.toContain(reply)
    expect((await ara.ask('POST', '/threads/open-5/mark-read', {})).body).toEqual({ unread_count: 0 })
  })
})

describe('trouble on request', () => {
  // To the client both look the same, a request that fails. The difference is on the server: `cut`
  // stops the request before it takes effect, `cutAnswer` only loses the answer.
  it.each([
    ['cut', false],
    ['cutAnswer', true],
  ] as const)('%s: is the request carried out? %s', async (mishap, isCarriedOut) => {
    const ara = await control.actAs('ara')
    await control[mishap]('DELETE /api/v1/messages/*')
    await expect(ara.ask('DELETE', '/messages/open-5')).rejects.toThrow()
    const { body } = await ara.ask('GET', '/channels/open/messages')
    // Looks for the text and not the id, so the check holds whether a deleted message disappears
    // or stays behind emptied.
    expect(body.messages.some((message: { body: string }) => message.body === 'open 5')).toBe(!isCarriedOut)
  })

  // The plans are functions because the table is built before `beforeEach` has given `control` a
  // value.
  it.each([
    ['refused', () => control.refuse('GET /api/v1/ws', 503)],
    ['held', () => control.hold('GET /api/v1/ws')],
  ])('stops after a socket was %s', async (_how, plan) => {
    const trouble = await plan()
    // With `allowHalfOpen` this end stays open even after the server has ended its own, so
    // stopping must not depend on the client hanging up.
    const socket = connectTcp({ port: Number(new URL(sandbox.address).port), host: '127.0.0.1', allowHalfOpen: true })
    const key = randomBytes(16).toString('base64')
    // Without a listener, a connection reset by the stopping server would be thrown as an uncaught
    // error.
    socket.on('error', () => undefined)
    socket.write(
      `GET /api/v1/ws HTTP/1.1\r\nhost: localhost\r\nconnection: upgrade\r\nupgrade: websocket\r\nsec-websocket-version: 13\r\nsec-websocket-key: ${key}\r\n\r\n`,
    )
    // The request must have met the planned trouble before the stop, or the test would only stop
    // an idle server. `afterEach` then stops the sandbox a second time, which has to be harmless.
    await trouble.caught()
    await sandbox.stop()
    socket.destroy()
  })

  it('sends the echo before a held answer', async () => {
    const ara = await control.actAs('ara')
    const frames = await framesOf(ara)
    const held = await control.holdAnswer('POST /api/v1/messages', { person: 'ara', times: 1 })
    let answered = false
    // Not awaited here, since it can't settle before the release below; `answered` shows whether
    // it did.
    const sending = send(ara, { channel: 'open', body: '먼저 도착' }).then((id) => {
      answered = true
      return id
    })
    await vi.waitFor(() => expect(frames.some((frame) => frame.type === 'notification')).toBe(true))
    expect(answered).toBe(false)
    await held.release()
    expect(frames).toContainEqual(expect.objectContaining({ notification: expect.objectContaining({ notification_id: await sending }) }))
  })

  it('refuses the next request only, without doing what it asks', async () => {
    const ara = await control.actAs('ara')
    await control.refuse('POST /api/v1/messages', 413, undefined, { times: 1 })
    expect(await ara.ask('POST', '/messages', { channel: 'open', body: '너무 큼' })).toEqual({ status: 413, body: undefined })
    const id = await send(ara, { channel: 'open', body: '다시' })
    // The new message stands directly above "open-5", so the refused one has left nothing behind.
    expect(await idsAt(ara, '/channels/open/messages?limit=2')).toEqual([id, 'open-5'])
    expect((await control.requests({ method: 'POST', path: '/api/v1/messages' })).map((request) => request.status)).toEqual([413, 200])
  })
})

it('dates a message by the clock that a test has set', async () => {
  const ara = await control.actAs('ara')
  await control.setClock('2090-05-01T00:00:00Z')
  // Three days of 86,400,000 ms lead from 1 May to 4 May. The comparison stops at the minute,
  // which leaves room for the time the test itself takes.
  await control.advanceClock(3 * 86_400_000)
  await send(ara, { channel: 'open', body: '먼 훗날' })
  const { body } = await ara.ask('GET', '/channels/open/messages?limit=1')
  expect(new Date(body.messages[0].received_at).toISOString()).toContain('2090-05-04T00:00')
})

describe('files of users', () => {
  // Only the picture may open in place. HTML and SVG can carry scripts, so they are downloaded,
  // and with a `sandbox` policy on top.
  it.each([
    ['그림.png', 'image/png', 'inline', null],
    ['page.html', 'text/html', 'attachment', 'sandbox'],
    ['drawing.svg', 'image/svg+xml', 'attachment', 'sandbox'],
  ])('%s', async (name, mime, place, policy) => {
    const { token } = await control.actAs('ara')
    const form = new FormData()
    // All three carry the same 8 bytes, so the differences in the answers come from the announced
    // type and the name, not from the content.
    form.append('file', new Blob(['<script>'], { type: mime }), name)
    const upload = await fetch(`${sandbox.address}/api/v1/uploads`, { method: 'POST', body: form, headers: { 'x-client-token': token } })
    const attachment = await upload.json()
    expect(attachment).toMatchObject({ name, mime, size: 8 })
    // The address alone is not enough. The token may stand in the query, because a picture or a
    // link can't send a header.
    expect((await fetch(`${sandbox.address}${attachment.url}`)).status).toBe(401)
    const file = await fetch(`${sandbox.address}${attachment.url}?token=${token}`)
    expect(await file.text()).toBe('<script>')
    expect(file.headers.get('content-disposition')).toMatch(new RegExp(`^${place}`))
    expect(file.headers.get('content-security-policy')).toBe(policy)
  })
})
