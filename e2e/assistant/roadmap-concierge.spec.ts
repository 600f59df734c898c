/*
 * Takes the roadmap's chat dialog from locked, while no provider is chosen, to answers from a
 * local model and then from one behind the gateway. Providers are switched in the settings, and
 * the prompts that reached the sandbox's model are read back to see what each question carried.
 * The steps build on each other, as a later prompt contains the conversation so far.
 */
import type { Page } from '@playwright/test'
import { localServerAddress, planAnswer, readPrompts } from '../../sandbox/server/model/switches'
import { expectAccessible } from '../support/accessibility'
import { button, dialog } from '../support/locators'
import { expect, test } from '../support/people'
import { openRoadmap } from './roadmap-page'

const concierge = (page: Page) => dialog(page, /AI 컨시어지/)
const answers = (page: Page) => concierge(page).getByRole('log')

/**
 * Ends with the concierge open, through Control+j, and the test closes it with Escape before each
 * call. The name may belong to a radio or to a tab, whichever the settings show. What `more` fills
 * in has to be done before going back, while the settings are still on the screen.
 */
async function chooseProvider(page: Page, name: string, more?: () => Promise<void>): Promise<void> {
  await button(page, '설정').click()
  await page.getByRole('radio', { name }).or(page.getByRole('tab', { name })).click()
  await more?.()
  await button(page, '뒤로').click()
  await page.keyboard.press('Control+j')
}

test('the concierge knows the roadmap, through either provider', async ({ signInOnDesktop, control }) => {
  const page = await openRoadmap(await signInOnDesktop('한지우'))
  await page.keyboard.press('Control+j')
  await expect(concierge(page).getByRole('textbox')).toBeDisabled()
  await page.keyboard.press('Escape')

  const address = await control.turn(localServerAddress)
  await chooseProvider(page, 'Ollama (로컬)', async () => {
    // Entered with a slash at its end, so the answer below also shows that such an endpoint works.
    await page.getByLabel('Ollama 엔드포인트').fill(`${address}/`)
    await page.getByLabel('Ollama 모델').fill('sandbox:latest')
  })
  await expect(concierge(page).getByRole('textbox')).toBeFocused()
  await button(concierge(page), '다음 추천').click()
  await expect(answers(page)).toContainText('1. `[CR-1] 서버 이중화와 자동 장애 전환`')
  await expect(answers(page)).toContainText('ollama · sandbox:latest')
  await expectAccessible(page)

  // The first question brings the roadmap along, a later one only the conversation.
  await expect(concierge(page).getByRole('textbox')).toBeFocused()
  await page.keyboard.type('고마워')
  // Planned before Enter, so that the failure is what this question gets.
  await control.turn(planAnswer, { error: '메모리 부족' })
  await page.keyboard.press('Enter')
  await expect(answers(page)).toContainText('응답 실패')
  const prompts = await control.turn(readPrompts)
  // Only the first system text names [VB-1]. Three messages in the second prompt are the first
  // question, its answer and 고마워.
  expect(prompts.map(({ system }) => system.includes('[VB-1]'))).toEqual([true, false])
  expect(prompts[1]?.messages).toHaveLength(3)
  await page.keyboard.press('Escape')

  await chooseProvider(page, 'Claude (회사)')
  await expect(concierge(page)).toContainText('아래 단축 버튼 또는 자유 질문.')
  await concierge(page).getByRole('textbox').fill('CR-2는 어디까지 왔어?')
  await page.keyboard.press('Enter')
  await expect(answers(page)).toContainText('[CR-2] 메시지 드래프트 — 🔴 즉시 (한 달) · 대기 · 0%')
  await expect(answers(page)).toContainText('claude · sonnet')
  // The last prompt belongs to the question just asked, and its door tells that it went through
  // the gateway and not to the local address.
  expect((await control.turn(readPrompts)).at(-1)).toMatchObject({ door: 'gateway', model: 'sonnet' })
})
