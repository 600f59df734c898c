import type { Page } from '@playwright/test'
import { expect } from '../support/people'
import { acceptCall } from './call-windows'

/** What each person's microphone hears, in hertz. */
export const tones = { jiwoo: 400, taekyung: 700, harin: 1000 }

/** Any other microphone of theirs hears this. */
export const otherTone = (hertz: number) => hertz * 1.5

/** The windows that this browser opens from now on hear a tone in place of a microphone. */
export async function giveVoice(page: Page, hertz: number): Promise<void> {
  await page.context().addInitScript(
    ([usual, other]) => {
      const { mediaDevices } = navigator
      const { AudioContext } = globalThis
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
    [hertz, otherTone(hertz)] as const,
  )
}

/** Takes the last microphone away from a window, as when its plug is pulled. */
export const unplugMicrophone = (call: Page) =>
  call.evaluate(() => {
    const { mediaDevices } = navigator
    const listDevices = mediaDevices.enumerateDevices.bind(mediaDevices)
    mediaDevices.enumerateDevices = async () => {
      const devices = await listDevices()
      const unplugged = devices.findLast(({ kind }) => kind === 'audioinput')
      return devices.filter((device) => device !== unplugged)
    }
    mediaDevices.dispatchEvent(new Event('devicechange'))
  })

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

/** Calls people without the tool. Each call has a room of its own. */
export async function callByTag(page: Page, invitees: string[], room_id = 'room'): Promise<Page> {
  const [call] = await Promise.all([
    page.waitForEvent('popup'),
    page.evaluate((call) => api.voiceCall?.openWindow({ role: 'host', ...call }), { room_id, invitees }),
  ])
  return call
}

/** 한지우 calls 윤태경, and they hear each other. */
export async function talk(jiwoo: Page, taekyung: Page) {
  await giveVoice(jiwoo, tones.jiwoo)
  await giveVoice(taekyung, tones.taekyung)
  const jiwoos = await callByTag(jiwoo, ['taekyung.yoon'])
  const taekyungs = await acceptCall(taekyung)
  const hearEachOther = async () => {
    await expectToHear(jiwoos, tones.taekyung)
    await expectToHear(taekyungs, tones.jiwoo)
  }
  await hearEachOther()
  return { jiwoos, taekyungs, hearEachOther }
}
