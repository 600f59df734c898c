import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { clearToasts, getToasts } from '~/foundation/toast/toast'
import type { OutgoingWebhook } from '~/platform/bridge/namespaces/integrations'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { OutgoingWebhookSettings } from './OutgoingWebhookSettings'
import { outgoingWebhookStatus } from './outgoing-webhook'

const webhook: OutgoingWebhook = {
  ...{ _id: 'w1', name: '영업 알림', channel_slug: 'sales', target_url: 'https://hooks.example/in', trigger_words: [] },
  ...{ active: true, last_status: null, consecutive_failures: 0, signing_secret: 'quiet' },
}

// Only the count tells the two stopped labels apart: 19 failures in a row still read as stopped by
// hand, 20 as stopped automatically. A redirect such as 302 counts as a failure.
it.each<[Partial<OutgoingWebhook>, string]>([
  [{}, '대기'],
  [{ last_status: 204 }, '정상 204'],
  [{ last_status: 302 }, '실패 302'],
  [{ active: false, consecutive_failures: 19 }, '중지됨'],
  [{ active: false, consecutive_failures: 20 }, '자동중지'],
])('labels %o', (fields, text) => {
  expect(outgoingWebhookStatus({ ...webhook, ...fields }).text).toBe(text)
})

/**
 * Builds a mock that gives the same status and data on each call until a test replaces its
 * resolved value.
 */
const answer = <Data = object>(status: number, data: Data | null = null) => vi.fn(async () => ({ status, data }))
/**
 * An empty async act lets pending promises and the state updates they cause finish before the test
 * looks at the screen.
 */
const settle = () => act(async () => {})
const press = async (name: string) => {
  fireEvent.click(screen.getByRole('button', { name }))
  await settle()
}
const type = (label: RegExp, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } })
/**
 * Joins title and message as "title: message", or gives just the message where a toast has no
 * title.
 */
const notices = () => getToasts().map(({ title, message }) => [title, message].filter(Boolean).join(': '))

/**
 * The given members are spread after the default list, so a test can replace the list as well as
 * add methods.
 */
async function open(members: object, writeTextToClipboard = vi.fn(async () => ({ ok: true }))) {
  const list = answer(200, { webhooks: [webhook] })
  standInApi({ outgoingWebhooks: { list, ...members }, writeTextToClipboard })
  render(<OutgoingWebhookSettings />)
  await settle()
}

beforeEach(() => {
  // The creation test picks no channel and still expects "sales", the one channel in this store.
  useAppStore.setState({ ...useAppStore.getInitialState(), channels: [{ slug: 'sales', name: '영업', visibility: 'public' }] })
  clearToasts()
})

it('creates a webhook, says what is wrong with an address, and leaves the page to administrators', async () => {
  const create = answer(400)
  await open({ create })
  type(/^이름/, ' 배포 ')
  type(/^대상 URL/, 'https://10.0.0.1/')
  // Stray commas and blanks are typed on purpose; just the two real words may reach the server.
  type(/^트리거 단어/, ', 긴급 ,,deploy,')
  fireEvent.click(screen.getByLabelText('비밀번호 카드 제외'))
  await press('웹훅 생성')
  expect(notices()).toEqual(['생성 실패: URL 형식 또는 사설/루프백 주소를 확인하세요.'])
  expect(create).toHaveBeenCalledWith({
    ...{ name: '배포', channel_slug: 'sales', target_url: 'https://10.0.0.1/', trigger_words: ['긴급', 'deploy'] },
    ...{ exclude_replies: true, exclude_msg_types: [] },
  })

  // The form is not filled in again: this second press succeeds only because the refusal kept the
  // typed values.
  create.mockResolvedValue({ status: 200, data: {} })
  await press('웹훅 생성')
  expect(screen.getByLabelText(/^이름/)).toHaveProperty('value', '')
  // The name is emptied by the success, while the unticked checkbox stays as it was.
  expect(screen.getByLabelText('비밀번호 카드 제외')).toHaveProperty('checked', false)

  // A refusal with 403 replaces the whole page by the note for non-administrators.
  create.mockResolvedValue({ status: 403, data: null })
  type(/^이름/, '배포')
  type(/^대상 URL/, 'https://hooks.example/')
  await press('웹훅 생성')
  screen.getByText('발신 웹훅은 관리자만 등록·관리할 수 있습니다.')
})

it('creates no webhook for another channel than the one that was typed and not chosen', async () => {
  const create = answer(200)
  await open({ create })
  type(/^이름/, '배포')
  type(/^대상 URL/, 'https://hooks.example/')
  await press('영업')
  // Types a search without picking a result, so the earlier channel is still selected underneath;
  // the press must warn and send nothing.
  fireEvent.change(screen.getByRole('combobox'), { target: { value: '배포' } })
  await press('웹훅 생성')
  expect([notices(), create.mock.calls]).toEqual([["'배포' 은(는) 선택되지 않았습니다. 목록에서 고르거나 검색어를 지우세요"], []])
})

it('tells what the receiver answered to a test', async () => {
  // The request itself succeeds with 200, and the 500 inside the data is the receiver's answer,
  // which is the one to report.
  await open({ test: answer(200, { ok: false, status: 500 }) })
  await press('테스트')
  expect(notices()).toEqual(['테스트 실패: status 500'])
})

it('shows a webhook without trigger words', async () => {
  // Takes the field out altogether, unlike an empty list, to show that reading the record copes
  // with its absence.
  const { trigger_words, ...bare } = webhook
  await open({ list: answer(200, { webhooks: [bare] }) })
  screen.getByText('영업 알림')
  expect(screen.queryByText(/트리거:/)).toBeNull()
})

it('marks the secret as copied only when it was', async () => {
  // Silences the expected failure message and records it for the check below.
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const write = vi.fn(async () => ({ ok: false }))
  await open({}, write)
  await press('시크릿')
  expect(log.mock.calls[0]?.[0]).toBe('copy secret failed')
  write.mockResolvedValue({ ok: true })
  await press('시크릿')
  expect(write).toHaveBeenLastCalledWith('quiet')
  screen.getByRole('button', { name: '복사됨!' })
})
