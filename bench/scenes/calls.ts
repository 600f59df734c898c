/*
 * Measures calls between five signed-in people: a recorded minute with all of them, then the time
 * until a caller is heard, once for each way the media can take. Every person gets a tone of a
 * different pitch, by which the others are recognised, and a watch that is put into their windows
 * before the page's scripts run. The watch keeps hold of the links, audio contexts and microphones
 * a call opens, so what is still open after hanging up can be counted. The media server is asked
 * for its remaining streams last, when both single calls have ended.
 */
import { expect, type Page } from '@playwright/test'
import { acceptCall } from '../../e2e/calls/call-windows'
import { callByTag, expectToHear, giveVoice } from '../../e2e/calls/voices'
import { button } from '../../e2e/support/locators'
import { mediaLoad } from '../../sandbox/server/routes/calls/media'
import { setCallMedia } from '../../sandbox/server/routes/calls/rooms/switches'
import type { Scene } from '../scene'
import type { Stage } from '../stage/stage'

const colleagues = { 'taekyung.yoon': '윤태경', 'harin.park': '박하린', 'doyun.lee': '이도윤', 'donghyun.seo': '서동현' }
const talkMs = 60_000

declare global {
  /** What a call window has opened and not closed, and when it first plays a sound, in epoch milliseconds. */
  var callWatch: { hear(): Promise<number>; alive(): number }
}

/** Runs in each call window before its own scripts. */
function watchCall(): void {
  // The function is sent to the page as source text, so it can use only what it declares itself
  // and the browser's globals.
  const links: RTCPeerConnection[] = []
  const contexts: AudioContext[] = []
  const microphones: MediaStreamTrack[] = []
  // The original class is kept under its own name here. The subclass below extends it, and hear()
  // opens its context with it, so listening does not count as something the call has left open.
  const { AudioContext } = globalThis
  globalThis.RTCPeerConnection = class extends RTCPeerConnection {
    constructor(configuration?: RTCConfiguration) {
      super(configuration)
      links.push(this)
    }
  }
  globalThis.AudioContext = class extends AudioContext {
    constructor(options?: AudioContextOptions) {
      super(options)
      contexts.push(this)
    }
  }
  // Bound to its owner, because the browser refuses getUserMedia when it is called without
  // mediaDevices as its this.
  const openMicrophone = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices)
  navigator.mediaDevices.getUserMedia = async (constraints) => {
    const stream = await openMicrophone(constraints)
    microphones.push(...stream.getTracks())
    return stream
  }

  async function hear(): Promise<number> {
    const ear = new AudioContext()
    const samples = new Float32Array(2048)
    const heard = new WeakMap<MediaStream, AnalyserNode>()
    for (;;) {
      for (const { srcObject, paused } of document.querySelectorAll('audio')) {
        // A stream without an audio track is passed over until it has one, since
        // createMediaStreamSource throws on it.
        if (paused || !(srcObject instanceof MediaStream) || srcObject.getAudioTracks().length === 0) continue
        // Each stream is connected once and its analyser used again on later rounds; otherwise
        // another source would be added every 10 ms.
        const analyser = heard.get(srcObject) ?? new AnalyserNode(ear)
        if (!heard.has(srcObject)) ear.createMediaStreamSource(srcObject).connect(analyser)
        heard.set(srcObject, analyser)
        analyser.getFloatTimeDomainData(samples)
        // Full scale is 1, so 0.05 leaves out silence and faint noise. At 48 kHz the 2048 samples
        // span about 43 ms, more than the pause between two looks, so a short sound is not missed.
        if (samples.some((sample) => Math.abs(sample) > 0.05)) {
          await ear.close()
          return Date.now()
        }
      }
      await new Promise((resolve) => setTimeout(resolve, 10))
    }
  }
  globalThis.callWatch = {
    hear,
    alive: () =>
      links.filter(({ connectionState }) => connectionState !== 'closed').length +
      contexts.filter(({ state }) => state !== 'closed').length +
      microphones.filter(({ readyState }) => readyState === 'live').length,
  }
}

/**
 * Signs a person in and prepares the browser context for calls. Scripts added to a context run
 * only in pages loaded afterwards, so the watch is missing in the returned page and present in the
 * call windows opened from it.
 */
