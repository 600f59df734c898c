/*
 * Checks the picker from its sources up to the dialog: where the lists come from, which tab and
 * year they open on, what is remembered, and what a mail carries in the end. Requests fail unless
 * a test replaces them, so each test names just the answers it needs. The dialog tests render it,
 * let its load settle and then act through visible texts and roles.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { announceUserChange } from '~/foundation/store/user-change'
import { getToasts } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { validateChannelTargets } from './channel-registration'
import { loadTargets, yearFromProjectSlug } from './load-targets'
import { TargetPickerDialog } from './TargetPickerDialog'
import { knownTargets, readRecentTargets, readTargetCache, rememberRecentTarget, rememberTargets } from './target-memory'
import { withLists } from './target-view'
import { type ChannelTarget, noTargets } from './targets'

const target = (kind: ChannelTarget['kind'], slug: string, year?: number): ChannelTarget => ({ slug, name: `${slug} 이름`, kind, year })

/**
 * Async, so it rejects like a failed request instead of throwing at the call.
 */
const offline = async () => {
  throw new Error('offline')
}
const unreachable = {
  projects: { pickTargets: offline, years: offline, list: offline },
  proposals: { list: offline },
  fetchChannels: offline,
}

beforeEach(() => {
  // Runs the listener that forgets the lists last loaded. They are module state and would
  // otherwise pass from one test to the next.
  announceUserChange()
  standInApi(unreachable)
})

/**
 * One of each case: no kind, which counts as a channel; a project; a proposal whose empty name
 * gives way to its slug; and an archived project, which must not be listed.
 */
const channels = [
  { slug: 'notice', name: '공지', description: '전체' },
  { slug: 'project-250312', name: '강릉', kind: 'project' },
  { slug: 'proposal-1', name: '', kind: 'proposal' },
  { slug: 'old', name: '보관', kind: 'project', archived: true },
]

// The expected slugs stand in the order projects, proposals, channels. In the first case the entry
// without a slug is dropped and 'a' is sorted before 'b'.
test.each([
  [
    'the ready lists, by name',
    { projects: { pickTargets: async () => ({ channels: [{ slug: 'b' }, { slug: 'a' }, {}] }) } },
    [[], [], ['a', 'b']],
  ],
  ['the channels alone', { fetchChannels: async () => channels }, [['project-250312'], ['proposal-1'], ['notice']]],
  [
    'projects of the years that answer, and proposals',
    {
      projects: {
        // Empty ready lists don't end the search for targets, so the other sources are asked.
        pickTargets: async () => noTargets,
        years: async () => ({ years: [2026, 2025] }),
        // 2025 fails and costs only its own projects. As 2026 gives 'p', the project among the
        // channels isn't added. The record without a `channel_slug` is left out.
        list: async ({ year }: { year: number }) =>
          year === 2026 ? { projects: [{ channel_slug: 'p', project_code: 'B2417' }, { name: 'no channel' }] } : offline(),
      },
      proposals: { list: async () => ({ proposals: [{ channel_slug: 's', name: '제주' }] }) },
      fetchChannels: async () => channels,
    },
    [['p'], ['s'], ['notice']],
  ],
  ['nothing', {}, [[], [], []]],
])('targets come from %s', async (_, answering, slugs) => {
  // The spread is shallow: a case that gives `projects` replaces that whole group of requests.
  standInApi({ ...unreachable, ...answering })
  const { projects, proposals, channels } = (await loadTargets()) ?? noTargets
  expect([projects, proposals, channels].map((list) => list.map(({ slug }) => slug))).toEqual(slugs)
})

test.each([
  ['project-250312-busan', 2025],
  ['project-25', undefined],
  ['notice', undefined],
])('%s is of %s', (slug, year) => {
  expect(yearFromProjectSlug(slug)).toBe(year)
})

