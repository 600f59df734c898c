/*
 * Plays the academy's decks in their viewer window, which the main window opens as a popup. One
 * test walks through every slide of every deck and measures its layout at two sizes; the other
 * follows the links of one deck and checks in the main window where they lead. Both have to open
 * the scenario runner and allow it first, because the decks are started from there.
 */
import type { Page } from '@playwright/test'
import { academyDeckList } from '../../src/tools/academy/registry'
import { expectAccessible } from '../support/accessibility'
import { button, messageField, openTool, pressToClose } from '../support/locators'
import { expect, test } from '../support/people'

const slide = (viewer: Page, number: number) => viewer.getByRole('region', { name: `슬라이드 ${number}`, exact: true })

async function openDeck(main: Page, title: string): Promise<Page> {
  // Waiting for the popup begins before the click, since a window that opened earlier would be
  // missed.
  const [viewer] = await Promise.all([main.waitForEvent('popup'), button(main, `${title} 발표 열기`).click()])
  await slide(viewer, 1).waitFor()
  return viewer
}

/** Texts and cards of the slide that are cut off, or reach beyond its edge. */
const overflowing = (viewer: Page) =>
  viewer.locator('[data-slide]').evaluate((shown) => {
    const frame = shown.getBoundingClientRect()
    // Only a part that clips or scrolls can cut something off. The extra pixel, here and at the
    // edges, absorbs rounding: 101 in a height of 100 passes, 102 does not.
    const isCut = (part: Element) =>
      getComputedStyle(part).overflowY !== 'visible' &&
      (part.scrollHeight > part.clientHeight + 1 || part.scrollWidth > part.clientWidth + 1)
    const isOutside = (part: Element) => {
      const { right, bottom } = part.getBoundingClientRect()
      return right > frame.right + 1 || bottom > frame.bottom + 1
    }
    // The slide itself is examined too, and the texts of the offending parts are returned so that
    // a failure shows what to look for.
    return [shown, ...shown.querySelectorAll('*')].filter((part) => isCut(part) || isOutside(part)).map((part) => part.textContent)
  })

test('no slide overflows on a small or a large screen', async ({ signInOnDesktop }, info) => {
  test.slow()
  const main = await signInOnDesktop('한지우')
  await main.emulateMedia({ reducedMotion: 'reduce' })
  await openTool(main, '시나리오 러너')
  await button(main, '허용').click()
  for (const { id, title, slides } of academyDeckList) {
    const viewer = await openDeck(main, title)
    await expect(viewer).toHaveTitle(`발표 — ${title}`)
    for (const [place, { id: slideId }] of slides.entries()) {
      // `place` counts from 0 and the slides' labels from 1. Waiting for the label keeps the
      // measurements off the previous slide.
      await slide(viewer, place + 1).waitFor()
      for (const size of [
        { width: 1280, height: 720 },
        { width: 1920, height: 1080 },
      ]) {
        await viewer.setViewportSize(size)
        // Once what comes last has arrived.
        await viewer.waitForFunction(() => document.getAnimations().every(({ playState }) => playState === 'finished'))
        await viewer.screenshot({ path: info.outputPath(`${id}-${slideId}-${size.width}.png`) })
        await expect.poll(() => overflowing(viewer), `"${slideId}" of "${id}" at ${size.width}`).toEqual([])
      }
      if (place === 0) await expectAccessible(viewer)
      // Also pressed on the last slide: in a deck of three, two presses advance and the third must
      // change nothing.
      await viewer.keyboard.press('Space')
    }
    // The keys stop at the last slide.
    await expect(slide(viewer, slides.length)).toBeVisible()
    await pressToClose(button(viewer, '마치기'))
  }
})

test('every link of the first deck leads the main window to what it is about', async ({ signInOnDesktop }) => {
  const main = await signInOnDesktop('한지우')
  await openTool(main, '시나리오 러너')
  await button(main, '허용').click()
  const viewer = await openDeck(main, '채널이란 무엇인가')

  await viewer.keyboard.press('ArrowRight')
  // A locator is looked up anew at each use, so this one serves for every hint that follows.
  const pointed = main.getByRole('status').filter({ hasText: '발표 중 · 지금 여기를 보세요' })
  await button(viewer, '채널 목록 보기').click()
  await expect(pointed).toContainText('주제별로 모여 있습니다')

  await viewer.keyboard.press('ArrowRight')
  await button(viewer, '아카데미 채널 열기').click()
  await expect(messageField(main, 'academy')).toBeVisible()
  await expect(pointed).toHaveCount(0)
  const cards = slide(viewer, 3).getByRole('listitem').getByRole('button')
  // `all()` does not wait for elements to appear, so the count has to be settled before the cards
  // are listed.
  await expect(cards).toHaveCount(9)
  // The channel's examples were made in the order of the cards.
  for (const [place, card] of (await cards.all()).entries()) {
    await card.click()
    await expect(main.locator(`[data-msg-id="academy-${place + 1}"]`)).toBeInViewport()
  }
  await button(viewer, '메시지 써 보기').click()
  await expect(pointed).toContainText('파일을 끌어다 놓으면')

  // The deck is on slide 3 here, and each round moves one slide on before it presses that slide's
  // link.
  for (const [link, caption] of [
    ['채널 정보 보기', '채널의 목적과 참여자'],
    ['AI 비서 열어 보기', '무엇이든 물어보세요'],
  ] as const) {
    await viewer.keyboard.press('ArrowRight')
    await button(viewer, link).click()
    await expect(pointed).toContainText(caption)
  }
  await pressToClose(button(viewer, '종료'))
})
