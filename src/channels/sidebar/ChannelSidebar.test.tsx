import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { I18nProvider } from '~/foundation/i18n/provider'
import { localeStorageKey } from '~/foundation/i18n/translate'
import { useAppStore } from '~/foundation/store/app-store'
import { loadChannels } from '~/foundation/store/load-channels'
import { getToasts } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { ChannelSidebar } from './ChannelSidebar'
import { channel } from './testing/channels'

/**
 * Hoisted, because vi.mock is moved above the imports and its factory must still reach this
 * object. A test flips the flag to make the hook throw.
 */
const badges = vi.hoisted(() => ({ areBroken: false }))
vi.mock(import('./project-menus/use-project-menu-badges'), async (importOriginal) => {
  const original = await importOriginal()
  return {
    useProjectMenuBadges() {
      // The original hook runs before the throw, so its own hooks are called in the same order
      // whether or not it fails.
      const answer = original.useProjectMenuBadges()
      if (badges.areBroken) throw new Error('malformed project')
      return answer
    },
  }
})

const reorderChannels = vi.fn(async () => undefined)
const createSection = vi.fn(async () => undefined)
/**
 * The first channel stands in section s1 and has a tag, the second has neither. The expected
 * orders below build on this.
 */
const channels = [channel('busan', { section_id: 's1' }, { tags: ['전시'] }), channel('lunch')]

beforeEach(() => {
  // Clearing has to come before the locale is set, or it would take the locale away and the Korean
  // names would no longer be certain.
  localStorage.clear()
  localStorage.setItem(localeStorageKey, 'ko')
  reorderChannels.mockClear()
  standInApi({
    sections: { list: async () => [{ section_id: 's1', name: '현장' }], create: createSection, update: async () => undefined },
    prefs: { get: async () => ({}), set: async () => ({}) },
    projects: { list: async () => ({ projects: [] }) },
    proposals: { list: async () => ({ proposals: [] }) },
    getSettings: async () => ({}),
    reorderChannels,
    fetchChannels: async () => channels,
  })
  // The store outlives a test, so it goes back to its initial state before the channels are put
  // in.
  useAppStore.setState(useAppStore.getInitialState())
  useAppStore.getState().setChannels(channels)
})

async function openAs(user_kind: 'internal' | 'external') {
  // Written straight into the current state without telling subscribers, which is enough because
  // nothing is rendered until the next line.
  Object.assign(useAppStore.getState(), { settings: { user_tag: user_kind, user_kind } })
  await show()
  // This channel is in no section, so its row appears after the sections have arrived and the list
  // has let a frame pass. Once it is there, the zones are complete.
  await screen.findByRole('button', { name: 'lunch' })
}
const show = () =>
  act(async () => {
    render(
      <I18nProvider>
        <ChannelSidebar onOpenBrowser={vi.fn()} onOpenCreate={vi.fn()} onOpenSettings={vi.fn()} />
      </I18nProvider>,
    )
  })
/**
 * Returns those of the given names that have a button, in the given order. A name with two buttons
 * makes queryByRole throw, so it suits names that occur once at most.
 */
const offered = (...names: string[]) => names.filter((name) => screen.queryByRole('button', { name }))

it('leaves out for a guest what belongs to the company, though not the arrangement of their own channels', async () => {
  const companyOnly = ['메일', '채널 추가', '오늘의 업무', '고정 채널 메뉴', '채널 더보기']
  await openAs('internal')
  expect(offered(...companyOnly)).toEqual(companyOnly)
  // Takes the first sidebar out of the document, so that its buttons aren't found in the check for
  // the guest.
  cleanup()

  await openAs('external')
  expect(offered(...companyOnly)).toEqual([])
  fireEvent.contextMenu(screen.getByRole('button', { name: 'lunch' }))
  // Choosing the section in the menu moves lunch behind busan, and the group without a section is
  // sent along empty.
  fireEvent.click(await screen.findByRole('menuitem', { name: '현장' }))
  await vi.waitFor(() =>
    expect(reorderChannels).toHaveBeenCalledWith({
      pinned_slugs: [],
      sections: [
        { section_id: 's1', slugs: ['busan', 'lunch'] },
        { section_id: null, slugs: [] },
      ],
    }),
  )
})

it('outlives the piece of a tool that fails, and tries it again with the next channel list', async () => {
  // React reports the caught error on the console, which would clutter the output of a test that
  // expects it.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  badges.areBroken = true
  await openAs('internal')
  expect(offered('메일', '오늘의 업무')).toEqual(['메일'])
  badges.areBroken = false
  // A new channel list is what makes the failed piece try again; resetting the flag alone renders
  // nothing.
  await act(async () => useAppStore.getState().setChannels([channel('lunch')]))
  expect(offered('오늘의 업무')).toEqual(['오늘의 업무'])
})

