import type { Page } from '@playwright/test'
import { openChannel } from '../support/locators'

/* The board differs by weekday and hour, so both clocks are set: the server's before anybody signs in, and the page's here. */
export const thursdayAfternoon = '2026-03-12T15:00:00+09:00'
export const saturdayMorning = '2026-03-07T09:30:00+09:00'

export async function openBoard(page: Page, time: string): Promise<void> {
  // Without a graphics card, a moving sky or light under a dialog's blur takes all of a processor.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.clock.setSystemTime(time)
  await openChannel(page, '오늘의 업무')
}

/** A member's card, or a pick's. */
export const card = (page: Page, name: string) => page.getByRole('article', { name, exact: true })
