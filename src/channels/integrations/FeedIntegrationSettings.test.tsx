import { act, fireEvent, render, screen, within } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { announceUserChange } from '~/foundation/store/user-change'
import { clearToasts, getToasts } from '~/foundation/toast/toast'
import type { FeedIntegration, FeedRun } from '~/platform/bridge/namespaces/integrations'
import { type ApiMembers, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { FeedIntegrationSettings } from './FeedIntegrationSettings'

// Says yes to any confirmation, so a press on the delete button goes straight to the request.
vi.mock('~/foundation/kit/dialogs/prompts', () => ({ askConfirmation: async () => true }))

/**
 * Polled by interval and active; the tests for editing compare what is sent with these values.
 */
const feed: FeedIntegration = {
  ...{ _id: 'f1', name: '정산 봇', channel_slug: 'shop', base_url: 'https://shop.example', feed_path: '/v1/feed', has_api_key: true },
  ...{ schedule_kind: 'interval', interval_minutes: 30, repost_on_update: true, active: true, consecutive_failures: 0 },
}
/**
 * 1234 ms is what the history later shows as 1.2s.
 */
const run: FeedRun = {
  ...{ started_at: '2026-03-05T00:00:00Z', trigger: 'schedule', status: 'ok', posted: 2, fetched: 5, recalled: 1, duration_ms: 1234 },
  error: null,
}

/**
 * Returns a mock, so a test can inspect its calls and change its answer later with
 * `mockResolvedValue`.
 */
const answer = <Data = object>(status: number, data: Data | null = null) => vi.fn(async () => ({ status, data }))
/**
 * Lets promises that are already resolved, and the state updates that follow them, finish before
 * the next check.
 */
const settle = () => act(async () => {})
const lastNotice = () => getToasts().at(-1)?.message
/**
 * Matches the whole accessible name and throws unless exactly one button has it.
 */
const press = async (name: string) => {
  fireEvent.click(screen.getByRole('button', { name }))
  await settle()
}
const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } })

/**
 * Entries in `members` replace the defaults, even with undefined; that is how a test takes `runs`
 * away from the host.
 */
async function open(members: ApiMembers['feedIntegrations'] = {}) {
  standInApi({
    feedIntegrations: { list: answer(200, { integrations: [feed] }), runs: answer(200, { runs: [run] }), ...members },
  })
  const view = render(<FeedIntegrationSettings />)
  await settle()
  return view
}

beforeEach(() => {
  announceUserChange()
  useAppStore.setState({
    ...useAppStore.getInitialState(),
    channels: [
      { slug: 'old', name: '옛 채널', visibility: 'public', archived: true },
      { slug: 'shop', name: '매장', visibility: 'public' },
    ],
  })
  // Some tests compare the whole list of toasts, so earlier ones would break them.
  clearToasts()
})

// The 403 for the list is enough: the notice appears and no button is left to press.
it('is for administrators, as the server says', async () => {
  await open({ list: answer(403) })
  screen.getByText('채널 피드 연동은 관리자만 등록·관리할 수 있습니다.')
  expect(screen.queryByRole('button')).toBeNull()
})

it('creates an integration, and keeps the form when the server refuses', async () => {
  const create = answer(400)
  await open({ create })
  await press('+ 새 연동 추가')
  const submit = screen.getByRole<HTMLButtonElement>('button', { name: '연동 생성' })
  type('이름', '주문 봇')
  // A blank address counts as none, so the form cannot be sent.
  type('Base URL', ' ')
  expect(submit.disabled).toBe(true)
  type('Base URL', 'https://orders.example')
  // Below the smallest interval; the request further down carries 1 instead.
  type('폴링 주기 (분)', '0')
  await press('매장')
  // Text typed into the channel search without picking an entry stops the form with a notice, even
  // though a channel was already chosen. Clearing the text lets the next press through to the
  // server, which answers 400.
  fireEvent.change(screen.getByRole('combobox'), { target: { value: '주문' } })
  await press('연동 생성')
  expect(lastNotice()).toBe("'주문' 은(는) 선택되지 않았습니다. 목록에서 고르거나 검색어를 지우세요")
  fireEvent.change(screen.getByRole('combobox'), { target: { value: '' } })
  await press('연동 생성')
  expect(lastNotice()).toBe('입력값(URL/스케줄/암호화 키)을 확인하세요.')
  expect(screen.getByLabelText('이름')).toHaveProperty('value', '주문 봇')

  // The form was kept, so the same input can be sent again without typing.
  create.mockResolvedValue({ status: 200, data: {} })
  await press('연동 생성')
  // `feed_path` was not typed here; it comes from the form's default.
  expect(create).toHaveBeenLastCalledWith({
    ...{ name: '주문 봇', channel_slug: 'shop', base_url: 'https://orders.example', feed_path: '/v1/feed' },
    ...{ schedule_kind: 'interval', interval_minutes: 1, repost_on_update: true },
  })
  expect(screen.queryByLabelText('이름')).toBeNull()
})