it('makes a section, though not a second one of the same name', async () => {
  // As newer browsers answer.
  vi.spyOn(Element.prototype, 'scrollIntoView').mockImplementation(async () => undefined)
  await openAs('internal')
  fireEvent.click(screen.getByRole('button', { name: '채널 더보기' }))
  fireEvent.click(screen.getByRole('menuitem', { name: '섹션 추가' }))
  const name = await screen.findByRole('textbox', { name: '섹션 이름' })
  // The spaces show that names are compared trimmed: this one matches the existing section and
  // must not reach the API.
  fireEvent.change(name, { target: { value: ' 현장 ' } })
  fireEvent.keyDown(name, { key: 'Enter' })
  expect(screen.getByText('이미 같은 이름의 섹션이 있어요')).toBeDefined()
  expect(createSection).not.toHaveBeenCalled()

  fireEvent.change(name, { target: { value: ' 고객 ' } })
  // Fails a single time. The form has to stay open with its text, so that the button below can
  // send the same name again.
  createSection.mockRejectedValueOnce(new Error('섹션이 너무 많습니다.'))
  await act(async () => fireEvent.keyDown(name, { key: 'Enter' }))
  expect(getToasts().at(-1)?.message).toBe('섹션이 너무 많습니다.')
  await act(async () => fireEvent.click(screen.getByRole('button', { name: '만들기' })))
  // The name arrives without the spaces that were typed around it.
  expect(createSection).toHaveBeenLastCalledWith({ name: '고객' })
  expect(screen.queryByRole('textbox', { name: '섹션 이름' })).toBeNull()
})

it('finds what is folded away, and moving it leaves the channels that the search hides in their places', async () => {
  await openAs('internal')
  // Folds the section. The search that follows has to show busan in spite of that.
  fireEvent.click(screen.getByRole('button', { name: '현장' }))
  expect(offered('busan')).toEqual([])
  await act(async () => fireEvent.change(screen.getByRole('textbox', { name: '채널 검색' }), { target: { value: 'busan' } }))
  expect(offered('busan', 'lunch')).toEqual(['busan'])

  fireEvent.contextMenu(screen.getByRole('button', { name: 'busan' }))
  fireEvent.click(await screen.findByRole('menuitem', { name: '채널' }))
  // The search hides lunch, yet it keeps its place and busan goes behind it. A layout made from
  // the visible channels would have lost lunch.
  await vi.waitFor(() =>
    expect(reorderChannels).toHaveBeenCalledWith({
      pinned_slugs: [],
      sections: [
        { section_id: 's1', slugs: [] },
        { section_id: null, slugs: ['lunch', 'busan'] },
      ],
    }),
  )
})

it('calls nothing empty before the channels were read', async () => {
  useAppStore.getState().setChannels([])
  // Rendered without openAs, which would wait for a channel that this test has taken away.
  await show()
  const empty = ['구독 중인 채널이 없습니다.', '채널을 드래그해 추가', '드래그하여 채널 고정']
  const said = () => empty.filter((text) => screen.queryByText(text))
  await screen.findByRole('status')
  expect(said()).toEqual([])
  standInApi({ fetchChannels: async () => [] })
  await act(async () => void (await loadChannels()))
  // After the read, the same three texts must all be there, which also proves that the earlier
  // check looked for the right words.
  expect(said()).toEqual(empty)
})

it('offers to look further when a search finds nothing', async () => {
  await openAs('internal')
  await act(async () => fireEvent.change(screen.getByRole('textbox', { name: '채널 검색' }), { target: { value: ' 용접 ' } }))
  expect(screen.queryByText('채널을 드래그해 추가'), 'The section is not empty').toBeNull()
  fireEvent.click(screen.getByRole('button', { name: '“용접” 둘러보기에서 검색' }))
  expect(useAppStore.getState()).toMatchObject({ view: 'browse', browseInitialQuery: '용접' })
})

it('gathers the channels of a tag that was pinned among the groups', async () => {
  await openAs('internal')
  fireEvent.click(screen.getByRole('tab', { name: '태그별 보기' }))
  expect(screen.getByRole('heading', { name: /태그 없음/ })).toBeDefined()
  fireEvent.click(screen.getByRole('button', { name: '섹션별 보기에 스마트 섹션으로 고정' }))
  fireEvent.click(screen.getByRole('tab', { name: '섹션별 보기' }))
  // The 1 after the tag is the count within the heading's text. Smart sections stand behind the
  // user's sections and before the remaining channels.
  expect(screen.getAllByRole('heading', { level: 2 }).map(({ textContent }) => textContent)).toEqual(['고정 채널', '현장', '전시1', '채널'])
  // One row is in its section and the other under the tag, since a smart section shows channels
  // without moving them.
  expect(screen.getAllByRole('button', { name: 'busan' })).toHaveLength(2)
})
