/*
 * Drives the settings page through its labels and buttons while a stubbed fetch plays the server.
 * One helper renders the page and hands back the list of written bodies, which fills as the test
 * saves. Several tests swap fetch once the page or editor is open, so that only the later requests
 * meet the failure.
 */
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { toast } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { DepartmentRoutingSettings } from './DepartmentRoutingSettings'
import { searchMembers } from './service'

// Spying keeps the real toast working and only records its calls.
vi.mock('~/foundation/toast/toast', { spy: true })
afterEach(() => {
  // Some tests expect exactly one toast, so calls must not carry over from the test before.
  vi.clearAllMocks()
  vi.unstubAllGlobals()
})

const getSettings = async () => ({ server_url: 'https://talk.example', client_token: 'T' })
/**
 * This slug would be refused for a new department, yet its edits are saved: the slug rule is not
 * applied to an existing one. Being inactive, it also shows whether an edit switches a department
 * on by accident.
 */
const legal = { slug: 'Legal_1', name: '법무', active: false }

/** Gives the bodies that were written. */
function serve({ listStatus = 200, writeStatus = 200, department = () => legal as object }) {
  // The caller gets this same array, so it is empty at first and has to be read after the save.
  const written: unknown[] = []
  standInApi({ getSettings })
  vi.stubGlobal('fetch', async (_address: string, { method, body }: RequestInit) => {
    // The department is asked for anew at each read, so a test can change what the server holds in
    // between.
    if (method === 'GET') return Response.json({ departments: [department()], routing_shadow: 1 }, { status: listStatus })
    // Whatever is not a GET counts as a write, and is recorded even when it is answered with a
    // failure.
    written.push(JSON.parse(String(body)))
    return Response.json({}, { status: writeStatus })
  })
  render(<DepartmentRoutingSettings />)
  return written
}

/**
 * Waits for the button, so it can follow a render directly. Typing does not wait: its field must
 * already be there.
 */
const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }))
const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } })

const slugObjection = 'slug 은 소문자/숫자/하이픈만 가능합니다.'

// A slug of 64 characters gets as far as the server's 409, one of 65 does not. In the first row
// slug and name are both wrong, and the slug is reported. A 409 has its own wording, while a 502
// shows the bare status.
test.each([
  ['-a', ' ', 200, slugObjection],
  ['a_b', '총무', 200, slugObjection],
  ['a'.repeat(65), '총무', 200, slugObjection],
  ['a', ' ', 200, '부서 이름을 입력하세요.'],
  ['a'.repeat(64), '총무', 409, '이미 존재하는 slug 입니다.'],
  ['a', '총무', 502, 'HTTP 502'],
])('a new department "%s" named "%s", answered with %i, stays in the editor', async (slug, name, writeStatus, text) => {
  serve({ writeStatus })
  await press('부서 추가')
  type('slug', slug)
  type('부서 이름', name)
  await press('저장')
  await waitFor(() => expect(toast).toHaveBeenCalledExactlyOnceWith(text, 'error', { title: '저장 실패' }))
  expect(screen.getByLabelText('slug')).toHaveProperty('value', slug)
})

test('an edit keeps typed commas until the field is left, and goes out tidied, without the slug and still inactive', async () => {
  const written = serve({})
  await press('법무 수정')
  const keywords = screen.getByLabelText('키워드 (쉼표 구분)')
  type('키워드 (쉼표 구분)', '토너, ,소모품,')
  expect(keywords).toHaveProperty('value', '토너, ,소모품,')
  // Leaving the field drops the blank entry and the trailing comma; until then the text stays as
  // typed, or a comma could not be entered.
  fireEvent.blur(keywords)
  expect(keywords).toHaveProperty('value', '토너, 소모품')
  type('부서 이름', ' 법무팀 ')
  type('최소 신뢰도', '1.5')
  await press('저장')

  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  // The name is trimmed and 1.5 is brought down to 1.
  expect(written).toMatchObject([{ name: '법무팀', keywords: ['토너', '소모품'], min_confidence: 1, active: false }])
  expect(written[0]).not.toHaveProperty('slug')
  expect(screen.queryByText(/관찰/)).toBeNull()
})

