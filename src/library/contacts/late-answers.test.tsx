// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { createPluginContext } from '~/foundation/plugins/plugin-context'
import type { FoundUser } from '~/platform/bridge/core'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { ContactsSettings } from './ContactsSettings'
import { ContactsView } from './ContactsView'
import { manifest } from './index'
import { StaffDirectory } from './list/StaffDirectory'
import { useContacts } from './use-contacts'

// Unmounts what a test rendered, as the screen queries search the whole document and would find
// leftovers.
afterEach(cleanup)

test('a staff search counts only while the field holds its text, and emptying the field ends the spinner', async () => {
  // Keeps the resolver of each search under its text, so that the test can answer searches in an
  // order of its choosing.
  const waiting = new Map<string, (people: Partial<FoundUser>[]) => void>()
  standInApi({ searchUsers: (text) => new Promise((answer) => waiting.set(text, answer)) })
  const directory = (query: string) => <StaffDirectory query={query} onQuery={vi.fn()} onAdded={vi.fn()} notify={vi.fn()} />
  const { rerender } = render(directory(''))
  async function ask(text: string) {
    rerender(directory(text))
    await waitFor(() => expect(waiting.has(text)).toBe(true), { timeout: 10_000 })
  }
  const answer = (text: string, name: string) => act(async () => waiting.get(text)?.([{ user_tag: name, display_name: name }]))

  // '김' is asked first but answered last. getByRole throws on more than one match, so the check
  // also shows that the late answer added no second row.
  await ask('김')
  await ask('박')
  await answer('박', '박하린')
  await answer('김', '김하늘')
  expect(screen.getByRole('listitem').textContent).toContain('박하린')

  await ask('이')
  expect(screen.queryByText('검색 중…')).not.toBeNull()
  // The field is emptied while '이' is still unanswered: the spinner must go at once, and the
  // answer that follows must bring no row.
  rerender(directory(''))
  expect(screen.queryByText('검색 중…')).toBeNull()
  await answer('이', '이도윤')
  expect(screen.queryByRole('listitem')).toBeNull()
})

test('the newest load makes the list, however the server would order its answers', async () => {
  const waiting: (() => void)[] = []
  let stored = 'first'
  // The contacts are built when the search is called, not when it is answered. A load begun while
  // `stored` is 'older' therefore still answers 'older' after 'newer' has been set.
  const search = () => {
    const contacts = [{ id: stored }]
    return new Promise<{ contacts: typeof contacts }>((answer) => waiting.push(() => answer({ contacts })))
  }
  standInApi({ mail: { contacts: { search } } })
  const { result } = renderHook(() => useContacts({ notify: vi.fn(), log: console }, vi.fn()))
  // pop takes the latest search first, so earlier ones are answered after it. The length is read
  // anew each round, which also covers searches begun meanwhile.
  const answerNewestFirst = async () => {
    while (waiting.length > 0) await act(async () => waiting.pop()?.())
  }
  await answerNewestFirst()

  stored = 'older'
  await act(async () => window.dispatchEvent(new Event('focus')))
  stored = 'newer'
  await act(async () => emit(api.mail?.onContactsChanged, { type: 'mail.contacts.changed' }))
  // waitFor runs its callback repeatedly, so a search that starts late is answered on a later
  // round.
  await waitFor(
    async () => {
      await answerNewestFirst()
      expect(result.current.contacts).toMatchObject([{ id: 'newer' }])
    },
    { timeout: 10_000 },
  )
})

test('a contact that took long to save does not take the place of the one being written', async () => {
  // Does nothing until create is called, which replaces it with the resolver of that save.
  let finish = () => {}
  const create = () =>
    new Promise<object>((answer) => {
      finish = () => answer({ id: 'new', name: '편도하' })
    })
  standInApi({ mail: { contacts: { search: async () => ({ contacts: [{ id: 'old', name: '한지우' }] }), create } } })
  render(<ContactsView ctx={createPluginContext({ ...manifest, platforms: ['web'], requiresDesktopHost: false })} />)
  fireEvent.click(screen.getByRole('button', { name: '새 연락처' }))
  fireEvent.change(screen.getByLabelText('이름'), { target: { value: '편도하' } })
  await act(async () => void fireEvent.click(screen.getByRole('button', { name: '등록' })))

  // The save of 편도하 is still pending while 한지우 is opened and edited; its end must leave the typed
  // memo alone.
  fireEvent.click(await screen.findByRole('button', { name: /한지우/ }))
  fireEvent.click(screen.getByRole('button', { name: '수정' }))
  fireEvent.change(screen.getByLabelText('메모'), { target: { value: '새 번호' } })
  await act(async () => finish())
  expect(screen.getByLabelText<HTMLTextAreaElement>('메모').value).toBe('새 번호')
})

test('a choice that could not be read is not shown as made', async () => {
  // Stored as false because readAutoCollect takes a missing value as on: an unchecked box proves
  // that the stored value was read.
  const get = vi.fn(async () => ({ 'contacts.autoCollect': false }))
  get.mockRejectedValueOnce(new Error('offline'))
  standInApi({ prefs: { get } })
  render(<ContactsSettings notify={vi.fn()} />)
  await act(async () => void fireEvent.click(screen.getByRole('button', { name: '주소록 설정' })))
  expect(screen.queryByRole('checkbox')).toBeNull()
  await act(async () => void fireEvent.click(screen.getByRole('button', { name: '다시 시도' })))
  expect(screen.getByRole<HTMLInputElement>('checkbox').checked).toBe(false)
})

test('the last of several choices is stored last, and one that could not be stored is taken back', async () => {
  // The writes in the order they were begun. settle() lets one succeed, settle(error) makes it
  // fail.
  const waiting: { isOn: unknown; settle(failure?: Error): void }[] = []
  const set = (entries: Record<string, unknown>) =>
    new Promise<Record<string, unknown>>((answer, refuse) =>
      waiting.push({ isOn: entries['contacts.autoCollect'], settle: (failure) => (failure ? refuse(failure) : answer({})) }),
    )
  standInApi({ prefs: { get: async () => ({}), set } })
  render(<ContactsSettings notify={vi.fn()} />)
  await act(async () => void fireEvent.click(screen.getByRole('button', { name: '주소록 설정' })))
  const box = screen.getByRole<HTMLInputElement>('checkbox')
  const press = () => act(async () => void fireEvent.click(box))

  await press()
  await press()
  // Empty preferences read as on, so the two presses choose off and then on. Only the first write
  // is out; the second waits for it to end.
  expect(waiting.map(({ isOn }) => isOn)).toEqual([false])
  await act(async () => waiting[0]?.settle())
  expect(box.checked).toBe(true)
  // The second write fails, so the box returns to off, the value the first write stored.
  await act(async () => waiting[1]?.settle(new Error('offline')))
  expect(box.checked).toBe(false)
})
