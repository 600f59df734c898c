/*
 * Tests calls from the outside: a sandbox runs on a real port, and phones send signals over HTTP
 * and collect the frames pushed to them. phoneOf gives each phone its identity and its list of
 * frames, and the tests compare what one phone sends with what the others hear. Time passes
 * through the sandbox's own clock, so leases and rings run out without real waiting.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { controlSandbox, type SandboxControl } from '../../../control'
import { type Sandbox, startSandbox } from '../../../start'
import { type Frame, framesOf } from '../../../testing/frames'
import { smallCompany } from '../../../testing/small-company'
import { setCallMedia } from './switches'

let sandbox: Sandbox
let control: SandboxControl

// Each test gets a sandbox of its own, so they can all use room 'r'. Port 0 lets the system choose
// a free port.
beforeEach(async () => {
  sandbox = await startSandbox({ port: 0, company: smallCompany })
  control = controlSandbox(sandbox.address)
})
afterEach(() => sandbox.stop())

type Phone = Awaited<ReturnType<typeof phoneOf>>

/** One more device of somebody, with what has reached it of calls. */
async function phoneOf(tag: string) {
  const person = await control.actAs(tag)
  const frames = await framesOf(sandbox.address, person)
  // A function rather than a list, so that each look includes the frames that have arrived since.
  const calls = () => frames.filter(({ type }) => type.startsWith('call:'))
  return {
    deviceId: person.deviceId,
    token: person.token,
    ask: person.ask,
    calls,
    // Frames arrive apart from the HTTP answers, so the expectation is repeated until it holds or
    // times out.
    heard: (frame: Partial<Frame>) => vi.waitFor(() => expect(calls()).toContainEqual(expect.objectContaining(frame))),
    send: async (type: string, fields = {}) => (await person.ask('POST', '/calls/signals', { type, room_id: 'r', ...fields })).body.ok,
  }
}
/**
 * The forged sender must not get through: the tests expect the tag of the phone that really sent
 * it.
 */
const invite = (phone: Phone, to_user_tag: string) => phone.send('call:room-invite', { to_user_tag, from_user_tag: 'forged' })
/**
 * The order counts, so the phones have to be given in the order in which they joined.
 */
const rosterOf = (...phones: Phone[]) => ({
  type: 'call:roster',
  participants: phones.map(({ deviceId }) => expect.objectContaining({ device_id: deviceId })),
})

it('lets in only whom somebody inside has invited, and tells everybody who is there', async () => {
  const [ara, bom, dan] = [await phoneOf('ara'), await phoneOf('bom'), await phoneOf('dan')]
  // The calls run one after another. Ara opens the room, bom is refused for want of an invitation,
  // and from outside bom can't invite dan either.
  expect([await ara.send('call:join'), await bom.send('call:join'), await invite(bom, 'dan')]).toEqual([true, false, false])
  await invite(ara, 'bom')
  await bom.heard({ type: 'call:room-invite', from_user_tag: 'ara', host_user_tag: 'ara' })
  expect([await bom.send('call:join'), await dan.send('call:join')]).toEqual([true, false])
  for (const phone of [ara, bom]) await phone.heard(rosterOf(ara, bom))
  await bom.send('call:ice', { to_device_id: ara.deviceId, candidate: null })
  await ara.heard({ type: 'call:ice', from_device_id: bom.deviceId })
  expect([await dan.send('call:ice', { to_device_id: ara.deviceId }), dan.calls()]).toEqual([false, []])
})

it('stops ringing everywhere when one device answers, when nobody does, and when the room is empty', async () => {
  const [ara, here, there, dan] = [await phoneOf('ara'), await phoneOf('bom'), await phoneOf('bom'), await phoneOf('dan')]
  await ara.send('call:join')
  await invite(ara, 'bom')
  // Declining on one device counts as an answer for the person, so the other one hears that the
  // call has been handled.
  await here.send('call:room-decline', { to_user_tag: 'ara' })
  await there.heard({ type: 'call:handled', room_id: 'r' })
  await ara.heard({ type: 'call:room-decline', from_user_tag: 'bom' })

  await invite(ara, 'dan')
  // Exactly as long as a ring lasts, so its timer is due.
  await control.advanceClock(35_000)
  await ara.heard({ type: 'call:room-invite-timeout', invitee_tag: 'dan' })
  await dan.heard({ type: 'call:cancel', room_id: 'r' })

  await invite(ara, 'bom')
  // Ara was alone in the room, so leaving closes it and cancels the ring on both of bom's devices.
  await ara.send('call:leave')
  for (const phone of [here, there]) await phone.heard({ type: 'call:cancel', room_id: 'r' })
})

it('drops a device that has stopped joining; one that was cut off for a moment gets what it missed', async () => {
  const [ara, bom] = [await phoneOf('ara'), await phoneOf('bom')]
  await ara.send('call:join')
  await invite(ara, 'bom')
  await bom.send('call:join')
  await control.closeConnections('ara')
  // Ara has no connection now but is still in the room, so this frame is kept for the next join.
  await bom.send('call:ice', { to_device_id: ara.deviceId, candidate: null })
  // The new connection has to be open before ara joins again, because that join is what delivers
  // the missed frames.
  const frames = await framesOf(sandbox.address, ara)
  await ara.send('call:join')
  await vi.waitFor(() => expect(frames).toContainEqual(expect.objectContaining({ type: 'call:ice', from_device_id: bom.deviceId })))

  // A join lasts 50 seconds. Bom repeats it after 40 and ara doesn't, so 10 seconds later only
  // ara's has run out.
  await control.advanceClock(40_000)
  await bom.send('call:join')
  await control.advanceClock(10_000)
  await vi.waitFor(() => expect(bom.calls().at(-1)).toMatchObject(rosterOf(bom)))
})

it('answers only offers of media, with a token, for what is there', async () => {
  const ara = await phoneOf('ara')
  expect((await ara.ask('POST', '/calls/media', { room_id: 'r' })).body).toEqual({ sfu: false })
  await control.turn(setCallMedia, 'media server')
  const { whip_base, pub_path, pub_token, sub_token } = (await ara.ask('POST', '/calls/media', { room_id: 'r' })).body
  const offer = async (action: string, token: string, body = 'm=audio 9 X 111') => {
    const headers = { 'content-type': 'application/sdp' }
    return (await fetch(`${whip_base}/${pub_path}/${action}?user=bc&pass=${token}`, { method: 'POST', headers, body })).status
  }
  // Even the genuine token is refused here, because it holds only while its device is in the room.
  expect([await offer('whip', pub_token), await offer('whip', 'guessed')], 'before the call').toEqual([401, 401])
  await ara.send('call:join')
  // The token for listening can't be used to publish. For listening it is accepted, but nothing
  // has been published on the path yet, hence 404 and not 401.
  expect([await offer('whip', sub_token), await offer('whep', sub_token)]).toEqual([401, 404])
  // With a good token the offer itself is judged: one has no media line, the other a malformed
  // one.
  expect([await offer('whip', pub_token, 'v=0'), await offer('whip', pub_token, 'm=audio broken')]).toEqual([400, 400])
})
