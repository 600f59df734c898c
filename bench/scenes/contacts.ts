/*
 * Fills a user's address book with 1,000 imported contacts, then measures scrolling, searching and
 * what remains after the tool is closed. The steps share one page: scrolling and typing need the
 * list open, while the leak check starts and ends in a channel with the list left behind.
 */
import { openChannel, openTool } from '../../e2e/support/locators'
import { median } from '../figures'
import type { Scene } from '../scene'

const fullList = 1000
const visits = 20

/** As many contacts as the list shows. */
export const scene: Scene = {
  async play({ control, signIn, figure, screenshot }) {
    const lines = Array.from({ length: fullList }, (_, n) => `거래처 담당 ${n},partner${n}@firm.example,한빛상사,묶음${n % 12}`)
    const jiwoo = await control.actAs('jiwoo.han')
    await jiwoo.ask('POST', '/mail/contacts/import', { scope: 'personal', data: ['이름,이메일,회사,태그', ...lines].join('\n') })

    const { page, ...probes } = await signIn('한지우')
    const list = page.getByRole('group', { name: '연락처 목록' })
    const open = () => openTool(page, '주소록').then(() => list.waitFor())
    const leave = () => openChannel(page, /공지사항/)
    await open()
    await screenshot(page, 'contacts')

    // Wheel events go to whatever lies under the pointer, so it has to be over the list first.
    await list.hover()
    const scrolling = await probes.smoothness(async () => {
      for (let turn = 0; turn < 100; turn++) await page.mouse.wheel(0, 120)
    })
    figure('frames dropped scrolling 1,000 contacts, %', scrolling.droppedPercent, { atMost: 5 })

    await page.getByLabel('이름·이메일·회사·전화 검색').click()
    const keys: number[] = []
    // One key at a time, each timed until its paint. The median of the ten keys keeps a single
    // slow one from deciding the figure.
    for (const letter of 'partner123') keys.push(await probes.paintAfterInput(() => page.keyboard.type(letter)))
    figure('key in the search, ms', median(keys), { atMost: 50 })

    await leave()
    // Taken after leaving, the same state in which each visit below ends, so the two heap sizes
    // can be compared.
    const heap = await probes.heapMiB()
    const left = await probes.leftRunning(async () => {
      for (let visit = 0; visit < visits; visit++) await open().then(leave)
    })
    figure('timers and listeners left after closing', left.timers + left.listeners, { atMost: 0 })
    figure(`heap growth over ${visits} visits, MiB`, (await probes.heapMiB()) - heap, { atMost: 3 })
  },
}
