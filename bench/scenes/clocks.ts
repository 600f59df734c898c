/*
 * Compares the chat in two windows, one whose calendar candidates are replaced by an empty
 * component and one with the real code, and reports the second as a share of the first. Both go
 * through the same steps in the same run, so the speed of the machine largely cancels out. The
 * second window then stays open for the world clocks, whose footer and panel are opened, closed
 * and measured while they tick. The clocks are stored before either window opens, so both start
 * with the same twelve zones.
 */
import { setTimeout as wait } from 'node:timers/promises'
import type { Page } from '@playwright/test'
import { button, dialog } from '../../e2e/support/locators'
import { fallbackTimeZones } from '../../src/foundation/clocks/time-zones'
import { chatActions, messageRow, scrollUp } from '../chat/actions'
import { benchCompany } from '../chat/company'
import { makeData, mark, messagesPerChannel } from '../chat/data'
import { median } from '../figures'
import type { Scene } from '../scene'
import type { Probes } from '../stage/probes'
import type { Stage } from '../stage/stage'

const data = makeData()
const last = messagesPerChannel - 1
const newest = (channel: number, index = last) => ({ selector: messageRow, text: mark(channel, index), amongLast: 3 })

/** The chat's own steps, in eight channels from `first` on. */
async function chatFigures(stage: Stage, first: number, { page, ...probes }: Probes) {
  const chat = chatActions(stage, data)
  await chat.open(page)
  const visit = (channel: number) => probes.paintAfterInput(() => chat.switchTo(page, channel), newest(channel))
  const switches: number[] = []
  // Seven switches, a burst in the seventh channel and a scroll in the eighth. From 1 on these are
  // channels 1 to 8, from 9 on 9 to 16, so the second run meets no channel that the first has
  // added messages to.
  for (let channel = first; channel < first + 7; channel++) {
    switches.push(await visit(channel))
    // The rows ask for their candidates once the list rests.
    await wait(300)
  }
  const burstMs = await probes.paintAfterStart(() => chat.receive(200), newest(first + 6, last + 200))
  await visit(first + 7)
  const { droppedPercent } = await probes.smoothness(async () => {
    const older = { selector: messageRow, text: mark(first + 7, last - 240) }
    while (!(await probes.isOnScreen(older))) await Promise.all([scrollUp(page), wait(30)])
  })
  return { switchMs: median(switches), burstMs, droppedPercent }
}

/** Script, style and layout of the page in a second, which has one tick. */
async function tickMs(page: Page): Promise<number> {
  const devtools = await page.context().newCDPSession(page)
  // Counts the time the thread really ran, not the time that passed, so other work on the machine
  // does not raise the figure.
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
  const workMs = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics')
    // The metrics are totals in seconds since the page began, so they are turned into milliseconds
    // and only a difference between two readings says anything. The pattern is anchored to leave
    // out other durations such as TaskDuration, which would count the same work twice.
    return metrics.reduce((sum, { name, value }) => sum + (/^(Script|Layout|RecalcStyle)Duration$/.test(name) ? value * 1000 : 0), 0)
  }
  const ticks = 8
  const before = await workMs()
  await wait(ticks * 1000)
  // An average over eight ticks: 24 ms of work in 8 seconds is 3 ms a tick.
  return ((await workMs()) - before) / ticks
}

/** What calendar candidates cost the chat, against a window without their code; and the world clocks of twelve zones. */
export const scene: Scene = {
  company: (now) => benchCompany(data, now),

  async play(stage) {
    const { control, figure, newWindow, screenshot } = stage
    // Twelve zones, entries 1 to 12 of the list; the first is left out. The zone also serves as
    // the id, so no zone may occur twice.
    const clocks = fallbackTimeZones.slice(1, 13).map((timeZone) => ({ id: timeZone, label: '', timeZone, emoji: '' }))
    await (await control.actAs('p1')).ask('PUT', '/world-clocks', { clocks })

    const bare = await newWindow()
    await bare.page.route(/MessageCalendarCandidates/, (script) =>
      script.fulfill({ contentType: 'text/javascript', body: 'export const MessageCalendarCandidates = () => null' }),
    )
    const without = await chatFigures(stage, 1, bare)
    // Closed before the second window opens, so it takes no time from that one's figures.
    await bare.page.context().close()

    const probes = await newWindow()
    const { page } = probes
    const scripts: string[] = []
    // Listens from before the chat opens, and the list is filtered before the footer is first
    // touched, so it shows what the chat alone has asked for.
    page.on('request', (request) => scripts.push(request.url()))
    const { switchMs, burstMs, droppedPercent } = await chatFigures(stage, 9, probes)
    // 50 ms without and 55 ms with candidates give 110, the most that is allowed.
    figure('switch of channel with candidates, % of without', (switchMs / without.switchMs) * 100, { atMost: 110 })
    figure('200 messages with candidates, % of without', (burstMs / without.burstMs) * 100, { atMost: 110 })
    figure('scroll up 240 without candidates: dropped frames, %', without.droppedPercent)
    figure('scroll up 240 with candidates: dropped frames, %', droppedPercent)
    const early = scripts.filter((address) => /CandidateCards|WorldClockPanel/.test(address))
    figure('scripts of cards and clock panel before they are shown', early.length, { atMost: 0 })

    const panel = dialog(page, /세계 시계/)
    const toggleFooter = () => button(page, '출장 시계 · 서버 상태').click()
    const open = async () => {
      await toggleFooter()
      await page.getByRole('button', { name: /출장 현황 자세히/ }).click()
      // The slider of one zone stands for the whole panel being there, so what follows does not
      // measure its loading.
      await panel.getByRole('slider', { name: 'Kolkata 시각' }).waitFor()
    }
    // A first round of opening and closing, so that the scripts are loaded before the measured
    // round, which then starts and ends with the footer closed.
    await open()
    await screenshot(page, 'clocks')
    await toggleFooter()
    const left = await probes.leftRunning(() => open().then(toggleFooter))
    figure('timers left after closing the footer', left.timers, { atMost: 0 })
    await open()
    figure('tick of footer and panel with 12 zones, ms', await tickMs(page), { atMost: 4 })
    await page.evaluate(() => {
      const [now, start] = [Date.now, Date.now()]
      // Lets the page's clock run 60 times as fast from the present moment on, without a jump.
      // Each real second moves it on by a minute, so every tick measured below turns the minute.
      Date.now = () => start + (now() - start) * 60
    })
    figure('the same when the tick turns the minute, ms', await tickMs(page), { atMost: 4 })
  },
}
