/*
 * Checks the company's data from two sides. Two tests ask over HTTP, through one sandbox that runs
 * for the whole file; the other three build a world from `createCompany(thursday)` and call the
 * company functions on it directly.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { createCompany } from '../../people/company'
import { controlSandbox } from '../control'
import { type Sandbox, startSandbox } from '../start'
import { worldOf } from '../testing/world'
import { contactsVisibleTo } from './contacts'
import { leaveLabel, leaveOf, leaveOn } from './leave'
import { currentUnits, membersOf } from './organisation'

/**
 * The explicit offset fixes the moment as 06:30 UTC, whatever the machine's zone.
 */
const thursday = Date.parse('2026-03-12T15:30+09:00')
let sandbox: Sandbox

beforeAll(async () => {
  sandbox = await startSandbox({ port: 0 })
})
afterAll(() => sandbox.stop())

/**
 * Signs in anew for each request. A refusal comes back as a status instead of being thrown, so a
 * 403 can be expected.
 */
const get = async (tag: string, path: string) => (await controlSandbox(sandbox.address).actAs(tag)).ask('GET', path)

// Fields left out of a row go unchecked, but arrays must match in length: `teams: []` means no
// team at all.
test.each([
  ['hyunwoo.kang', { is_admin: true, is_super: true, is_ceo: false, can_view_exec: true, teams: [{ name: '개발' }] }],
  ['taekyung.yoon', { is_admin: true, is_super: false, can_view_exec: false, permissions: expect.arrayContaining(['members.invite']) }],
  ['seongho.bae', { is_admin: false, is_ceo: true, can_view_exec: true }],
  ['seoyul.jang', { is_admin: false, user_kind: 'external', permissions: [], teams: [] }],
])('whoami tells %s where they stand', async (tag, expected) => {
  expect((await get(tag, '/iam/whoami')).body).toMatchObject(expected)
})

test('projects are found, filtered and paged, though not by guests', async () => {
  const { body: found } = await get('jiwoo.han', '/projects?mine=1&search=b2417')
  expect(found.projects).toMatchObject([{ channel_slug: 'project-B2417', pm: '한지우', is_assigned: true }])
  expect((await get('naeun.kwon', '/projects?mine=1')).body).toMatchObject({ projects: [], my_count: 0 })

  // The page size is one less than the year's count: with 5 projects, the first page holds 4 and
  // skipping 4 leaves 1. A year with a single project would make the limit 0.
  const { value: year, count } = found.facets.years[1]
  const page = async (skip: number) =>
    (await get('jiwoo.han', `/projects?year=${year}&sort=-order_amount&limit=${count - 1}&skip=${skip}`)).body
  const [first, second] = [await page(0), await page(count - 1)]
  expect([first.total, first.has_more, second.projects.length, second.has_more]).toEqual([count, true, 1, false])
  // Joining the pages also tests the order across their boundary.
  const amounts = [...first.projects, ...second.projects].map(({ order_amount }) => order_amount)
  expect(amounts).toEqual(amounts.toSorted((a, b) => b - a))

  expect((await get('seoyul.jang', '/projects')).status).toBe(403)
})

test('a team keeps its lead and loses those who have left', async () => {
  const { world } = await worldOf(createCompany(thursday), thursday)
  const design = currentUnits(world).filter(({ lead }) => lead === 'seoyeon.kim')
  expect(design.flatMap((unit) => membersOf(world, unit)).map(({ name }) => name)).toEqual(['김서연', '송지안', '황보라'])
})

test('people see their own contacts and the shared ones, guests not even those', async () => {
  const { world } = await worldOf(createCompany(thursday), thursday)
  const ownersSeenBy = async (tag: string) => {
    const person = world.people.get(tag)
    // An unknown tag yields undefined, which cannot pass for an empty set.
    return person && new Set((await contactsVisibleTo(world, person)).map(({ owner }) => owner))
  }
  expect(await ownersSeenBy('harin.park')).toEqual(new Set([null, 'harin.park']))
  expect(await ownersSeenBy('seoyul.jang')).toEqual(new Set())
})

test('only approved leave makes somebody absent, and nobody has two on one day', async () => {
  const { world } = await worldOf(createCompany(thursday), thursday)
  const all = [...(await leaveOf(world)).values()]
  // Leave of every status counts here. `leaveOn` keeps one entry per tag, so a second leave on a
  // day would be lost there.
  const days = all.flatMap(({ tag, workingDays }) => workingDays.map((day) => `${tag} ${day}`))
  expect(new Set(days).size).toBe(days.length)

  const today = await leaveOn(world, '2026-03-12')
  expect([...today.values()].map(leaveLabel)).toEqual(['오후반차', '오후반차'])
  // The map holds the stored records themselves, so the new status reaches the next `leaveOn`.
  for (const leave of today.values()) leave.status = 'pending'
  expect((await leaveOn(world, '2026-03-12')).size).toBe(0)
})
