/*
 * Checks which colleagues are listed, and in what order, against one small set of entries. Results
 * are compared as user tags joined by spaces, so a single string covers both membership and order.
 */
import { expect, test } from 'vitest'
import type { StatusBoardEntry } from '~/platform/bridge/tool-records/status-board'
import { type BoardFilters, colleaguesAtWork, listColleagues, noFilters, ownEntry } from './member-list'

/**
 * Built on ownEntry's fallback: an entry is 'missing' and has neither name nor department unless
 * `more` says so.
 */
const entry = (tag: string, more: Partial<StatusBoardEntry>) => ({ ...ownEntry([], tag), ...more })
/**
 * 'gone' stands first, so that even the default order has to move it to the end.
 */
const entries = [
  entry('gone', { display_name: '가온', department: '개발', department_slug: 'dev', employment: 'departed' }),
  entry('Loose', { status: 'auto' }),
  entry('me', { status: 'posted' }),
  entry('ha', { display_name: '하린', department: '현장', status: 'posted' }),
  entry('do', { display_name: '도윤', department: '개발', department_slug: 'dev' }),
]
const tagsOf = (listed: StatusBoardEntry[]) => listed.map(({ user_tag }) => user_tag).join(' ')

test.each<[Partial<BoardFilters>, string]>([
  [{}, 'Loose ha do gone'],
  [{ sort: 'name' }, 'do ha Loose gone'],
  [{ sort: 'dept' }, 'do ha Loose gone'],
  [{ department: 'dev' }, 'do gone'],
  [{ missingOnly: true }, 'do'],
  [{ query: ' LOO ' }, 'Loose'],
  [{ query: '하' }, 'ha'],
])('colleagues by %j', (filters, listed) => {
  expect(tagsOf(listColleagues(entries, 'me', { ...noFilters, ...filters }))).toBe(listed)
})

test('on a day off only those with something to show are listed', () => {
  expect(tagsOf(colleaguesAtWork(entries, 'me'))).toBe('Loose ha')
})
