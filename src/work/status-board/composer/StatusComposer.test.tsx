import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { clearToasts, getToasts } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { StatusComposerDrawer } from './StatusComposerDrawer'

/**
 * A Monday, so the last written day in the history is the Friday before.
 */
const date = '2026-03-09'
const me = vi.fn()
const aiDraft = vi.fn()
const saveMe = vi.fn()
/**
 * Holds the day itself, a blank day and a written one. Only the last may serve as previous work,
 * and its padding shows whether the text gets trimmed.
 */
const history = [{ date, today: '오늘 것' }, { date: '2026-03-08' }, { date: '2026-03-06', today: ' 금요일 일 ', upcoming: '금요일 계획' }]

/**
 * Takes the first match, as some labels occur once per section; the first '이어쓰기' belongs to
 * today's work.
 */
const button = (name: string) => screen.getAllByRole<HTMLButtonElement>('button', { name })[0]
/**
 * The async act lets promises started by the click settle before the test goes on.
 */
const press = (name: string) => act(async () => button(name)?.click())
const field = (name: string) => screen.getByRole<HTMLTextAreaElement>('textbox', { name })
/**
 * Replaces the whole value of the field; it doesn't add to it.
 */
const type = (name: string, value: string) => fireEvent.change(field(name), { target: { value } })

/**
 * Waits for the Friday text, which shows that the history has arrived and the previous work is on
 * screen.
 */
async function open(onDone = vi.fn(), day = date) {
  render(<StatusComposerDrawer date={day} editable reloadKey={null} onSaved={vi.fn()} onClose={onDone} />)
  await screen.findByText('금요일 일')
}

beforeEach(async () => {
  clearToasts()
  // By default the day has no entry yet.
  me.mockReset().mockResolvedValue({ update: null })
  saveMe.mockReset()
  standInApi({ getSettings: async () => ({ user_tag: 'me' }), statusBoard: { me, aiDraft, saveMe, history: async () => ({ history }) } })
  // The history is loaded by user tag, so the settings must be in the store before the first
  // render.
  useAppStore.setState({ settings: await api.getSettings() })
})

test('nothing can be written over an entry that could not be read', async () => {
  // The first read fails and the retry succeeds.
  me.mockRejectedValueOnce(new Error('offline')).mockResolvedValue({ update: { today: '이미 쓴 글' } })
  await open()
  const controls = ['공유하기', 'AI 초안', '이어쓰기', '불러오기'].map(button)
  expect(controls.map((control) => control?.disabled)).toEqual([true, true, true, true])
  expect(field('오늘 한 일').readOnly).toBe(true)
  await press('다시 시도')
  expect(field('오늘 한 일')).toMatchObject({ value: '이미 쓴 글', readOnly: false })
  expect(document.activeElement).toBe(field('오늘 한 일'))
  // The form now equals the stored entry, so there is nothing to share.
  expect(button('수정 공유')?.disabled).toBe(true)
})

test('the last written day is appended, and fills only what is empty', async () => {
  await open()
  // Sharing an empty form is refused with the first 'warn'.
  await press('공유하기')
  expect(saveMe).not.toHaveBeenCalled()
  type('오늘 한 일', 'A  \n')
  await press('이어쓰기')
  await press('불러오기')
  // The second fill finds nothing left to fill, which gives the last 'warn'.
  await press('불러오기')
  expect(getToasts().map(({ level }) => level)).toEqual(['warn', 'info', 'warn'])
  await press('공유하기')
  // The trailing blanks of 'A' are dropped before the appended line. Filling left today's work
  // alone, as it had words, and only the plan came from Friday.
  expect(saveMe).toHaveBeenCalledWith({ date, today: 'A\n금요일 일', upcoming: '금요일 계획', blockers: '', source: 'manual' })
})

