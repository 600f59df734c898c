import type { Page } from '@playwright/test'

export const chart = (page: Page) => page.getByRole('region', { name: '통합 타임라인' })

export const bar = (page: Page, title: string) => chart(page).getByRole('button', { name: new RegExp(`^${title} · `) })

/** The gantt is in no menu: it has a window of its own. */
export async function openGantt(messenger: Page): Promise<Page> {
  const page = await messenger.context().newPage()
  await page.goto(new URL('/web/#app-window?kind=plugin&arg=gantt-chart', messenger.url()).href)
  await chart(page).waitFor()
  return page
}
