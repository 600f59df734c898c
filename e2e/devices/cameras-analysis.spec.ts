/*
 * Compares what a camera is set to with what its streams deliver, in the desktop tool, and checks
 * that a browser gets a refusal instead. addCamera fills the form that is open and saves it, after
 * which an analysis can be run. Holding plugin.service on the host keeps an answer back, so a test
 * can look at the state in between or switch to another camera first.
 */
import type { Page } from '@playwright/test'
import { expectAccessible } from '../support/accessibility'
import { button, openTool, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { openCameraTool } from './camera-windows'

/** With no camera yet, the form is open. */
async function addCamera(tool: Page, ip: string, password: string): Promise<void> {
  const form = tool.getByRole('form', { name: '카메라 추가' })
  await form.getByLabel(/^IP 주소/).fill(ip)
  await form.getByLabel('사용자').fill('viewer')
  await form.getByLabel('비밀번호').fill(password)
  await button(form, '저장').click()
}

test('a camera’s settings are compared with its streams, and a late answer for another camera is dropped', async ({
  signInOnDesktop,
  control,
}) => {
  const tool = await openCameraTool(await signInOnDesktop('한지우'), 'CCTV 스트림 분석')
  const address = tool.getByLabel(/^IP 주소/)
  await address.fill('192.0.2.34')
  // Above the open form it adds nothing, but takes nothing away either.
  await button(tool, '추가').click()
  await expect(address).toBeHidden()
  await button(tool, '추가').click()
  await expect(address).toHaveValue('192.0.2.34')
  await addCamera(tool, '192.0.2.34', 'main-gate')
  await button(tool, '분석 실행').click()
  const row = (item: string) => tool.getByRole('row').filter({ hasText: item })
  await expect(row('해상도')).toContainText('1280×720')
  // The text of neighbouring cells is joined without a space, so 30 beside 25 reads as 3025.
  await expect(row('FPS')).toContainText('3025')
  await expect(row('FPS').getByLabel('차이 있음')).toBeVisible()
  await expectAccessible(tool)
  const sub = tool.getByRole('button', { name: 'Sub 640×360' })
  // The hold must be in place before the click. While it lasts, the button is already pressed but
  // the table still shows 1280×720; only the release brings 640×360.
  const secondProfile = await control.host.hold('plugin.service')
  await sub.click()
  await expect(sub).toHaveAttribute('aria-pressed', 'true')
  await expect(row('해상도')).toContainText('1280×720')
  await secondProfile.release()
  await expect(row('해상도')).toContainText('640×360')

  const answer = await control.host.hold('plugin.service')
  await button(tool, '분석 실행').click()
  await button(tool, '추가').click()
  await addCamera(tool, '192.0.2.32', 'wrong')
  // The answer for the first camera arrives once the second was added. It must not fill the table,
  // yet the button has to become usable again.
  await answer.release()
  await expect(button(tool, '분석 실행')).toBeEnabled()
  await button(tool, '분석 실행').click()
  await expect(toast(tool, '카메라 인증 실패 — 사용자/비밀번호를 확인하세요')).toBeVisible()
  // After the failed login no table may remain, neither from the late answer nor from the earlier
  // analysis.
  await expect(tool.getByRole('table')).toBeHidden()
})

test('in a browser the analysis ends in the host’s refusal', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openTool(page, 'CCTV 스트림 분석')
  await addCamera(page, '192.0.2.34', 'main-gate')
  await button(page, '분석 실행').click()
  await expect(toast(page, /^.*분석 오류: 웹 버전은 플러그인 네이티브 기능을 지원하지 않습니다/)).toBeVisible()
})
