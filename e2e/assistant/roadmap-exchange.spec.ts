/*
 * Carries a roadmap from one user's window to another's as a JSON file, and reads the Markdown
 * export as a task list. The first user changes a project and adds a finished item, so that the
 * file differs from what the second one starts with. The second imports it and exports again, and
 * both exports must agree apart from creation times and the order of items.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { marked } from 'marked'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { itemCard, itemDetail, openRoadmap } from './roadmap-page'

interface Exported {
  projects: { id: string }[]
  items: { id: string; created_at?: string }[]
}

/**
 * Needs the export dialog to be open, and the test calls it twice in a row without reopening it,
 * so a download must not close the dialog. The wait begins together with the click, as a download
 * that starts before anyone listens would be missed.
 */
async function exportAs(page: Page, format: 'JSON' | 'Markdown'): Promise<string> {
  const [download] = await Promise.all([page.waitForEvent('download'), button(dialog(page), format).click()])
  expect(download.suggestedFilename()).toMatch(/^vision-export-\d{4}-\d\d-\d\d\.(json|md)$/)
  return readFile(await download.path(), 'utf8')
}

/** The tables keep the time at which they first had a record. */
const withoutCreation = (records: object[]) => records.map((record) => ({ ...record, created_at: undefined }))

test('a roadmap goes to another machine as JSON, and to people as Markdown', async ({ signInOnDesktop }) => {
  const first = await openRoadmap(await signInOnDesktop('한지우'))
  await button(first, '프로젝트 편집 (이름·색상·채널·아카이브)').click()
  await dialog(first).getByLabel('이름').fill('메신저 로드맵')
  await dialog(first).getByRole('radio', { name: '보라' }).check()
  await button(dialog(first), '저장').click()
  await expect(toast(first, '프로젝트 저장됨')).toBeVisible()
  await expect(dialog(first)).toBeHidden()
  await first.keyboard.press('Control+i')
  await dialog(first, '새 항목 제목').getByRole('textbox').fill('번역 초안 보관')
  await first.keyboard.press('Enter')
  await itemDetail(first).getByRole('textbox').fill('다음 분기에 시작한다')
  await button(itemDetail(first), '추가').click()
  await itemDetail(first).getByLabel('상태').selectOption('완료')
  await expect(itemDetail(first)).toContainText('status → done')

  await first.keyboard.press('Control+e')
  await expectAccessible(first)
  const json = await exportAs(first, 'JSON')
  await expect(toast(first, '2개 프로젝트 · 62개 항목 JSON 다운로드')).toBeVisible()
  // Takes the lists at the top level of the Markdown and keeps the entries in which marked sees a
  // checkbox. Their number must be the 62 of the toast.
  const tasks = marked.lexer(await exportAs(first, 'Markdown')).flatMap((block) => (block.type === 'list' ? block.items : []))
  expect(tasks.filter(({ task }) => task)).toHaveLength(62)
  expect(tasks.filter(({ checked }) => checked)).toHaveLength(32)

  const second = await openRoadmap(await signInOnDesktop('강현우'))
  await second.keyboard.press('Control+e')
  const chooser = second.waitForEvent('filechooser')
  await button(dialog(second), '파일 선택').click()
  await (await chooser).setFiles({ name: 'roadmap.json', mimeType: 'application/json', buffer: Buffer.from(json) })
  // Both projects and 61 items are there already and get updated; the item the first user added is
  // the new one, and 61 + 1 makes the 62 exported.
  await expect(toast(second, 'Import 완료 — 프로젝트 +0/⟳2, 항목 +1/⟳61')).toBeVisible()
  const [sent, received]: Exported[] = [json, await exportAs(second, 'JSON')].map((text) => JSON.parse(text))
  expect(withoutCreation(received?.projects ?? [])).toEqual(withoutCreation(sent?.projects ?? []))
  // Items are compared as sets, by value, so their order may differ. Projects are compared as
  // lists, and theirs may not.
  expect(new Set(withoutCreation(received?.items ?? []))).toEqual(new Set(withoutCreation(sent?.items ?? [])))

  await button(dialog(second), '닫기').last().click()
  await expect(second.getByRole('button', { name: /^메신저 로드맵/ })).toBeVisible()
  await second.getByPlaceholder('현재 프로젝트 검색').fill('번역 초안')
  // The new item's id isn't known beforehand. itemCard builds a regular expression from its
  // argument, so a pattern can stand in for the id.
  await expect(itemCard(second, 'M-\\w+')).toContainText('완료')
})