it('saves no daily times while one of them is unread', async () => {
  const update = answer(200)
  await open({ update })
  await press('수정')
  // Clicked directly because `press` looks for buttons, and this has the role of a tab.
  fireEvent.click(screen.getByRole('tab', { name: '매일 지정 시각' }))
  type('게시 시각', '오전 7시, 18:00')
  await press('저장')
  // One unreadable time holds back the whole save, including the readable 18:00, and the focus
  // moves to the field in question.
  expect([lastNotice(), update.mock.calls]).toEqual(['날짜나 시각을 읽을 수 없습니다. 표시된 칸을 고쳐 주세요.', []])
  expect(document.activeElement).toBe(screen.getByLabelText('게시 시각'))

  type('게시 시각', '7:00, 18:00')
  await press('저장')
  // The times go out as typed, without a leading zero for 7:00, and the unchanged fields are left
  // out.
  expect(update.mock.calls).toEqual([['f1', { schedule_kind: 'daily', daily_times: ['7:00', '18:00'] }]])
  // The earlier warning is no longer in the list, just the success.
  expect(getToasts().map(({ message }) => message)).toEqual(['연동을 수정했습니다.'])
})

it('saves only what was changed, and has it again after another tab of the settings', async () => {
  const update = answer(200)
  const view = await open({ update })
  await press('수정')
  type('Base URL', 'https://new.example')
  // Unmounting with an unsaved address stands for a change to another tab.
  view.unmount()

  // Meanwhile the server's record has changed. The form must show the new name next to the kept
  // draft, and saving must send just the address, or it would overwrite the newer name and
  // schedule.
  const renamed: FeedIntegration = { ...feed, name: '새 정산 봇', schedule_kind: 'daily', daily_times: ['09:00'] }
  await open({ update, list: answer(200, { integrations: [renamed] }) })
  await press('수정')
  screen.getByText('저장하지 않은 변경이 있습니다')
  expect(screen.getByLabelText('이름')).toHaveProperty('value', '새 정산 봇')
  await press('저장')
  expect(update.mock.calls).toEqual([['f1', { base_url: 'https://new.example' }]])
})

it('says that the list could not be read, and offers another try', async () => {
  const list = answer(503)
  await open({ list })
  screen.getByText(/불러오지 못했습니다/)
  // A failed read must not look like an empty list.
  expect(screen.queryByText('등록된 연동이 없습니다.')).toBeNull()
  list.mockResolvedValue({ status: 200, data: { integrations: [feed] } })
  await press('다시 시도')
  screen.getByText('정산 봇')
})

it('shows the runs of an integration, and the new one after running it', async () => {
  const runs = answer<{ runs: FeedRun[] }>(200, { runs: [run] })
  await open({ runs, run: answer(200, { status: 'unchanged', posted: 0, recalled: 0 }) })
  await press('기록')
  // Bound to this very element, so the later checks also need the region to stay mounted while the
  // runs are loaded again.
  const history = within(screen.getByRole('region', { name: '실행 기록' }))
  expect(history.getByRole('listitem').textContent).toContain('정기게시 2건수신 5건 · 회수 1건 · 1.2s')

  const failed: FeedRun = { ...run, started_at: '2026-03-04T00:00:00Z', status: 'error', error: '서버가 답하지 않습니다' }
  // Set before the press, so that the reading that follows the run finds the new entry.
  runs.mockResolvedValue({ status: 200, data: { runs: [{ ...run, trigger: 'manual', status: 'unchanged' }, failed] } })
  await press('실행')
  expect(lastNotice()).toBe('실행 완료 — 게시 0건')
  const [unchanged, error] = history.getAllByRole('listitem').map((line) => line.textContent)
  expect(unchanged).toContain('수동변경 없음')
  expect(error).toContain('오류서버가 답하지 않습니다')

  // A second press on the same button closes the history.
  await press('기록')
  expect(screen.queryByRole('region', { name: '실행 기록' })).toBeNull()
})

it('says so when the host keeps no history', async () => {
  // An explicit undefined removes the default answer that `open` would give.
  await open({ runs: undefined })
  await press('기록')
  expect(lastNotice()).toBe('실행 기록은 앱 업데이트(다음 버전) 후 볼 수 있습니다.')
  expect(screen.queryByRole('region', { name: '실행 기록' })).toBeNull()
})

it('says that a deletion was refused, also after a test that went well', async () => {
  const remove = answer(500)
  await open({ remove, test: answer(200, { ok: true, sample: 3 }) })
  await press('삭제')
  expect(remove).toHaveBeenCalledWith('f1')
  // The refusal is reported with its bare status, and the entry stays in the list.
  expect(lastNotice()).toBe('HTTP 500')
  screen.getByText('정산 봇')

  await press('테스트')
  // The later success does not push out the earlier failure. The 3 is the answer's `sample`, the
  // 200 its status.
  expect(getToasts().map(({ message }) => message)).toEqual(['HTTP 500', '연결 성공 — 항목 3건 확인 (HTTP 200)'])
})
