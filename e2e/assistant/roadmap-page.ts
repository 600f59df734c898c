import type { Page } from '@playwright/test'
import { button, type Place } from '../support/locators'

/** The roadmap has no menu entry: this opens its window beside the messenger's. It asks for its permissions at the first visit. */
export async function openRoadmap(main: Page): Promise<Page> {
  const page = await main.context().newPage()
  await page.goto(new URL('/desktop/#app-window?kind=plugin&arg=vision', main.url()).href)
  await button(page, '허용').click()
  await itemCard(page, 'CR-1').waitFor()
  return page
}

export const itemCard = (place: Place, id: string) => place.getByRole('article', { name: new RegExp(`^${id} `) })

export const prioritySection = (page: Page, name: string) => page.getByRole('region', { name })

export const itemDetail = (page: Page) => page.getByRole('region', { name: '항목 상세' })

export const openItem = (page: Page, id: string) => itemCard(page, id).getByRole('button').click()