test('a save that is forbidden leaves only the notice', async () => {
  serve({ writeStatus: 403 })
  await press('법무 수정')
  await press('저장')
  await screen.findByText('부서 라우팅은 관리자만 설정·관리할 수 있습니다.')
  // The forbidden answer replaces the whole page, the open editor included, with a notice that has
  // no buttons.
  expect(screen.queryByRole('button')).toBeNull()
})

test('a list that could not be loaded does not pass for an empty one', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  serve({ listStatus: 500 })
  await screen.findByText('부서 목록을 불러오지 못했습니다.')
  // A failed load and an empty list must read differently, or an administrator might add
  // departments that already exist.
  expect(screen.queryByText('등록된 부서가 없습니다.')).toBeNull()
})

test('members are searched on the server where the host gives no list', async () => {
  // The host's search returns undefined here, which sends the search on to the server.
  standInApi({ getSettings, searchUsers: vi.fn() })
  const fetch = vi.fn(async (_address: string) => Response.json({ users: [{ user_tag: 'ara' }, {}] }))
  vi.stubGlobal('fetch', fetch)
  // An entry without a tag is dropped, and a missing display name becomes an empty string.
  expect(await searchMembers('a&b')).toEqual([{ user_tag: 'ara', display_name: '' }])
  // The ampersand must be encoded, or it would end the query after "a".
  expect(fetch.mock.lastCall?.[0]).toBe('https://talk.example/api/v1/devices/search?q=a%26b&limit=100')
})

test('what is changed while a department is saved can still be saved', async () => {
  const written = serve({})
  await press('법무 수정')
  type('부서 이름', '법무팀')
  await press('저장')
  // Typed without waiting for the first save. The editor therefore has to stay open with the newer
  // name, which the second save sends.
  type('부서 이름', '법무실')
  await waitFor(() => expect(toast).toHaveBeenCalledWith('부서를 수정했습니다.', 'success'))
  await press('저장')
  await waitFor(() => expect(screen.queryByLabelText('부서 이름')).toBeNull())
  expect(written).toMatchObject([{ name: '법무팀' }, { name: '법무실' }])
})

test('a half-written department ends with its closing, but outlives a reload, and its save leaves what a colleague has changed since', async () => {
  let stored: object = { ...legal, keywords: ['계약'], description: '' }
  const written = serve({ department: () => stored })
  for (const [opener = '', name] of [
    ['부서 추가', ''],
    ['법무 수정', '법무'],
  ]) {
    await press(opener)
    type('부서 이름', '총무')
    type('담당자(리드) 검색', '아라')
    // Escape in the search field only empties the search; the editor is still there for the next
    // Escape to close.
    fireEvent.keyDown(screen.getByLabelText('담당자(리드) 검색'), { key: 'Escape' })
    expect(screen.getByLabelText('담당자(리드) 검색')).toHaveProperty('value', '')
    fireEvent.keyDown(screen.getByRole('dialog'), { key: 'Escape' })
    await waitFor(() => expect(screen.queryByLabelText('부서 이름')).toBeNull())
    await press(opener)
    // The typed name is gone: closing the editor discards the draft, both for a new department and
    // for an existing one.
    expect(screen.getByLabelText('부서 이름')).toHaveProperty('value', name)
    await press('취소')
  }

  await press('법무 수정')
  type('부서 이름', '법무실')
  // Unmounts the page without closing the editor, as a reload would. The draft must survive this.
  cleanup()
  render(<DepartmentRoutingSettings />)
  await press('법무 수정')
  expect(screen.getByLabelText('부서 이름')).toHaveProperty('value', '법무실')
  screen.getByText('저장하지 않은 변경이 있습니다')
  // Changed after the editor was opened, so the written body can hold these values only if the
  // save takes up the server's newer state. Only the name comes from the draft.
  stored = { ...stored, keywords: ['계약', '소송'], description: '계약 검토' }
  await press('저장')
  await waitFor(() => expect(written).toMatchObject([{ name: '법무실', keywords: ['계약', '소송'], description: '계약 검토' }]))
})

