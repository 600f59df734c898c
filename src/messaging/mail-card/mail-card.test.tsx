import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { createTemporaryMessage } from '~/messaging/sending/temporary-message'
import type { MailCardPayload } from '~/platform/bridge/card-records'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { MailCard } from './MailCard'
import { MailCardDialog } from './MailCardDialog'
import { saveCardAttachment } from './save-card-attachment'

// With `spy` the real toasts still run, and their calls can be read.
vi.mock('~/foundation/toast/toast', { spy: true })
vi.mock('~/mail/email/reader/MailHtmlFrame', () => ({ MailHtmlFrame: () => null }))

const card = { get: vi.fn(), summarize: vi.fn(), aiStatus: vi.fn(), downloadAttachment: vi.fn() }

beforeEach(() => {
  // This also drops the answers an earlier test has set, so the default below must come after it.
  vi.resetAllMocks()
  card.aiStatus.mockResolvedValue({ enabled: true })
  standInApi({ mail: { card } })
})

const show = (summary: Partial<MailCardPayload>) => render(<MailCard card={{ card_id: 'c', subject: '견적', ...summary }} />)

// In the second row the summary is completed but empty: the `$` makes sure that only the button's
// label is there, with no text after it.
test.each<[Partial<MailCardPayload>, RegExp]>([
  [{ summary_status: 'completed', summary: '핵심' }, /AI 요약핵심/],
  [{ summary_status: 'completed', summary: '' }, /AI 요약$/],
  [{ summary_status: 'pending' }, /AI가 요약 중…/],
  [{ summary_status: 'failed' }, /요약에 실패했습니다.다시 시도/],
])('a card with %j', (summary, text) => {
  expect(show(summary).container.textContent).toMatch(text)
})

const ask = async () => {
  fireEvent.click(screen.getByRole('button', { name: 'AI 요약' }))
  const start = () => screen.getByRole('button', { name: '요약 시작' })
  // The check of the assistant has not been answered yet, so the button must still be disabled.
  // The empty `act` then lets the answer arrive, and `start` looks the button up again.
  expect(start()).toHaveProperty('disabled', true)
  await act(async () => {})
  return start()
}

test('a summary can be asked for only once the assistant is known to be there', async () => {
  // Replaces the default answer with a failed check, which must count as unavailable.
  card.aiStatus.mockRejectedValue(new Error('HTTP 500'))
  show({})
  expect(await ask()).toHaveProperty('disabled', true)
  expect(screen.getByText(/현재 AI 요약을 사용할 수 없습니다/)).toBeTruthy()
})

// The refusal brings a text of its own, which is shown as it is. The lost request has an empty
// message, so the general text takes its place.
test.each([
  ['refused', async () => ({ ok: false, error: '한도 초과' }), '한도 초과'],
  ['lost', () => Promise.reject(new Error('')), '요약을 시작할 수 없습니다.'],
])('a request that is %s says so and can be repeated', async (_, answer, text) => {
  card.summarize.mockImplementation(answer)
  show({})
  const start = await ask()
  await act(async () => start.click())
  expect(screen.getByText(text)).toBeTruthy()
  // The button is back in place of the waiting line, which is what allows another try.
  expect(screen.getByRole('button', { name: 'AI 요약' })).toBeTruthy()
})

test.each([
  ['after', undefined, 'pending'],
  ['before', '핵심', 'completed'],
])('the summary may arrive %s the answer that promises it', async (_, early, status) => {
  const message = createTemporaryMessage({ payload: { mail_card: { card_id: 'c' } } }, null)
  useAppStore.setState({ messages: [message] })
  card.summarize.mockImplementation(async () => {
    // Here the summary arrives while the request is still unanswered. The 'pending' returned
    // afterwards is then out of date and must not overwrite 'completed' in the store.
    if (early) {
      useAppStore.getState().applyMailCardSummary('c', early, 'completed')
      emit(api.onMailCardSummarized, { card_id: 'c', summary: early, summary_status: 'completed' })
    }
    return { ok: true, status: 'pending' }
  })
  show({})
  const start = await ask()
  await act(async () => start.click())
  expect(useAppStore.getState().messages[0]?.payload?.mail_card).toMatchObject({ summary_status: status })
})

test('unnamed attachments are not offered, but counted', async () => {
  // The null and the empty entry are not shown but keep their places, so 'a.pdf' is asked for with
  // position 2. The null among the recipients is dropped.
  card.get.mockResolvedValue({ attachments: [null, {}, { filename: 'a.pdf' }], to: [{ addr: 'kim@a.kr' }, null] })
  card.downloadAttachment.mockResolvedValue({ saved: true })
  render(<MailCardDialog cardId="c" onClose={() => {}} />)
  await act(async () => {})
  expect(screen.getByText('받는사람: kim@a.kr')).toBeTruthy()
  await act(async () => screen.getByText('a.pdf').click())
  expect(card.downloadAttachment.mock.calls).toEqual([['c', 2, 'a.pdf']])
})

/**
 * Shared by the two blocked rows: with a policy the reason follows the dash, without one the
 * sentence stands alone.
 */
const blocked = { saved: false, blocked: true }
test.each([
  [{ saved: true }, ['a.pdf 저장됨', 'success']],
  [{ saved: false, canceled: true }, undefined],
  [{ ...blocked, policy: { reason: '실행 파일' } }, ['보안 정책으로 차단된 첨부입니다 — 실행 파일', 'error']],
  [blocked, ['보안 정책으로 차단된 첨부입니다', 'error']],
  [{ saved: false, error: '없음' }, ['없음', 'error']],
  [{ saved: false }, ['다운로드에 실패했습니다.', 'error']],
])('an attachment answered with %j', async (answer, notice) => {
  card.downloadAttachment.mockResolvedValue(answer)
  await saveCardAttachment('c', 1, 'a.pdf')
  // A cancelled download expects an empty list of calls, so not even a neutral toast may appear.
  expect(vi.mocked(toast).mock.calls).toEqual(notice ? [notice] : [])
})
