import { toggled } from '~/foundation/kit/choices/toggled'
import { readLocal, readLocalJson, removeLocal, writeLocal } from '~/foundation/storage/local-storage'
import { useAppStore } from '~/foundation/store/app-store'
import { createSelectorStore } from '~/foundation/store/selector-store'
import { createUserTurns } from '~/foundation/store/user-change'
import type { CoreBridge } from '~/platform/bridge/core'
import { fieldsOf } from '~/platform/bridge/json-fields'
import { type SectionViewPref, type SectionViewPrefs, withViewPref } from './view-preference'

/** What the user chose for the sidebar, the same on all their devices. */
export interface SidebarPreferences {
  /** Names and icons of the two fixed zones; null for the usual ones. */
  pinnedLabel: string | null
  pinnedIcon: string | null
  channelsLabel: string | null
  channelsIcon: string | null
  sectionPrefs: SectionViewPrefs
  /** Tags that have a section of their own, in the order they were chosen. */
  smartTags: readonly string[]
  hideMuted: boolean
}

type Name = keyof SidebarPreferences

const chosenText = (value: unknown) => (typeof value === 'string' ? value.trim() || null : null)

function viewPref(value: unknown): SectionViewPref {
  const { sort, show } = fieldsOf(value)
  return { sort: sort === 'alpha' || sort === 'recent' ? sort : undefined, show: show === 'unread' ? show : undefined }
}

/** For values from this device's storage and from the server; what is not as it should be counts as the usual. */
const readers: { [Each in Name]: (value: unknown) => SidebarPreferences[Each] } = {
  pinnedLabel: chosenText,
  pinnedIcon: chosenText,
  channelsLabel: chosenText,
  channelsIcon: chosenText,
  sectionPrefs: (value) =>
    Object.entries(fieldsOf(value)).reduce<SectionViewPrefs>((prefs, [zone, entry]) => withViewPref(prefs, zone, viewPref(entry)), {}),
  smartTags: (value) => (Array.isArray(value) ? value.filter((tag) => typeof tag === 'string') : []),
  hideMuted: (value) => value === true,
}

const textNames = ['pinnedLabel', 'pinnedIcon', 'channelsLabel', 'channelsIcon'] as const
const names: readonly Name[] = [...textNames, 'sectionPrefs', 'smartTags', 'hideMuted']

const localKey = (name: string) => `parlora.${name}`
const serverName = (name: string) => `sidebar.${name}`

function readAll(find: (name: Name) => unknown, wanted: readonly Name[] = names): Partial<SidebarPreferences> {
  const read: Partial<SidebarPreferences> = {}
  const readOne = <Each extends Name>(name: Each) => {
    read[name] = readers[name](find(name))
  }
  wanted.forEach(readOne)
  return read
}

const isText = (name: Name) => textNames.some((text) => text === name)

const usual: SidebarPreferences = {
  pinnedLabel: null,
  pinnedIcon: null,
  channelsLabel: null,
  channelsIcon: null,
  sectionPrefs: {},
  smartTags: [],
  hideMuted: false,
}

const readStored = () => readAll((name) => (isText(name) ? readLocal(localKey(name)) : readLocalJson(localKey(name))))

export const useSidebarPreferences = createSelectorStore<SidebarPreferences>(() => ({ ...usual, ...readStored() }))

/** Shows a choice and keeps it on this device. */
function keep(choice: Partial<SidebarPreferences>): void {
  useSidebarPreferences.setState(choice)
  for (const [name, value] of Object.entries(choice)) {
    if (value === null) removeLocal(localKey(name))
    else writeLocal(localKey(name), typeof value === 'string' ? value : JSON.stringify(value))
  }
}

const ownerKey = localKey('sidebarOwner')

/** On a shared device the next user begins with the usual sidebar, or the server would be given somebody else's names as theirs. */
function resetIfUserChanged(): void {
  const userTag = useAppStore.getState().settings?.user_tag
  if (!userTag) return
  const owner = readLocal(ownerKey)
  if (owner && owner !== userTag) keep(usual)
  writeLocal(ownerKey, userTag)
}

/** None where the host keeps no preferences; everything then stays on this device. */
function sidebarPrefsApi(): Partial<CoreBridge['prefs']> {
  try {
    return api.prefs ?? {}
  } catch {
    return {}
  }
}

/** Of two choices the later one must reach the server last, and what it tells of itself must not be older than either. */
const inTurn = createUserTurns()
const underWay = new Set<Partial<SidebarPreferences>>()
const isUnderWay = (name: Name) => [...underWay].some((choice) => name in choice)

/** What does not reach the server is sent again with the next change of the same preference. */
function pushSidebarPref(choice: Partial<SidebarPreferences>): void {
  const entries = Object.fromEntries(Object.entries(choice).map(([name, value]) => [serverName(name), value]))
  underWay.add(choice)
  void inTurn(async () => sidebarPrefsApi().set?.(entries))
    .catch(() => undefined)
    .finally(() => underWay.delete(choice))
}

/** A choice of the user: for this device and all others. */
export function choose(choice: Partial<SidebarPreferences>): void {
  keep(choice)
  pushSidebarPref(choice)
}

export function updateZoneViewPref(zone: string, change: SectionViewPref): void {
  choose({ sectionPrefs: withViewPref(useSidebarPreferences.getState().sectionPrefs, zone, change) })
}

export function toggleSmartTag(tag: string): void {
  const { smartTags } = useSidebarPreferences.getState()
  choose({ smartTags: toggled(smartTags, tag) })
}

export const toggleHideMuted = (): void => choose({ hideMuted: !useSidebarPreferences.getState().hideMuted })

/** The names of the fixed zones in the current language. */
export type UsualLabels = Record<'pinnedLabel' | 'channelsLabel', string>

/** A name equal to the usual one is not kept, so that it follows the language. */
function withoutUsualLabels(choice: Partial<SidebarPreferences>, labels: UsualLabels): Partial<SidebarPreferences> {
  const changed = { ...choice }
  if (choice.pinnedLabel === labels.pinnedLabel) changed.pinnedLabel = null
  if (choice.channelsLabel === labels.channelsLabel) changed.channelsLabel = null
  return changed
}

export const chooseLabel = (choice: Partial<UsualLabels>, labels: UsualLabels): void => choose(withoutUsualLabels(choice, labels))

/**
 * Takes the server's word for everything it knows, now and whenever another device changes it, until the returned function
 * is called. Names and icons from before the server kept them are given to it.
 */
export function syncSidebarPrefs(labels: UsualLabels): () => void {
  resetIfUserChanged()
  const server = sidebarPrefsApi()
  if (!server.get) return () => undefined
  let isStopped = false
  const apply = (prefs: Record<string, unknown>) => {
    const known = names.filter((name) => serverName(name) in prefs && !isUnderWay(name))
    if (known.length)
      keep(
        withoutUsualLabels(
          readAll((name) => prefs[serverName(name)], known),
          labels,
        ),
      )
  }
  const takeAll = async () => {
    const prefs = fieldsOf(await inTurn(async () => server.get?.('sidebar.')))
    if (isStopped) return
    apply(prefs)
    const own = withoutUsualLabels(useSidebarPreferences.getState(), labels)
    const unknown = textNames.filter((name) => own[name] && !(serverName(name) in prefs))
    if (unknown.length) pushSidebarPref(Object.fromEntries(unknown.map((name) => [name, own[name]])))
  }
  takeAll().catch(() => undefined)
  const unsubscribe = server.onUpdated?.((event) => apply(event.prefs ?? {}))
  return () => {
    isStopped = true
    unsubscribe?.()
  }
}
