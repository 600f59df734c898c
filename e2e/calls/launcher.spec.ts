/*
 * Opens the launcher as a page of its own, first without permission for its storage and then with
 * it, and calls a colleague from there. The call opens in another window, and the launcher stays
 * as it was.
 */
import { expectAccessible } from '../support/accessibility'
import { expect, test } from '../support/people'
import { acceptCall, callPeople, expectInCall } from './call-windows'

test('the launcher shows the latest calls and starts a new one', async ({ signInOnDesktop, control, address }) => {
  const [jiwoo, harin] = await Promise.all([signInOnDesktop('한지우'), signInOnDesktop('박하린')])
  const launcher = await jiwoo.context().newPage()
  await launcher.setViewportSize({ width: 420, height: 620 })
  // The refusal is in place before the page loads, because the launcher reads its calls on
  // loading. After the release it takes a reload to show them.
  const refusal = await control.host.fail('plugin.storage.sqlExec', 'Permission storage.local was not granted')
  await launcher.goto(`${address}/desktop/#voice-call-launcher`)
  await expect(launcher.getByText('음성통화 권한이 아직 부여되지 않았습니다.')).toBeVisible()
  await refusal.release()
  await launcher.reload()
  await expect(launcher.getByRole('listitem').first()).toContainText(/minjun\.choi발신 · 20초\d+분 전/)
  await expectAccessible(launcher)

  const host = await callPeople(launcher, '성수 플래그십 오픈', ['박하린'])
  await expectInCall(await acceptCall(harin, '한지우'), '한지우')
  await expectInCall(host, '박하린')
  await expect(launcher.getByRole('heading', { name: '음성통화' })).toBeVisible()
})
