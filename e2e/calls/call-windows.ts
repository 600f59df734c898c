import type { Page } from '@playwright/test'
import { button, dialog, openTool } from '../support/locators'
import { expect } from '../support/people'

/** The first visit: the tool opens in a window of its own, which asks for its permissions. */
export async function openToolWindow(main: Page, name: string): Promise<Page> {
  const [tool] = await Promise.all([main.waitForEvent('popup'), openTool(main, name)])
  await tool.setViewportSize({ width: 1100, height: 800 })
  await button(tool, '허용').click()
  return tool
}

export const openCallTool = (main: Page) => openToolWindow(main, '음성통화')

/** Ticks people in the open picker, which shows a channel's members. */
export async function pickMembers(place: Page, names: string[]): Promise<void> {
  for (const name of names) {
    await place.getByRole('textbox', { name: '멤버 검색' }).fill(name)
    await place.getByRole('checkbox', { name }).check()
  }
}

/** Calls people from the tool, or from the launcher; answers with the window of the call. */
export async function callPeople(tool: Page, channel: string, names: string[]): Promise<Page> {
  await button(tool, '새 통화').click()
  const picker = dialog(tool, /채널 선택|멤버 선택/)
  await button(picker, channel).click()
  await pickMembers(tool, names)
  const [call] = await Promise.all([tool.waitForEvent('popup'), button(picker, `통화 시작 (${names.length})`).click()])
  return call
}

export const incomingCall = (main: Page, caller?: string) => dialog(main, caller).filter({ hasText: '음성통화' })

/** Answers the ringing call; the window that opens is the guest's. */
export async function acceptCall(main: Page, caller?: string): Promise<Page> {
  const accept = button(incomingCall(main, caller), '수락')
  // The caller's window may take its time until it rings.
  await accept.waitFor()
  const [call] = await Promise.all([main.waitForEvent('popup'), accept.click()])
  return call
}

/** The call stands, and is with the one named, or the group. */
export async function expectInCall(call: Page, title: string): Promise<void> {
  await expect(call.getByRole('heading', { name: title, exact: true })).toBeVisible({ timeout: 45_000 })
  await expect(call.locator('header')).toContainText(/\d\d:\d\d/, { timeout: 45_000 })
}

export const person = (call: Page, name: string | RegExp) =>
  call.getByRole('list', { name: '통화 참여자' }).getByRole('listitem').filter({ hasText: name })
