// @vitest-environment happy-dom
import { act, cleanup, render, renderHook, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import type { FoundUser } from '~/platform/bridge/core'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { StaffDirectory } from './list/StaffDirectory'
import { useContacts } from './use-contacts'

afterEach(cleanup)

test('a staff search counts only while the field holds its text, and emptying the field ends the spinner', async () => {
  const waiting = new Map<string, (people: Partial<FoundUser>[]) => void>()
  standInApi({ searchUsers: (text) => new Promise((answer) => waiting.set(text, answer)) })
  const directory = (query: string) => <StaffDirectory query={query} onQuery={vi.fn()} onAdded={vi.fn()} notify={vi.fn()} />
  const { rerender } = render(directory(''))
  async function ask(text: string) {
    rerender(directory(text))
    await waitFor(() => expect(waiting.has(text)).toBe(true), { timeout: 10_000 })
  }
  const answer = (text: string, name: string) => act(async () => waiting.get(text)?.([{ user_tag: name, display_name: name }]))

  await ask('김')
  await ask('박')
  await answer('박', '박하린')
  await answer('김', '김하늘')
  expect(screen.getByRole('listitem').textContent).toContain('박하린')

  await ask('이')
  expect(screen.queryByText('검색 중…')).not.toBeNull()
  rerender(directory(''))
  expect(screen.queryByText('검색 중…')).toBeNull()
  await answer('이', '이도윤')
  expect(screen.queryByRole('listitem')).toBeNull()
})

test('the newest load makes the list, however the server would order its answers', async () => {
  const waiting: (() => void)[] = []
  let stored = 'first'
  const search = () => {
    const contacts = [{ id: stored }]
    return new Promise<{ contacts: typeof contacts }>((answer) => waiting.push(() => answer({ contacts })))
  }
  standInApi({ mail: { contacts: { search } } })
  const { result } = renderHook(() => useContacts({ notify: vi.fn(), log: console }, vi.fn()))
  const answerNewestFirst = async () => {
    while (waiting.length > 0) await act(async () => waiting.pop()?.())
  }
  await answerNewestFirst()

  stored = 'older'
  await act(async () => window.dispatchEvent(new Event('focus')))
  stored = 'newer'
  await act(async () => emit(api.mail?.onContactsChanged, { type: 'mail.contacts.changed' }))
  await answerNewestFirst()
  expect(result.current.contacts).toMatchObject([{ id: 'newer' }])
})