async function enter({ signIn }: Stage, name: string, hertz: number): Promise<Page> {
  const { page } = await signIn(name, 'desktop')
  await page.context().grantPermissions(['microphone'])
  await giveVoice(page, hertz)
  await page.context().addInitScript(watchCall)
  return page
}

/** Five people over the mesh, one of whom records. */
async function talkTogether({ control, figure, probe, screenshot }: Stage, jiwoo: Page, others: Page[]): Promise<void> {
  await control.turn(setCallMedia, 'mesh')
  const call = await callByTag(jiwoo, Object.keys(colleagues))
  const answers: Page[] = []
  for (const other of others) answers.push(await acceptCall(other))
  // The tones of the four others, as handed out in play(); the caller's own 400 is not among them.
  await expectToHear(call, 600, 800, 1000, 1200)
  const probes = await probe(call)
  await button(call, '녹음 시작').click()
  await screenshot(call, 'five-people')
  // Four links and its own microphone at least; else the watch sees nothing.
  expect(await call.evaluate(() => callWatch.alive())).toBeGreaterThan(4)
  const before = await probes.heapMiB()
  const { longestTaskMs } = await probes.smoothness(() => call.waitForTimeout(talkMs))
  figure('longest task in a minute of five people, recorded, ms', longestTaskMs, { atMost: 50 })
  figure('heap grown in that minute, MiB', (await probes.heapMiB()) - before, { atMost: 1 })

  // The window is kept, to see what the call has left in it.
  await call.evaluate(() => Object.assign(window, { close() {} }))
  await button(call, '통화 종료').click()
  await expect(button(call, '통화 종료')).toBeDisabled()
  // Gives links, contexts and microphones two seconds to end before the count, which allows none.
  await call.waitForTimeout(2000)
  figure('links, sound and microphones left after hanging up', await call.evaluate(() => callWatch.alive()), { atMost: 0 })
  // Closed from outside, since the call window's own close() does nothing by now.
  for (const window of [call, ...answers]) await window.close()
}

/** From the press on "수락" until the caller can be heard. */
async function timeToHear({ control }: Stage, way: 'mesh' | 'media server', jiwoo: Page, [tag, other]: [string, Page]): Promise<number> {
  await control.turn(setCallMedia, way)
  const call = await callByTag(jiwoo, [tag], way)
  await button(other, '수락').waitFor()
  // Wall clock here and in hear(): performance.now() counts from a different origin in Node than
  // in the page, so the two could not be subtracted.
  const acceptedAt = Date.now()
  const answer = await acceptCall(other)
  await button(answer, '음소거').waitFor()
  const heardAt = await answer.evaluate(() => callWatch.hear())
  // Both windows know that they talk; before that, who is left alone goes on waiting.
  for (const window of [call, answer]) await expect(button(window, '녹음 시작')).toBeEnabled({ timeout: 30_000 })
  // Both waits for the closing are set up before the click, as the windows may be gone as soon as
  // it is done.
  await Promise.all([call.waitForEvent('close'), answer.waitForEvent('close'), button(call, '통화 종료').click()])
  return heardAt - acceptedAt
}

export const scene: Scene = {
  async play(stage) {
    const { control, figure } = stage
    const jiwoo = await enter(stage, '한지우', 400)
    const others: Page[] = []
    // The length is read before the push, so the tones are 600, 800, 1000 and 1200 in the order of
    // the names. That order also makes the first two pages those of taekyung.yoon and harin.park.
    for (const name of Object.values(colleagues)) others.push(await enter(stage, name, 600 + others.length * 200))
    const [taekyung, harin] = others
    if (!taekyung || !harin) return

    // First, since nobody is rung again within a minute after an answer.
    await talkTogether(stage, jiwoo, others)
    const overMesh = await timeToHear(stage, 'mesh', jiwoo, ['taekyung.yoon', taekyung])
    figure('accepted call heard over the mesh, ms', overMesh, { atMost: 2000 })
    const overServer = await timeToHear(stage, 'media server', jiwoo, ['harin.park', harin])
    figure('accepted call heard over the media server, ms', overServer, { atMost: 5000 })
    await jiwoo.waitForTimeout(1000)
    const { publishers, readers } = await control.turn(mediaLoad)
    figure('streams left on the media server', publishers + readers, { atMost: 0 })
  },
}
