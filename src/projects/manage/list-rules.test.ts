import { expect, it } from 'vitest'
import { sampleChannel } from '~/foundation/store/testing/sample-channel'
import { mustRead } from '~/platform/bridge/json-fields'
import { readProjectList } from '~/platform/bridge/tool-records/projects'
import { type ListChoice, listQueryOf, noFilters, peopleOf, projectCountsOf, unreadProjects, withMembership, withPage } from './list-rules'

const choice: ListChoice = { ...noFilters, scope: 'mine', sort: '-project_code', unreadOnly: false }
const list = mustRead(readProjectList, {
  projects: [
    ...['a', 'b', 'c'].map((code) => ({ project_code: code, channel_slug: `project-${code}`, is_mine: code === 'a' })),
    { name: 'no code' },
  ],
})

it.each<[Partial<ListChoice>, object]>([
  [{ search: '  ' }, { mine: true }],
  [{ unreadOnly: true }, {}],
  [
    { scope: 'all', search: ' 강릉 ', year: 2025, progress: '진행' },
    { search: '강릉', year: 2025, progress_status: '진행' },
  ],
])('asks, with %j set, for %j', (set, query) => {
  expect(listQueryOf({ ...choice, ...set })).toStrictEqual({ ...query, sort: '-project_code', limit: 500 })
})

it('counts a star once, however often it is confirmed, and never below none', () => {
  const starred = withMembership(withMembership(list, 'b', { is_mine: true }), 'b', { is_mine: true, is_assigned: true })
  expect([starred.my_count, starred.projects[1]?.is_assigned]).toEqual([1, true])
  expect(withMembership(list, 'a', { is_mine: false }).my_count).toBe(0)
})

it('takes a project once that has moved onto the next page, and ends where a page brings nothing new', () => {
  const more = { ...list, has_more: true }
  const page = { ...more, projects: list.projects.slice(1) }
  const joined = withPage({ ...more, projects: list.projects.slice(0, 2) }, page)
  expect([joined.projects, joined.has_more]).toEqual([list.projects, true])
  expect(withPage(joined, page).has_more).toBe(false)
})

it('takes muted channels as read, and keeps the open project among the unread', () => {
  const channels = [
    sampleChannel('project-a', { kind: 'project' }),
    sampleChannel('project-b', { kind: 'project', subscription: { subscribed: true, muted: true } }),
    sampleChannel('notice'),
  ]
  const counts = projectCountsOf(channels, { 'project-a': 2, 'project-b': 5, notice: 1 }, { 'project-b': 1 })
  expect([counts.unreadSlugs, counts.mentionsOf('project-b')]).toEqual([['project-a'], 0])
  expect(unreadProjects(list.projects, counts, 'c').map(({ project_code }) => project_code)).toEqual(['a', 'c'])
})

it.each([
  ['최민준', '한지우', '최민준 · PM 한지우'],
  ['한지우', '한지우', '한지우'],
  ['', '한지우', 'PM 한지우'],
  ['최민준', '', '최민준'],
])('names manager %j and PM %j as %j', (manager, pm, text) => {
  expect(peopleOf({ manager, pm })).toBe(text)
})