test('a department is saved although the newest list can’t be read, and a number that can’t be read holds it back', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  serve({})
  await press('법무 수정')
  // Put in place once the editor is open: from here reads fail with 503 while writes succeed.
  const answer = vi.fn(async (_address: string, { method }: RequestInit) => new Response('', { status: method === 'GET' ? 503 : 200 }))
  vi.stubGlobal('fetch', answer)
  type('최소 신뢰도', '높음')
  await press('저장')
  await waitFor(() =>
    expect(toast).toHaveBeenCalledWith(expect.stringContaining('숫자를 읽을 수 없습니다'), 'error', { title: '저장 실패' }),
  )
  // The unreadable number stops the save before any request, even the one for the newest list.
  expect(answer).not.toHaveBeenCalled()
  type('최소 신뢰도', '0.5')
  await press('저장')
  await waitFor(() => expect(toast).toHaveBeenCalledWith('부서를 수정했습니다.', 'success'))
})

test('a routing log that cannot be read says so, and is read again at another try and at the next opening', async () => {
  serve({})
  // Waits for the list, so that its request does not use up one of the answers queued below.
  await screen.findByRole('button', { name: '법무 수정' })
  // One answer per request, in order: the first opening fails, the retry fails, and the second
  // opening gets an empty log.
  const answers = [503, 503, 200].map((status) => Response.json({ logs: [] }, { status }))
  vi.stubGlobal('fetch', async () => answers.shift())
  await press('최근 처리 내역 보기')
  await press('다시 시도')
  await screen.findByRole('button', { name: '다시 시도' })
  await press('접기')
  await press('최근 처리 내역 보기')
  await screen.findByText('처리된 메시지가 없습니다.')
})

test('a search for members that fails is not shown as one that finds nobody', async () => {
  serve({})
  api.searchUsers = () => Promise.reject(new Error('연결 없음'))
  await press('법무 수정')
  type('담당자(리드) 검색', '아라')
  // The reason of the failure is shown in the editor.
  await screen.findByText(/연결 없음/)
})

test('what never reached the server says so, where the press did nothing', async () => {
  serve({})
  await press('법무 수정')
  // A rejected fetch has no status at all, unlike the failed answers in the other tests.
  const answer = vi.fn().mockRejectedValue(new TypeError('Failed to fetch'))
  vi.stubGlobal('fetch', answer)
  await press('저장')
  // The pattern asks for any text that is not empty, so the wording is left open.
  await waitFor(() => expect(toast).toHaveBeenCalledExactlyOnceWith(expect.stringMatching(/./), 'error', { title: '저장 실패' }))
  expect(screen.getByLabelText('부서 이름')).toHaveProperty('value', '법무')
})

test('a name that was typed but not picked holds the save back', async () => {
  const written = serve({})
  api.searchUsers = async () => [{ user_tag: 'ara', display_name: '한아라', email: null, avatar_url: null }]
  await press('법무 수정')
  type('담당자(리드) 검색', '아라')
  await press('저장')
  await waitFor(() => expect(toast).toHaveBeenCalledWith(expect.stringContaining("'아라'"), 'warn'))
  // The warning quotes what was typed, and nothing goes out until a person is picked.
  expect(written).toEqual([])
  fireEvent.click(await screen.findByRole('button', { name: /@ara/ }))
  await press('저장')
  // The picked person is stored by tag, not by display name.
  await waitFor(() => expect(written).toMatchObject([{ lead_tags: ['ara'] }]))
})