test('what is typed while the entry is being shared stays, and can be shared too', async () => {
  const onDone = vi.fn()
  // Replaced by the promise's own resolve, so the test decides when the first save is answered.
  let answer = (_answer: object) => {}
  saveMe.mockReturnValueOnce(new Promise((resolve) => (answer = resolve))).mockResolvedValue({})
  await open(onDone)
  type('오늘 한 일', '회의')
  await press('공유하기')
  type('오늘 한 일', '회의, 견적')
  await act(async () => answer({}))
  // The answer covers '회의' only, so the drawer stays open for the words added since.
  expect(onDone).not.toHaveBeenCalled()
  await press('수정 공유')
  expect(saveMe).toHaveBeenLastCalledWith(expect.objectContaining({ today: '회의, 견적' }))
  expect(onDone).toHaveBeenCalledOnce()
})

// A bare cleanup stands for a page that goes away, while the close button gives up what was typed.
test('what was typed outlives the page, beside what a program has written since, and ends when the drawer is closed', async () => {
  me.mockResolvedValueOnce({ update: { today: '회의' } }).mockResolvedValue({ update: { today: '회의', blockers: '장비 고장' } })
  await open()
  type('앞으로 할 일', '버린 계획')
  await press('닫기')
  cleanup()
  await open()
  expect(field('앞으로 할 일').value).toBe('')
  type('앞으로 할 일', '견적')
  cleanup()
  await open()
  expect([field('오늘 한 일').value, field('앞으로 할 일').value]).toEqual(['회의', '견적'])
  await press('수정 공유')
  // The blockers were never typed here: they come from the later read and have to survive the
  // share.
  expect(saveMe).toHaveBeenCalledWith({ date, today: '회의', upcoming: '견적', blockers: '장비 고장', source: 'manual' })
})

test('what midnight has overtaken is given back after the drawer was closed', async () => {
  const drawer = (editable: boolean, day = date) => (
    <StatusComposerDrawer date={day} editable={editable} reloadKey={null} onSaved={vi.fn()} onClose={vi.fn()} />
  )
  const view = render(drawer(true))
  await screen.findByText('금요일 일')
  type('오늘 한 일', '야간 설치')
  // The day is over, so its entry can no longer be edited.
  view.rerender(drawer(false))
  // Closing would normally drop the words, but these can't be shared any more, so they come back
  // in a toast on the next day.
  await press('닫기')
  cleanup()
  render(drawer(true, '2026-03-10'))
  expect(getToasts().map(({ message }) => message)).toEqual([expect.stringContaining('야간 설치')])
})

test('a share leaves alone what a program has written while the form was open', async () => {
  await open()
  type('오늘 한 일', '회의')
  // Changes the stored entry behind the open form, so the share has to take account of it and not
  // only of what it loaded at first.
  me.mockResolvedValue({ update: { today: '', blockers: '장비 고장' } })
  await press('공유하기')
  expect(saveMe).toHaveBeenCalledWith({ date, today: '회의', upcoming: '', blockers: '장비 고장', source: 'manual' })
})

test('blank lines stay, too, where the first words of the day come from another device', async () => {
  await open()
  type('오늘 한 일', '회의\n\n견적')
  me.mockResolvedValue({ update: { today: '사진 정리' } })
  await press('공유하기')
  // The other device's line goes beneath, and the blank line typed here isn't lost in the merge.
  expect(saveMe.mock.calls[0]?.[0].today).toBe('회의\n\n견적\n사진 정리')
})

test('a line that another device has shared meanwhile stays, also when this share is repeated for want of an answer', async () => {
  const store = (today: string) => me.mockResolvedValue({ update: { today } })
  store('회의\n\n시공')
  await open()
  type('오늘 한 일', '회의\n\n시공 검수\n\n견적 ')
  store('회의\n\n시공\n사진 정리')
  // Stores the text and then fails, like a save whose answer got lost on the way. The repeat meets
  // its own earlier result in the store and must not add '사진 정리' a second time.
  saveMe.mockImplementationOnce(async ({ today }) => {
    store(today)
    throw new Error('offline')
  })
  await press('수정 공유')
  // Typed without the other device's line, which the second share must still keep.
  type('오늘 한 일', '회의\n\n시공 검수\n\n견적 두 건')
  await press('수정 공유')
  expect(saveMe.mock.calls.map(([{ today }]) => today)).toEqual([
    '회의\n\n시공 검수\n\n견적\n사진 정리',
    '회의\n\n시공 검수\n\n견적 두 건\n사진 정리',
  ])
})

