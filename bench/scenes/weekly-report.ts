/*
 * Puts reports into the sandbox's store, drives the tool on a signed-in page and hands the
 * measured values to `figure`. Typing and the leak count run on stored reports. The dashboard
 * comes last, because from then on a route answers for the whole store.
 */
import { button, dialog, openChannel, openTool } from '../../e2e/support/locators'
import { recentIsoWeeks } from '../../src/work/weekly-report/model/weeks'
import { median } from '../figures'
import type { Scene } from '../scene'

const store = '/shared-plugin-data/weekly-report'
/**
 * Matches the list's address with or without a query, but not a single report's, which goes on
 * with `/report:`.
 */
const wholeStore = /shared-plugin-data\/weekly-report(\?|$)/
const weeks = recentIsoWeeks(10)
const [thisWeek = ''] = weeks

/**
 * The items go into four sections, so 25 per section make a report of 100.
 */
function entry(tag: string, period: string, itemsPerSection: number, team = '기획') {
  const items = Array.from({ length: itemsPerSection }, (_, n) => ({ id: `${n}`, text: `전시관 안내 화면 ${n}번 점검`, source: 'manual' }))
  const sections = { done: items, plans: items, issues: items, notes: items }
  const value = { period, user_tag: tag, display_name: tag, team, sections, status: 'submitted', updated_at: new Date().toISOString() }
  return { key: `report:${tag}:${period}`, value }
}

/** A report of 100 items, typed into while colleagues submit; then the dashboard of 500 people over ten weeks. */
export const scene: Scene = {
  async play({ control, signIn, answer, figure, screenshot }) {
    const harin = await control.actAs('harin.park')
    const submit = ({ key, value }: ReturnType<typeof entry>) => harin.ask('PUT', `${store}/${key}`, { value })
    await submit(entry('jiwoo.han', thisWeek, 25))

    const { page, ...probes } = await signIn('한지우')
    const open = () => openTool(page, '주간보고')
    const skipSettings = () => button(dialog(page, '주간보고 설정'), '취소').click()
    const leave = () => openChannel(page, /공지사항/)
    await open()
    await skipSettings()
    await page.getByLabel('이번 주 한 일 1', { exact: true }).click()

    // `meanwhile` is awaited before the key is pressed, so its own duration stays out of the
    // figure.
    async function typeKeys(name: string, meanwhile: (n: number) => unknown) {
      const keys: number[] = []
      for (let n = 0; n < 20; n++) {
        await meanwhile(n)
        keys.push(await probes.paintAfterInput(() => page.keyboard.type('a')))
      }
      figure(`${name}, ms`, median(keys), { atMost: 50 })
      figure(`slowest ${name}, ms`, Math.max(...keys))
    }
    await typeKeys('key in 100 items', () => {})
    await typeKeys('key while 20 submit', (n) => submit(entry(`colleague-${n}`, thisWeek, 2)))

    await leave()
    // The tool has been opened and left once by now, as `leftRunning` asks of its step.
    const left = await probes.leftRunning(async () => {
      await open()
      await skipSettings()
      await leave()
    })
    figure('timers and listeners left after closing', left.timers + left.listeners, { atMost: 0 })

    // Ten weeks of 500 people give the 5,000 reports. `n % 25` spreads them over 25 teams of 20,
    // so member-27 is in team 2.
    const items = weeks.flatMap((week) => Array.from({ length: 500 }, (_, n) => entry(`member-${n}`, week, 2, `${n % 25}팀`)))
    await answer(page, wholeStore, { items })
    await open()
    await skipSettings()
    const showDashboard = () => page.getByRole('tab', { name: '조직' }).click()
    // The click itself must ask for the list: earlier timings are cleared when the measurement
    // starts, and it throws if no matching answer precedes the paint.
    const painted = await probes.paintAfterAnswer(wholeStore, showDashboard, { selector: 'tbody th', text: 'member-0' })
    figure('dashboard of 5,000 reports after its answer, ms', painted, { atMost: 300 })
    await screenshot(page, 'weekly-report-dashboard')
  },
}
