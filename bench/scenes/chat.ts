/*
 * Takes one chat window through a long session and measures on the way, so each figure rests on
 * what the earlier steps have loaded and kept. Channels are visited in rising order and each is
 * new to the window when it is switched to. The same generated data fills the company and tells
 * the probes which message to wait for, so the rows looked for are known beforehand.
 */
import { setTimeout as wait } from 'node:timers/promises'
import { chatActions, messageRow, scrollUp } from '../chat/actions'
import { benchCompany } from '../chat/company'
import { makeData, mark, messagesPerChannel } from '../chat/data'
import { median } from '../figures'
import type { Scene } from '../scene'

const data = makeData()
const last = messagesPerChannel - 1
/**
 * The text is that of one message in one channel, so rows left over from the channel before cannot
 * end a measurement. Indexes count from 0, hence the newest is one less than the number per
 * channel.
 */
const newest = (channel: number, index = last) => ({ selector: messageRow, text: mark(channel, index), amongLast: 3 })

function fixedCalculationMs(): number {
  const start = performance.now()
  let sum = 0
  for (let i = 0; i < 3e7; i++) sum += Math.sqrt(i)
  // Returning through the sum makes its value needed, so the engine cannot drop the loop as
  // useless work. The sum is above 0, so the time is what comes back.
  return sum && performance.now() - start
}

/** A company of a hundred channels: start, change of channel, a burst of messages, scrolling and memory. */
export const scene: Scene = {
  company: (now) => benchCompany(data, now),
  slowdown: 4,

  async play({ figure, screenshot, newWindow, ...sandbox }) {
    const chat = chatActions(sandbox, data)
    const { page, ...probes } = await newWindow()
    const visit = (channel: number) => probes.paintAfterInput(() => chat.switchTo(page, channel), newest(channel))
    const loadedKiB = async () => (await probes.loadedKiB('script')) + (await probes.loadedKiB('stylesheet'))

    figure('cold start, ms', await probes.paintAfterNavigation(() => chat.open(page), newest(0)))
    figure('JavaScript and CSS of the first screen, KiB gzip', await loadedKiB(), { atMost: 330 })
    figure('CSS alone, KiB gzip', await probes.loadedKiB('stylesheet'))
    await screenshot(page, 'chat-start')

    const switches: number[] = []
    // Channel 0 was opened by the start, so these 19 switches make 20 channels. They end on
    // channel 19, where the burst is awaited.
    for (let channel = 1; channel < 20; channel++) switches.push(await visit(channel))
    figure('switch of channel, ms', median(switches))
    figure('slowest of 19 switches, ms', Math.max(...switches))
    figure('heap after 20 channels, MiB', await probes.heapMiB())

    const burst = await probes.smoothness(async () => {
      // The new messages continue the numbering, so the last of 200 has the index last + 200. The
      // paint is measured inside the smoothness probe, and both cover the same burst.
      const paintedMs = await probes.paintAfterStart(() => chat.receive(200), newest(19, last + 200))
      figure('200 messages: last one painted, ms after the first was sent', paintedMs)
    })
    figure('200 messages: blocked, ms', burst.blockedMs)
    figure('200 messages: longest frame, ms', burst.longestFrameMs)
    await screenshot(page, 'chat-received')

    await visit(20)
    const scroll = await probes.smoothness(async () => {
      const older = { selector: messageRow, text: mark(20, last - 240) }
      // Each round takes at least 30 ms, even when the scroll is done sooner, so the steps come at
      // a steady pace and not all at once.
      while (!(await probes.isOnScreen(older))) await Promise.all([scrollUp(page), wait(30)])
    })
    figure('scroll up 240: dropped frames, %', scroll.droppedPercent)
    figure('scroll up 240: longest frame, ms', scroll.longestFrameMs)
    await screenshot(page, 'chat-scrolled')
    figure('JavaScript and CSS by the end, KiB gzip', await loadedKiB())

    for (let channel = 21; channel < 100; channel++) {
      await visit(channel)
      // Channels count from 0, so after channel 59 there have been 60.
      if (channel === 59 || channel === 99) figure(`heap after ${channel + 1} channels, MiB`, await probes.heapMiB())
    }
    figure('fixed calculation (speed of the machine), ms', await page.evaluate(fixedCalculationMs))
  },
}
