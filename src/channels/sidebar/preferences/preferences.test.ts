import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import {
  choose,
  chooseLabel,
  syncSidebarPrefs,
  toggleHideMuted,
  toggleSmartTag,
  updateZoneViewPref,
  useSidebarPreferences,
} from './preferences'

const korean = { pinnedLabel: '고정 채널', channelsLabel: '채널' }
const untouched = useSidebarPreferences.getInitialState()
const get = vi.fn(async () => onServer)
const set = vi.fn(async () => ({}))
let onServer: Record<string, unknown>

beforeEach(() => {
  localStorage.clear()
  useSidebarPreferences.setState(untouched)
  set.mockClear()
  onServer = {}
  standInApi({ prefs: { get, set } })
})

/** Until all that is under way has been answered. */
const settle = () => new Promise((resolve) => setTimeout(resolve))
async function sync() {
  const stop = syncSidebarPrefs(korean)
  await settle()
  return stop
}
const shown = () => useSidebarPreferences.getState()

it('takes what the server knows, and gives it the names it does not know', async () => {
  choose({ pinnedLabel: '중요', channelsLabel: '나머지' })
  toggleSmartTag('현장')
  await settle()
  set.mockClear()
  onServer = { 'sidebar.pinnedLabel': ' 급한 일 ', 'sidebar.hideMuted': true }
  await sync()
  expect(shown()).toMatchObject({ pinnedLabel: '급한 일', channelsLabel: '나머지', smartTags: ['현장'], hideMuted: true })
  expect(set.mock.calls).toEqual([[{ 'sidebar.channelsLabel': '나머지' }]])
  expect(localStorage.getItem('parlora.pinnedLabel')).toBe('급한 일')
})

it('gives nobody the names that somebody else chose on this device', async () => {
  const signIn = (user_tag: string) => Object.assign(useAppStore.getState(), { settings: { user_tag } })
  signIn('jiwoo')
  await sync()
  choose({ pinnedLabel: '인수 검토' })
  toggleSmartTag('인수')
  await sync()
  expect(shown().pinnedLabel).toBe('인수 검토')

  signIn('harin')
  set.mockClear()
  await sync()
  expect(shown()).toEqual(untouched)
  expect(set).not.toHaveBeenCalled()
})

it('reads whatever the server holds', async () => {
  choose({ pinnedLabel: '중요', pinnedIcon: 'star' })
  toggleSmartTag('현장')
  await settle()
  onServer = {
    'sidebar.pinnedLabel': '  ',
    'sidebar.pinnedIcon': null,
    'sidebar.smartTags': ['개발', 3, null],
    'sidebar.sectionPrefs': { P: { sort: 'alpha', show: 'all' }, U: { sort: 'manual' }, s1: 'x' },
    'sidebar.hideMuted': 'yes',
  }
  await sync()
  expect(shown()).toMatchObject({
    pinnedLabel: null,
    pinnedIcon: null,
    smartTags: ['개발'],
    sectionPrefs: { P: { sort: 'alpha' } },
    hideMuted: false,
  })
  expect(localStorage.getItem('parlora.pinnedLabel')).toBeNull()
})

it('follows another device until it is stopped', async () => {
  await sync()
  emit(api.prefs?.onUpdated, { prefs: { 'sidebar.smartTags': ['한강'] } })
  expect(shown().smartTags).toEqual(['한강'])

  const stop = syncSidebarPrefs(korean)
  onServer = { 'sidebar.smartTags': ['너무 늦게'] }
  stop()
  await settle()
  expect(shown().smartTags).toEqual(['한강'])
})

it('puts a choice into what the server holds, which this device may not know', async () => {
  onServer = { 'sidebar.smartTags': ['개발', '현장'], 'sidebar.sectionPrefs': { U: { sort: 'alpha' } } }
  toggleSmartTag('한강')
  updateZoneViewPref('P', { show: 'unread' })
  await settle()
  expect(set).toHaveBeenLastCalledWith({
    'sidebar.smartTags': ['개발', '현장', '한강'],
    'sidebar.sectionPrefs': { U: { sort: 'alpha' }, P: { show: 'unread' } },
  })
  expect(shown().smartTags).toEqual(['개발', '현장', '한강'])
})

it('holds a choice back while the server can’t be read, and reads everything again after a reconnection', async () => {
  await sync()
  get.mockRejectedValueOnce(new Error('offline'))
  toggleSmartTag('한강')
  await settle()
  expect([shown().smartTags, set.mock.calls]).toEqual([['한강'], []])

  onServer = { 'sidebar.smartTags': ['개발'], 'sidebar.hideMuted': true }
  emit(api.onWsReconnected, {})
  await settle()
  expect(shown()).toMatchObject({ smartTags: ['개발', '한강'], hideMuted: true })
  expect(set.mock.calls).toEqual([[{ 'sidebar.smartTags': ['개발', '한강'] }]])
})

it('keeps the last of several quick choices, whatever the server still tells of those before it', async () => {
  let answer = () => {}
  set.mockImplementationOnce(() => new Promise((resolve) => (answer = () => resolve({}))))
  onServer = { 'sidebar.hideMuted': false }
  const syncing = sync()
  toggleHideMuted()
  await syncing
  toggleHideMuted()
  toggleHideMuted()
  emit(api.prefs?.onUpdated, { prefs: { 'sidebar.hideMuted': false } })
  expect(shown().hideMuted).toBe(true)
  await settle()
  expect(set).toHaveBeenCalledTimes(1)
  answer()
  await settle()
  expect(set.mock.calls).toEqual([true, false, true].map((isHidden) => [{ 'sidebar.hideMuted': isHidden }]))
})

it('lets a name equal to the usual one follow the language', async () => {
  chooseLabel({ pinnedLabel: '중요' }, korean)
  chooseLabel({ pinnedLabel: '고정 채널' }, korean)
  expect(shown().pinnedLabel).toBeNull()
  await settle()
  expect(set).toHaveBeenLastCalledWith({ 'sidebar.pinnedLabel': null })
})

it('keeps of a view only what differs from the usual', async () => {
  updateZoneViewPref('P', { sort: 'alpha' })
  updateZoneViewPref('P', { show: 'unread' })
  updateZoneViewPref('U', { sort: 'recent' })
  updateZoneViewPref('U', { sort: undefined })
  updateZoneViewPref('P', { sort: undefined })
  await settle()
  expect(set).toHaveBeenLastCalledWith({ 'sidebar.sectionPrefs': { P: { show: 'unread' } } })
})

it('works without a server that keeps preferences', async () => {
  standInApi()
  await sync()
  toggleSmartTag('현장')
  toggleSmartTag('한강')
  toggleSmartTag('현장')
  expect(shown().smartTags).toEqual(['한강'])
  expect(localStorage.getItem('parlora.smartTags')).toBe('["한강"]')
})
