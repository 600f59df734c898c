import type { Page } from '@playwright/test'
import type { Place } from './locators'

export type Host = 'web' | 'desktop'

export const pickCompany = (place: Place) => place.getByRole('button', { name: '주식회사 Brevant' }).click()
export const askProvider = (place: Place) => place.getByRole('button', { name: 'BVT 통합 로그인' }).click()

/** Walks through the sign-in of the sandbox at this address. The desktop application asks the identity provider in a window of its own. */
export async function signInOnPage(page: Page, address: string, name: string, host: Host = 'web'): Promise<void> {
  await page.goto(`${address}/${host}/`)
  await pickCompany(page)
  const [provider] = await Promise.all([host === 'desktop' ? page.waitForEvent('popup') : page, askProvider(page)])
  await provider.getByRole('button', { name }).click()
}
