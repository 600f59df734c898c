/*
 * Compares scrolling through request cards with scrolling through plain messages, and times the
 * saving of a large ledger. The loop fills both channels side by side under the same titles, so
 * one `newest` locator serves in whichever channel is open. The plain channel is scrolled first
 * because its dropped frames set the limit for the cards.
 */
import { setTimeout as wait } from 'node:timers/promises'
import { button, dialog, openChannel } from '../../e2e/support/locators'
import { growRoster } from '../../sandbox/server/routes/requests/cards/switches'
import { messageRow, scrollUp } from '../chat/actions'
import type { Scene } from '../scene'

const cards = 100
/**
 * The syllable after the number keeps titles apart: the text for 1 is not part of the text for 11
 * or 100.
 */
const title = (n: number) => `요청 ${n}번`

/** A channel of request cards beside one of as many plain messages, and the ledger of a large company. */
export const scene: Scene = {
  async play({ control, signIn, figure, screenshot }) {
    const harin = await control.actAs('harin.park')
    const asked = ['minjun.choi', 'subin.oh']
    let lastNotice = ''
    for (let n = 1; n <= cards; n++) {
      await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: `${title(n)}\n둘째 줄\n셋째 줄\n넷째 줄\n다섯째 줄` })
      const card = { channel: 'install-crew', title: title(n) }
      // Odd numbers become document requests, even ones ack requests. As 100 is even, `lastNotice`
      // ends as the id of the newest card, the one grown to 500 signers.
      if (n % 2 === 1) await harin.ask('POST', '/document-requests', { ...card, mode: 'assigned', assignees: asked })
      else lastNotice = (await harin.ask('POST', '/ack-requests', { ...card, signature_mode: 'pin', required_tags: asked })).body.request.id
    }
    await control.turn(growRoster, { id: lastNotice, signers: 500 })
    const { page, ...probes } = await signIn('박하린')
    const newest = page.locator(messageRow, { hasText: title(cards) })

    async function scrollThrough() {
      const oldest = { selector: messageRow, text: title(1) }
      return probes.smoothness(async () => {
        // Each step takes at least 30 ms, until the oldest row is in sight.
        while (!(await probes.isOnScreen(oldest))) await Promise.all([scrollUp(page), wait(30)])
      })
    }

    await openChannel(page, '성수 플래그십 오픈')
    await newest.waitFor()
    const usual = await scrollThrough()
    figure('scroll through plain messages: dropped frames, %', usual.droppedPercent)

    // The log is emptied first, so that the count covers this opening and not earlier traffic.
    await control.forgetRequests()
    await openChannel(page, '현장 설치')
    await newest.getByText('/ 500').waitFor()
    // Paths that go on with `mine` are left out; of the rest, 25 are allowed for the 100 cards.
    const asking = (await control.requests()).filter(({ path }) => /(document|ack)-requests\/(?!mine)/.test(path))
    figure('cards that ask the server at opening', asking.length, { atMost: cards / 4 })
    await screenshot(page, 'request-cards')

    await newest.getByRole('button', { name: '확인 현황' }).click()
    await button(dialog(page), 'PDF').waitFor()
    const startedAt = performance.now()
    const ledger = await probes.smoothness(() => Promise.all([page.waitForEvent('download'), button(dialog(page), 'PDF').click()]))
    figure('ledger of 500 saved, ms', performance.now() - startedAt, { atMost: 5000 })
    figure('ledger of 500: longest task, ms', ledger.longestTaskMs, { atMost: 200 })
    await button(dialog(page), '닫기').click()

    // A tenth more than the usual figure, and one point for when that is near zero.
    figure('scroll through cards: dropped frames, %', (await scrollThrough()).droppedPercent, { atMost: usual.droppedPercent * 1.1 + 1 })
  },
}