test('the first lists choose tab and year, later ones leave them', () => {
  const blank = { lists: undefined, tab: 'project', year: undefined } as const
  const projects = [target('project', 'a', 2024), target('project', 'b', 2026), target('project', 'c')]
  expect(withLists(blank, { ...noTargets, projects }, 2025)).toMatchObject({ tab: 'project', year: 2026 })
  expect(withLists(blank, { ...noTargets, projects }, 2024)).toMatchObject({ year: 2024 })
  const opened = withLists(blank, { ...noTargets, proposals: [target('proposal', 's')] }, 2026)
  // The view already has lists, so the tab stays on proposals although projects have come in.
  expect(withLists(opened, { ...noTargets, projects }, 2026)).toMatchObject({ tab: 'proposal', year: undefined })
  expect(withLists(blank, noTargets, 2026).tab).toBe('channel')
})

/**
 * The async `act` waits for the load that starts on mount, so tests can look at the rows right
 * after it.
 */
const open = (onConfirm = vi.fn(), onCancel = vi.fn()) =>
  act(async () => {
    render(
      <TargetPickerDialog subject="mail:1" defaultBody="견적서" excludeSlugs={['left-out']} onConfirm={onConfirm} onCancel={onCancel} />,
    )
  })
const search = (value: string) => fireEvent.change(screen.getByRole('textbox', { name: /검색/ }), { target: { value } })

test('without a connection the known lists stay, in the dialog and for the next start', async () => {
  const known = { ...noTargets, channels: [target('channel', 'notice')] }
  rememberTargets(known)
  // Here the load yields undefined, so the dialog neither replaces the rows nor writes over the
  // cache.
  await open()
  expect(screen.getByText('notice 이름')).toBeTruthy()
  expect(readTargetCache()).toEqual({ ...noTargets, channels: [{ slug: 'notice', name: 'notice 이름', kind: 'channel' }] })
})

test('without a connection and without known lists there is nothing to choose, and nothing to remember', async () => {
  await open()
  expect(screen.getByText('채널이 없습니다')).toBeTruthy()
  expect(knownTargets()).toBeUndefined()
})

test('lists that come after the dialog was closed are not remembered', async () => {
  // Holds the request open: `answer` becomes the promise's resolve function once the dialog asks.
  let answer = (_: { channels: ReturnType<typeof target>[] }) => {}
  standInApi({ ...unreachable, projects: { pickTargets: () => new Promise((resolve) => (answer = resolve)) } })
  await open()
  // Unmounts before the answer comes, so the lists that arrive next must not reach
  // `rememberTargets`.
  cleanup()
  await act(async () => answer({ channels: [target('channel', 'notice')] }))
  expect(knownTargets()).toBeUndefined()
})

test('a target stays chosen while others are looked for, and is registered with the memo', async () => {
  const lists = {
    ...noTargets,
    projects: [target('project', 'p1', 2026), target('project', 'undated')],
    channels: [target('channel', 'notice'), target('channel', 'left-out')],
  }
  standInApi({ ...unreachable, projects: { pickTargets: async () => lists } })
  // Fails once and then succeeds, so the second click shows that target and memo survived the
  // first.
  const onConfirm = vi.fn().mockRejectedValueOnce(new Error('권한이 없습니다')).mockResolvedValue(undefined)
  rememberRecentTarget(target('channel', 'left-out'))
  await open(onConfirm)
  // The first is hidden because the year 2026 is chosen and it has none; the second is excluded,
  // both in the lists and among the recent ones.
  expect([screen.queryByText('undated 이름'), screen.queryByText('left-out 이름')]).toEqual([null, null])
  // Blanks around the query and its capitals must not matter.
  search(' UNDATED ')
  fireEvent.click(screen.getByText('undated 이름'))
  // Finds nothing, so the chosen row is gone from the list when the button is clicked.
  search('없는 것')
  expect(screen.getByText("'없는 것' 검색 결과가 없습니다")).toBeTruthy()

  const confirm = () => act(async () => void fireEvent.click(screen.getByRole('button', { name: '등록' })))
  await confirm()
  expect(screen.getByRole('alert').textContent).toBe('권한이 없습니다')
  // Still only 'left-out': a failed registration isn't remembered.
  expect(readRecentTargets()).toHaveLength(1)
  await confirm()
  expect(onConfirm.mock.calls).toEqual([
    ['undated', '견적서'],
    ['undated', '견적서'],
  ])
  expect(readRecentTargets().map(({ slug }) => slug)).toEqual(['undated', 'left-out'])
})

