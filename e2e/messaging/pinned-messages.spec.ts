import { messageRow, openChannel } from '../support/locators'
import { expect, test } from '../support/people'

test('pinned messages lead to where they were written, and show what becomes of them', async ({ signIn, control }) => {
  const [jiwoo, harin] = [await signIn('한지우'), await control.actAs('harin.park')]
  await openChannel(jiwoo, '성수 플래그십 오픈')
  const pins = jiwoo.getByRole('region', { name: '고정된 메시지' })
  const fold = pins.getByRole('button', { name: /^고정된 메시지/ })
  await fold.click()
  await pins.getByRole('article').hover()
  await pins.getByRole('button', { name: '원본으로 이동' }).click()
  await expect(messageRow(jiwoo, '첫 회의에서 정한 것 정리합니다')).toBeInViewport()

  const { body } = await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: '**문은** 아홉 시에 엽니다' })
  const path = `/messages/${body.notification_id}`
  await harin.ask('POST', `${path}/pin`, {})
  await expect(fold).toContainText('2· 문은 아홉 시에 엽니다')
  await harin.ask('PATCH', path, { body: '문은 열 시에 엽니다' })
  await expect(fold).toContainText('문은 열 시에 엽니다')
  await harin.ask('DELETE', path)
  await expect(fold).toContainText('(삭제된 메시지)')
})
