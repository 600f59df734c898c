/*
 * Measures the organisation console at the size of a large company: each tab's paint after its
 * answer, typing in the member search, opening a group of 2,000 and ticking permissions. The
 * organisation is grown on the server before sign-in, and then everything happens in one page. The
 * table of tabs pairs a request with the element that shows its result, so a new tab needs just
 * one more row.
 */
import { card, openConsole, showTab } from '../../e2e/org/console'
import { growOrganisation } from '../../sandbox/server/routes/org/iam/switches'
import { median } from '../figures'
import type { Scene } from '../scene'

/** Each with the answer it waits for, and what shows that it is there. */
const tabs = [
  { label: '회원', request: /\/iam\/members\?/, target: { selector: '[aria-label="회원 목록"] [aria-rowindex="2"]' } },
  { label: '팀', request: /\/iam\/teams$/, target: { selector: '[aria-label="팀 목록"] li:first-child button' } },
  { label: '직책', request: /\/iam\/leadership$/, target: { selector: '[aria-label="대표 (CEO)"]' } },
  { label: '그룹', request: /\/iam\/groups$/, target: { selector: '[aria-label="그룹 목록"] li:first-child button' } },
  { label: '역할·권한', request: /\/iam\/catalog$/, target: { selector: '[aria-label="역할 목록"] li:first-child button' } },
  { label: '감사로그', request: /\/iam\/audit\?/, target: { selector: '[aria-label="감사 로그"] [data-index="0"]' } },
  { label: '대시보드', request: /\/iam\/members\?/, target: { selector: 'button .text-figure', text: '500' } },
]

/** The console of a company of 5,000 members in 150 units. */
export const scene: Scene = {
  async play({ control, signIn, figure, screenshot }) {
    await control.turn(growOrganisation, { members: 5000, units: 150, permissions: 300, groupMembers: 2000 })
    const { page, ...probes } = await signIn('신예린')
    await openConsole(page)
    // The name is matched as part of the whole, so 500 also fits a count of 5000.
    await page.getByRole('button', { name: '전체 회원 500' }).waitFor()

    for (const { label, request, target } of tabs) {
      const shown = await probes.paintAfterAnswer(request, () => showTab(page, label), target)
      figure(`tab ${label} after its answer, ms`, shown, { atMost: 300 })
    }

    await showTab(page, '회원')
    // The search is timed only after the full member count is shown.
    await page.getByText('5000명').waitFor()
    await page.getByLabel('이름·태그·이메일 검색').click()
    const keys: number[] = []
    for (const letter of 'member-123') keys.push(await probes.paintAfterInput(() => page.keyboard.type(letter)))
    figure('key in the member search, ms', median(keys), { atMost: 50 })

    await showTab(page, '그룹')
    await card(page, 'large').waitFor()
    // A set, so a member asked for twice counts once.
    const asked = new Set<string>()
    // Attached after the group cards are shown, so requests made for the earlier tabs are not
    // counted.
    page.on('request', (request) => {
      // Tags are looked for in the address and in the body, since a request may carry them in
      // either; `match` gives null when there are none.
      for (const tag of `${request.url()} ${request.postData()}`.match(/member-\d+/g) ?? []) asked.add(tag)
    })
    const firstMember = { selector: '[aria-label="그룹 멤버"] [data-index="0"]' }
    figure('group of 2,000 opened, ms', await probes.paintAfterInput(() => card(page, 'large').click(), firstMember), { atMost: 500 })
    // Jumps to the far end of the list, so rows are drawn at both ends and those between can be
    // skipped. The limit of 100 below fails if profiles are fetched for all 2,000.
    await page.getByRole('group', { name: '그룹 멤버' }).press('End')
    await page.getByText('구성원 2000', { exact: true }).waitFor()
    await screenshot(page, 'org-group')
    // Closes the group, so that the next tab can be reached.
    await page.keyboard.press('Escape')
    figure('profiles asked for at both its ends', asked.size, { atMost: 100 })

    await showTab(page, '역할·권한')
    await page.getByRole('button', { name: '구성원 담당' }).click()
    const boxes = page.getByRole('region', { name: '역할 상세' }).getByRole('checkbox')
    const ticks: number[] = []
    // Nine different boxes are clicked once each; the median is the fifth slowest.
    for (let place = 0; place < 9; place++) ticks.push(await probes.paintAfterInput(() => boxes.nth(place).click()))
    figure('tick among 300 permissions, ms', median(ticks), { atMost: 50 })
    await screenshot(page, 'org-role')
  },
}
