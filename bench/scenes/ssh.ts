/*
 * Floods a terminal window with counted lines and times it, then filters recorded commands in the
 * window that opened it. Each window has probes of its own: `inside` for the terminal, `probes`
 * for the tool window. The terminal is closed before the sessions are counted, and that count is
 * taken in the window that stays open.
 */
import type { Page } from '@playwright/test'
import { button } from '../../e2e/support/locators'
import { connectBy, enterCommand, openToolWindow, state, terminalText, trustHostKey } from '../../e2e/tools/ssh-windows'
import type { Scene } from '../scene'

/**
 * Every seventh record failed, from n = 0 on: 43 of the 300. The first has to be among them, since
 * the filter for failures is timed until its command shows.
 */
const records = Array.from({ length: 300 }, (_, n) => ({
  id: `r${n}`,
  command: `tail -n ${n} /var/log/messenger.log`,
  output: 'INFO 배포 스크립트를 시작합니다\r\n'.repeat(40),
  truncated: false,
  exitCode: n % 7 ? 0 : 1,
  startedAt: Date.now() - n * 60_000,
  durationMs: n,
  source: 'terminal',
  risk: [],
}))

/** Each number is a line; some 5 MB in all. */
const lastNumber = 640_000

async function countUp(terminal: Page): Promise<number> {
  const start = performance.now()
  await enterCommand(terminal, `seq ${lastNumber}`)
  // An exact match passes over the typed command, which contains the number as well.
  await terminalText(terminal).getByText(String(lastNumber), { exact: true }).waitFor({ timeout: 120_000 })
  const passed = performance.now() - start
  // The number has to vanish before the next round, which could otherwise find the old one and end
  // at once. The time has been taken before this.
  await enterCommand(terminal, 'clear')
  await terminalText(terminal).getByText(String(lastNumber), { exact: true }).waitFor({ state: 'detached' })
  return passed
}

/** A terminal with much to show, and the records of a busy server. */
export const scene: Scene = {
  timeoutMs: 10 * 60_000,
  async play({ signIn, probe, control, figure, screenshot }) {
    const main = await signIn('한지우', 'desktop')
    const { page, ...probes } = await probe(await openToolWindow(main.page, 'SSH 터미널'))
    const { page: terminal, ...inside } = await probe(await connectBy(page, button(page, '새 창에서 연결')))
    await trustHostKey(terminal)
    await state(terminal).getByText('연결됨').waitFor()

    figure('5 MB of output, ms', await countUp(terminal), { atMost: 3000 })
    const before = await inside.heapMiB()
    for (let time = 0; time < 10; time++) await countUp(terminal)
    figure('heap grown over ten times that, MiB', (await inside.heapMiB()) - before, { atMost: 10 })
    await screenshot(terminal, 'ssh-terminal')
    await terminal.close()
    const openSessions = () => page.evaluate(() => api.ssh?.listSessions())
    figure('sessions of closed windows', (await openSessions())?.length ?? 0, { atMost: 0 })

    await page.getByRole('tab', { name: '기록·분석' }).click()
    await page.getByRole('group', { name: '명령 기록' }).waitFor()
    // The host's answer must be in place before the click on the filter asks for it.
    await control.host.answer('ssh.recordings.query', { records, truncatedScan: true })
    const shown = await probes.paintAfterInput(() => button(page, '실패만').click(), {
      selector: '[aria-label="명령 기록"] button',
      text: 'tail -n 0',
    })
    figure('300 records after a click, ms', shown, { atMost: 200 })
    await screenshot(page, 'ssh-records')
  },
}