test('what another device shares appears beneath what was typed here, also after an AI draft has come in between', async () => {
  const drawer = (board: object) => <StatusComposerDrawer date={date} editable reloadKey={board} onSaved={vi.fn()} onClose={vi.fn()} />
  let answer = (_answer: object) => {}
  aiDraft.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  const view = render(drawer({}))
  await screen.findByText('금요일 일')
  await press('AI 초안')
  type('앞으로 할 일', '견적')
  // Each pass passes a new object as reloadKey, which makes the form read again. The untouched
  // field follows the store, while the typed plan stays '견적' and doesn't become '휴식'. The draft is
  // answered in the first pass; resolving it again in the second does nothing.
  for (const today of ['회의', '회의, 시공']) {
    me.mockResolvedValue({ update: { today, upcoming: '휴식' } })
    view.rerender(drawer({}))
    await waitFor(() => expect(field('오늘 한 일').value).toBe(today))
    await act(async () => answer({ draft: { today: '', upcoming: '', ai: true } }))
  }
  expect(field('앞으로 할 일').value).toBe('견적')
  await press('닫기')
})

test('a draft that replaced typed words can be undone, except where it was worked on since', async () => {
  let answer = (_answer: object) => {}
  aiDraft.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  await open()
  await press('AI 초안')
  type('오늘 한 일', '내 글')
  type('앞으로 할 일', '내 계획')
  // Arrives after both fields were typed in, so it replaces words that are worth bringing back.
  answer({ draft: { today: '초안', upcoming: '초안 계획', ai: true } })
  await waitFor(() => expect(field('오늘 한 일').value).toBe('초안'))

  type('앞으로 할 일', '다듬은 계획')
  // Undo restores today's work only, as the plan was edited after the draft came.
  act(() => getToasts()[0]?.action?.onClick())
  await press('공유하기')
  expect(saveMe).toHaveBeenCalledWith({ date, today: '내 글', upcoming: '다듬은 계획', blockers: '', source: 'manual' })
})

// Two AI drafts share one notice with count 2. A second draft that isn't from the AI leaves the
// first notice at count 1, yet undoing from there still leads back to the typed words.
test.each([
  ['in one notice are undone together', true, 2],
  ['are undone together by the notice of the first', false, 1],
])('two drafts %s', async (_, ai, count) => {
  aiDraft.mockResolvedValueOnce({ draft: { today: '초안', upcoming: '', ai: true } })
  aiDraft.mockResolvedValueOnce({ draft: { today: '다른 초안', upcoming: '', ai } })
  await open()
  type('오늘 한 일', '내 글')
  await press('AI 초안')
  await press('AI 초안')
  expect(getToasts()[0]).toMatchObject({ count })
  act(() => getToasts()[0]?.action?.onClick())
  expect(field('오늘 한 일').value).toBe('내 글')
  await press('닫기')
})

test('a draft into empty fields has nothing to undo', async () => {
  aiDraft.mockResolvedValueOnce({ draft: { today: '요약', upcoming: '', ai: false } })
  await open()
  await press('AI 초안')
  expect(getToasts()).toMatchObject([{ title: '자동 요약으로 채웠습니다', action: undefined }])
  await press('공유하기')
  // The source is 'ai-assisted' although the draft says ai: false.
  expect(saveMe).toHaveBeenCalledWith(expect.objectContaining({ today: '요약', source: 'ai-assisted' }))
})

test('what was not shared before the day was over can be copied on the next', async () => {
  aiDraft.mockResolvedValueOnce({ draft: { today: '', upcoming: '초안 계획', ai: true } })
  await open(vi.fn(), '2026-03-08')
  await press('AI 초안')
  type('오늘 한 일', '밤늦게 쓴 글')
  cleanup()
  await open()
  expect(field('오늘 한 일').value).toBe('')
  // The words of the draft and the typed ones come back together in one toast, while the new day's
  // form stays empty.
  expect(getToasts()).toContainEqual(expect.objectContaining({ message: '초안 계획, 밤늦게 쓴 글', copyable: true, duration: 0 }))
})