test('what was chosen lately is offered under its name of today, and no more once it is archived', async () => {
  // The project makes the dialog open on the project tab, so the notice can appear only among the
  // recent targets. `queryByText` would throw if it found two.
  standInApi({
    ...unreachable,
    projects: { pickTargets: async () => ({ projects: [target('project', 'p1')], channels: [target('channel', 'notice')] }) },
  })
  rememberRecentTarget(target('channel', 'archived'))
  // Saved under its old name; the dialog looks the slug up in the loaded lists and takes the name
  // from there.
  rememberRecentTarget({ ...target('channel', 'notice'), name: '옛 이름' })
  await open()
  expect(['notice 이름', '옛 이름', 'archived 이름'].map((name) => screen.queryByText(name) !== null)).toEqual([true, false, false])
})

test('a failure is told, too, after the dialog was closed', async () => {
  rememberTargets({ ...noTargets, channels: [target('channel', 'notice')] })
  let fail = (_: Error) => {}
  await open(vi.fn(() => new Promise((_, reject) => (fail = reject))))
  fireEvent.click(screen.getByText('notice 이름'))
  fireEvent.click(screen.getByRole('button', { name: '등록' }))
  // With the dialog unmounted before the request fails, the message has to come as a toast.
  cleanup()
  await act(async () => fail(new Error('권한이 없습니다')))
  expect(getToasts().map(({ message }) => message)).toEqual(['권한이 없습니다'])
})

test.each([
  ['closes its dialog', false, 1],
  ['that was left alone closes no other dialog', true, 0],
])('what is done %s', async (_, isLeft, closings) => {
  rememberTargets({ ...noTargets, channels: [target('channel', 'notice')] })
  let end = () => {}
  const close = vi.fn()
  await open(
    vi.fn(() => new Promise<void>((resolve) => (end = resolve))),
    close,
  )
  fireEvent.click(screen.getByText('notice 이름'))
  fireEvent.click(screen.getByRole('button', { name: '등록' }))
  // Leaving first means that the dialog no longer counts as open when the request ends, so it must
  // not call `onCancel`, which could close another one.
  if (isLeft) cleanup()
  await act(async () => end())
  expect(close).toHaveBeenCalledTimes(closings)
})

/**
 * Valid as it stands, since 'hr' needs no text. Each case below changes just what should make it
 * fail.
 */
const registration = { targets: [], noChannel: true, reasonCode: 'hr', reasonText: '' }
// Trimmed, the short reason has 3 characters where 4 are needed; the long one has 301 where 300
// are allowed. The blank slug trims to nothing, so no target is left.
test.each([
  ['no reason', { reasonCode: '' }, 'reason'],
  ['too short another reason', { reasonCode: 'other', reasonText: ' 세글자  ' }, 'reasonText'],
  ['too long a reason', { reasonText: '가'.repeat(301) }, 'reasonText'],
  ['neither channel nor reason', { noChannel: false, targets: [{ ...target('channel', ' '), name: '' }] }, 'targets'],
])('a mail with %s is not sent', (_, input, field) => {
  expect(validateChannelTargets({ ...registration, ...input })).toMatchObject({ ok: false, field })
})

test('a mail carries each of its channels once, or its reason', () => {
  // The first two trim to the same slug. The first one wins, so the kind is 'channel', and its
  // name keeps the blank it was built with.
  const targets = [target('channel', ' notice'), target('project', 'notice '), target('project', 'p1', 2026)]
  expect(validateChannelTargets({ ...registration, noChannel: false, targets })).toEqual({
    ok: true,
    payload: {
      channel_targets: [
        { slug: 'notice', name: ' notice 이름', kind: 'channel' },
        { slug: 'p1', name: 'p1 이름', kind: 'project' },
      ],
    },
  })
  // `noChannel` is true here, so the targets are ignored, and the blank text becomes null.
  expect(validateChannelTargets({ ...registration, targets, reasonText: ' ' })).toEqual({
    ok: true,
    payload: { no_channel: { reason_code: 'hr', reason_text: null } },
  })
})
