import type { Locator, Page } from '@playwright/test'
import { button, dialog, openTool } from '../support/locators'

/** A tool in a window of its own, as the desktop application opens it. */
export async function openToolWindow(main: Page, name: string): Promise<Page> {
  const [page] = await Promise.all([main.waitForEvent('popup'), openTool(main, name)])
  await page.setViewportSize({ width: 1200, height: 800 })
  await button(page, '허용').click()
  return page
}

/** The window that opens for a session. */
export async function connectBy(opener: Page, press: Locator): Promise<Page> {
  const [terminal] = await Promise.all([opener.waitForEvent('popup'), press.click()])
  return terminal
}

export const trustHostKey = (terminal: Page) => button(dialog(terminal, '첫 연결 — 호스트 키 확인'), '신뢰하고 저장').click()

/** What the terminal shows. */
export const terminalText = (terminal: Page) => terminal.locator('.xterm-rows')

export const terminalInput = (terminal: Page) => terminal.getByRole('textbox', { name: 'Terminal input' })

export async function enterCommand(terminal: Page, command: string): Promise<void> {
  await terminalInput(terminal).focus()
  await terminal.keyboard.type(`${command}\n`)
}

export const state = (terminal: Page) => terminal.getByRole('main').getByRole('status')
