import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import type { MailArchiveRow } from '~/platform/bridge/tool-records/mail-archive'
import { MailArchiveView } from './MailArchiveView'

type Page = { entries: Partial<MailArchiveRow>[] }

test('a page that comes after the search has changed joins no list', async () => {
  const asked: { filter: object; answer(page: Page): void }[] = []
  // Call 0 is the first page, call 1 the one behind '더 보기', and call 2 the search.
  const list = (filter: object) => new Promise<Page>((answer) => asked.push({ filter, answer }))
  const answer = (place: number, ...entries: Page['entries']) => act(async () => asked[place]?.answer({ entries }))
  standInApi({ mail: { vault: { list, stats: async () => ({ count: 1200, bytes: 0, deleted: 0 }) } } })
  render(<MailArchiveView notify={vi.fn()} onClose={vi.fn()} />)

  // Fifty entries are a full page, so the list doesn't count as finished and offers '더 보기'. The
  // last of them has place 49, which is why the next request carries 'cursor 49'.
  await answer(0, ...Array.from({ length: 50 }, (_, place) => ({ id: `${place}`, date: `cursor ${place}` })))
  expect(screen.getByText(/보관된 메일/).parentElement?.textContent).toBe('보관된 메일 1,200통0B')
  fireEvent.click(await screen.findByRole('button', { name: '더 보기' }))
  fireEvent.change(screen.getByPlaceholderText('제목·발신자로 검색'), { target: { value: ' 견적' } })
  await vi.waitFor(() => expect(asked).toHaveLength(3), { timeout: 4000 })
  // The newer request is answered first, with no entries; the older one then brings a row that
  // must not turn up under the search.
  await answer(2)
  await answer(1, { id: 'late', subject: '늦은 쪽' })

  // The search starts from the top, without `before`, and its text is trimmed for the request,
  // while the empty state quotes it as typed, with the leading space.
  expect(asked.slice(1).map(({ filter }) => filter)).toEqual([
    { state: 'all', limit: 50, before: 'cursor 49' },
    { q: '견적', state: 'all', limit: 50 },
  ])
  expect(screen.getByText("' 견적'와 일치하는 메일이 없습니다")).toBeTruthy()
})
