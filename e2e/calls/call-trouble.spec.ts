/*
 * Disturbs running voice calls in four ways: a renewed link, a cut connection, senseless signals
 * and a media server that refuses. Each test signs people in on the desktop, gives them different
 * tones as voices and brings them into a call. It then judges by who hears whose tone, so a call
 * counts as working only while sound arrives.
 */
import { mediaLoad } from '../../sandbox/server/routes/calls/media'
import { setCallMedia } from '../../sandbox/server/routes/calls/rooms/switches'
import { fieldsOf } from '../../src/platform/bridge/json-fields'
import { toast } from '../support/locators'
import { expect, test } from '../support/people'
import { acceptCall } from './call-windows'
import { callByTag, expectToHear, giveVoice, talk, tones } from './voices'

test('a lost link is made anew while people talk on', async ({ control, signInOnDesktop }) => {
  const [jiwoo, taekyung] = [await signInOnDesktop('한지우'), await signInOnDesktop('윤태경')]
  const { taekyungs, hearEachOther } = await talk(jiwoo, taekyung)
  // The request has to name the caller's own device, and only the caller's window can tell which
  // that is.
  const { device_id: to_device_id } = await jiwoo.evaluate(() => api.screenShare.selfInfo())
  // As the window asks when it notices the loss, for only the caller may offer a new way.
  const request = { type: 'call:renegotiate', room_id: 'room', call_id: 'room', to_device_id, request: true }
  await taekyungs.evaluate((signal) => api.voiceCall?.sendSignal(signal), request)
  // Reads the kinds of description from the signals that the server was sent. A signal without one
  // gives an empty list, which flatMap drops, so what remains is the offer and then the answer.
  const renewals = async () => {
    const signals = await control.requests({ path: '/api/v1/calls/signals' })
    const renewed = signals.flatMap(({ body }) => fieldsOf(fieldsOf(body).sdp).type ?? [])
    // A busy machine may lose the link once more, and renew it by itself.
    return renewed.slice(0, 2)
  }
  await expect.poll(renewals).toEqual(['offer', 'answer'])
  await hearEachOther()
})

test('a call outlives a cut of the server connection, and others can join it afterwards', async ({ control, signInOnDesktop }) => {
  const [jiwoo, taekyung, harin] = [await signInOnDesktop('한지우'), await signInOnDesktop('윤태경'), await signInOnDesktop('박하린')]
  const { jiwoos, taekyungs, hearEachOther } = await talk(jiwoo, taekyung)
  const network = await control.takeNetwork('taekyung.yoon')
  // Ten seconds pass on the server's clock during the cut, and the two must still hear each other.
  await control.advanceClock(10_000)
  await hearEachOther()

  // Whoever joins meanwhile is heard as soon as the connection is back.
  await giveVoice(harin, tones.harin)
  const invitation = { type: 'call:room-invite', room_id: 'room', to_user_tag: 'harin.park' }
  await jiwoos.evaluate((signal) => api.voiceCall?.sendSignal(signal), invitation)
  const harins = await acceptCall(harin)
  // While the network is away the newcomer can hear only the caller; the third voice is expected
  // once the connection is given back.
  await expectToHear(harins, tones.jiwoo)
  await network.giveBack()
  await expectToHear(harins, tones.jiwoo, tones.taekyung)
  await expectToHear(taekyungs, tones.jiwoo, tones.harin)
})

test('signals that make no sense leave a call as it is', async ({ control, signInOnDesktop }) => {
  const [jiwoo, taekyung] = [await signInOnDesktop('한지우'), await signInOnDesktop('윤태경')]
  const { hearEachOther } = await talk(jiwoo, taekyung)
  const { device_id: from_device_id } = await taekyung.evaluate(() => api.screenShare.selfInfo())
  // These fields name the real partner and device, so such frames can be turned down only for
  // their content. The stranger's frames come from somebody who is not in the call.
  const from = { room_id: 'room', from_user_tag: 'taekyung.yoon', from_device_id }
  const stranger = { room_id: 'room', from_user_tag: 'harin.park', from_device_id: 'unknown' }
  const broken = { type: 'offer', sdp: 'v=0\r\nm=audio nonsense' }
  for (const frame of [
    { type: 'call:roster', room_id: 'other', participants: [] },
    { type: 'call:ice', ...from, candidate: { candidate: 'candidate:nonsense', sdpMid: '7' } },
    { type: 'call:answer', ...from, sdp_answer: { type: 'answer', sdp: 'late' } },
    { type: 'call:renegotiate', ...from, sdp: broken },
    { type: 'call:invite', ...stranger, sdp_offer: broken },
    { type: 'call:renegotiate', ...stranger, request: true },
    { type: 'call:recording', room_id: 7, active: 'yes' },
  ]) {
    // The frames go to the caller alone, one after another, and the call is listened to once all
    // of them have arrived.
    await control.push(frame, ['jiwoo.han'])
  }
  await hearEachOther()
})

test('a media server that refuses is told, and the others are still heard', async ({ control, signInOnDesktop }) => {
  await control.turn(setCallMedia, 'media server')
  const [jiwoo, taekyung] = [await signInOnDesktop('한지우'), await signInOnDesktop('윤태경')]
  await giveVoice(jiwoo, tones.jiwoo)
  await giveVoice(taekyung, tones.taekyung)
  const jiwoos = await callByTag(jiwoo, ['taekyung.yoon'])
  // The caller must be publishing before the refusal begins, or it would be refused as well and
  // there would be nobody to hear.
  await expect.poll(() => control.turn(mediaLoad)).toMatchObject({ publishers: 1 })
  await control.refuse('POST /media/*/whip', 503)
  const taekyungs = await acceptCall(taekyung)
  await expectToHear(taekyungs, tones.jiwoo)
  await toast(taekyungs, 'SFU 발행 연결 실패').waitFor()
  await jiwoos.getByText('연결 실패').waitFor()
  // Listened to once more after the failure was told, since giving up the own voice must not end
  // what is received.
  await expectToHear(taekyungs, tones.jiwoo)
})
