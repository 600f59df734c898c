/*
 * Runs the same three-person call twice, once linked directly and once through a media server, and
 * listens to what the windows play. Everyone has a tone of their own, so muting, changing a
 * microphone and leaving show as tones that vanish or change. The way is chosen before anyone
 * signs in.
 */
import { mediaLoad } from '../../sandbox/server/routes/calls/media'
import { setCallMedia } from '../../sandbox/server/routes/calls/rooms/switches'
import { button, dialog, pressToClose } from '../support/locators'
import { expect, test } from '../support/people'
import { acceptCall } from './call-windows'
import { callByTag, expectToHear, giveVoice, otherTone, tones, unplugMicrophone } from './voices'

for (const way of ['mesh', 'media server'] as const) {
  test(`three people hear each other over the ${way}, until one after the other leaves`, async ({ control, signInOnDesktop }) => {
    await control.turn(setCallMedia, way)
    const [jiwoo, taekyung, harin] = [await signInOnDesktop('한지우'), await signInOnDesktop('윤태경'), await signInOnDesktop('박하린')]
    await giveVoice(jiwoo, tones.jiwoo)
    await giveVoice(taekyung, tones.taekyung)
    await giveVoice(harin, tones.harin)

    const jiwoos = await callByTag(jiwoo, ['taekyung.yoon', 'harin.park'])
    const [taekyungs, harins] = await Promise.all([acceptCall(taekyung), acceptCall(harin)])
    // The list heard must match exactly, so hearing one's own voice would fail as well as missing
    // another's.
    await expectToHear(jiwoos, tones.taekyung, tones.harin)
    await expectToHear(taekyungs, tones.jiwoo, tones.harin)
    await expectToHear(harins, tones.jiwoo, tones.taekyung)

    await button(jiwoos, '음소거').click()
    await expectToHear(taekyungs, tones.harin)
    await button(jiwoos, '음소거 해제').click()
    await button(taekyungs, '장치 선택').click()
    // Choosing a device by name makes the microphone play the other tone: 700 × 1.5 = 1050 Hz.
    await dialog(taekyungs, '장치 선택').getByRole('group', { name: '마이크' }).getByRole('button').last().click()
    await expectToHear(harins, tones.jiwoo, otherTone(tones.taekyung))
    // With the chosen microphone gone, the call must fall back by itself to the usual one and its
    // 700 Hz.
    await unplugMicrophone(taekyungs)
    await expectToHear(harins, tones.jiwoo, tones.taekyung)

    await pressToClose(button(jiwoos, '통화 종료'))
    await expectToHear(harins, tones.taekyung)
    await expectToHear(taekyungs, tones.harin)

    // Whoever is left alone has nobody to talk to.
    await Promise.all([taekyungs.waitForEvent('close'), pressToClose(button(harins, '통화 종료'))])
    // Nothing may be left on the media server once the windows have closed, whichever way was
    // used.
    await expect.poll(() => control.turn(mediaLoad)).toEqual({ publishers: 0, readers: 0 })
  })
}
