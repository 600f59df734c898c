import type { Page } from '@playwright/test'
import { button, dialog } from '../support/locators'
import { expect } from '../support/people'

/** The tone that each person's microphone hears, in hertz; another microphone of theirs hears one a fifth higher. */
export const tones = { 한지우: 400, 윤태경: 700, 박하린: 1000 }
export type Caller = keyof typeof tones

export const otherTone = (person: Caller) => tones[person] * 1.5

/** Lets the windows that this browser opens hear somebody's tone in place of a microphone. */
export async function giveVoice(page: Page, person: Caller): Promise<void> {
  await page.context().addInitScript(
    ([usual, other]) => {
      const { mediaDevices } = navigator
      const openMicrophone = mediaDevices.getUserMedia.bind(mediaDevices)
      mediaDevices.getUserMedia = async ({ audio } = {}) => {
        // Only who has had a microphone open is told the devices' names.
        for (const track of (await openMicrophone({ audio })).getTracks()) track.stop()
        const context = new AudioContext()
        const tone = context.createOscillator()
        const microphone = context.createMediaStreamDestination()
        tone.frequency.value = typeof audio === 'object' && audio.deviceId ? other : usual
        tone.connect(microphone)
        tone.start()
        await context.resume()
        return microphone.stream
      }
    },
    [tones[person], otherTone(person)] as const,
  )
}

/** The tones that a call window plays, the lowest first. */
function heardIn(call: Page): Promise<number[]> {
  return call.evaluate(async () => {
    const players = [...document.querySelectorAll('audio')].filter((player) => !player.paused && !player.muted)
    const context = new AudioContext()
    const spectra = players.flatMap(({ srcObject }) => {
      if (!(srcObject instanceof MediaStream) || srcObject.getAudioTracks().length === 0) return []
      const analyser = new AnalyserNode(context, { fftSize: 8192, smoothingTimeConstant: 0 })
      context.createMediaStreamSource(srcObject).connect(analyser)
      return [{ analyser, levels: new Float32Array(analyser.frequencyBinCount) }]
    })
    // As long as the spectrum looks back.
    await new Promise((resolve) => setTimeout(resolve, 400))
    const loudest = spectra.flatMap(({ analyser, levels }) => {
      analyser.getFloatFrequencyData(levels)
      const peak = Math.max(...levels)
      return peak > -60 ? [(levels.indexOf(peak) * context.sampleRate) / analyser.fftSize] : []
    })
    await context.close()
    return loudest.map((hertz) => Math.round(hertz / 50) * 50).sort((one, other) => one - other)
  })
}

/** Waits until a call window plays these tones and no others. */
export const expectToHear = (call: Page, ...hertz: number[]) =>
  expect.poll(() => heardIn(call), { timeout: 30_000 }).toEqual(hertz.sort((one, other) => one - other))

/** Calls people by their tags. */
export async function callPeople(page: Page, invitees: string[]): Promise<Page> {
  const [call] = await Promise.all([
    page.waitForEvent('popup'),
    page.evaluate((invitees) => api.voiceCall.openWindow({ room_id: 'room', role: 'host', invitees }), invitees),
  ])
  return call
}

export async function acceptCall(page: Page): Promise<Page> {
  const [call] = await Promise.all([page.waitForEvent('popup'), button(dialog(page), '수락').click()])
  return call
}

/** 한지우 calls 윤태경, and they hear each other. */
export async function talk(jiwoo: Page, taekyung: Page) {
  await giveVoice(jiwoo, '한지우')
  await giveVoice(taekyung, '윤태경')
  const jiwoos = await callPeople(jiwoo, ['taekyung.yoon'])
  const taekyungs = await acceptCall(taekyung)
  const hearEachOther = async () => {
    await expectToHear(jiwoos, tones.윤태경)
    await expectToHear(taekyungs, tones.한지우)
  }
  await hearEachOther()
  return { jiwoos, taekyungs, hearEachOther }
}
