import { button, openChannel } from '../../e2e/support/locators'
import { saturdayMorning, thursdayAfternoon } from '../../e2e/work/board-page'
import { setWeather } from '../../sandbox/server/routes/work/status-board/rest-day'
import { median } from '../figures'
import type { Scene } from '../scene'
import type { Stage } from '../stage/stage'

const boardRequest = /\/status-board\?date=/
/** One a minute, for a working day. */
const silentReloads = 480

/** The company's own records, repeated until there are enough. */
const repeated = (records: object[], count: number, own: (n: number) => object) =>
  Array.from({ length: count }, (_, n) => ({ ...records[n % records.length], ...own(n) }))

async function workingDay({ control, signIn, answer, figure, screenshot }: Stage) {
  await control.setClock(thursdayAfternoon)
  const { body: board } = await (await control.actAs('jiwoo.han')).ask('GET', '/status-board')
  const updates = repeated(board.updates, 300, (n) => ({ user_tag: `member.${n}`, display_name: `구성원 ${n}` }))
  const { page, ...probes } = await signIn('한지우')
  await answer(page, boardRequest, { ...board, updates })
  const open = () => openChannel(page, '오늘의 업무')
  const leave = () => openChannel(page, /공지사항/)

  figure('300 members after the answer, ms', await probes.paintAfterAnswer(boardRequest, open, { selector: 'article', text: '구성원 0' }), {
    atMost: 300,
  })
  await screenshot(page, 'board')

  await page.getByLabel('이름 검색').click()
  const keys: number[] = []
  for (const letter of '구성원 12') keys.push(await probes.paintAfterInput(() => page.keyboard.type(letter)))
  figure('key in the search, ms', median(keys), { atMost: 100 })
  figure('slowest key, ms', Math.max(...keys))

  const refresh = page.locator('header button[aria-label="새로고침"]')
  const reload = (times: number) =>
    refresh.evaluate(async (control: HTMLButtonElement, times) => {
      for (let n = 0; n < times; n++) {
        control.click()
        do await new Promise((resolve) => setTimeout(resolve))
        while (control.disabled)
      }
    }, times)
  await page.getByLabel('이름 검색').clear()
  await reload(1)
  const heap = await probes.heapMiB()
  await reload(silentReloads)
  figure('heap growth after a day of reloads, MiB', (await probes.heapMiB()) - heap, { atMost: 3 })

  await leave()
  const left = await probes.leftRunning(async () => {
    await open()
    await button(page, '미작성만').waitFor()
    await leave()
  })
  figure('timers and listeners left after closing', left.timers + left.listeners, { atMost: 0 })
  await page.close()
}

async function dayOff({ control, signIn, answer, figure, screenshot }: Stage) {
  await control.setClock(saturdayMorning)
  await control.turn(setWeather, { icon: 'cloud-lightning' })
  const { ask } = await control.actAs('jiwoo.han')
  const [{ body: board }, { body: picks }] = await Promise.all([ask('GET', '/status-board'), ask('GET', '/rest-picks')])
  const { page, ...probes } = await signIn('한지우')
  await answer(page, /\/rest-picks\?.*limit=24/, { items: repeated(picks.items, 500, (n) => ({ pick_id: `many-${n}` })) })
  await answer(page, boardRequest, board)
  await openChannel(page, '오늘의 업무')
  await page.getByText('모든 추천을 다 봤어요').waitFor()
  await screenshot(page, 'day-off')

  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Performance.enable')
  const layouts = async () =>
    (await devtools.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'LayoutCount')?.value ?? Number.NaN
  await page.waitForTimeout(3000)
  const before = await layouts()
  await page.waitForTimeout(2000)
  figure('layouts in 2 s of moving sky', (await layouts()) - before, { atMost: 0 })

  await page.mouse.move(850, 600)
  const scrolling = await probes.smoothness(async () => {
    for (let turn = 0; turn < 100; turn++) await page.mouse.wheel(0, 120)
  })
  figure('frames dropped scrolling 500 picks, %', scrolling.droppedPercent, { atMost: 5 })
}

/** The probes need the page's real clock, so whatever day it asks for gets the board of a Thursday, then of a Saturday. */
export const scene: Scene = {
  async play(stage) {
    await workingDay(stage)
    await dayOff(stage)
  },
}
