import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { toggled } from '~/foundation/kit/choices/toggled'
import { readLocal, readLocalJson, removeLocal, writeLocal } from '~/foundation/storage/local-storage'
import { useAppStore } from '~/foundation/store/app-store'
import { createSelectorStore } from '~/foundation/store/selector-store'
import { createUserTurns, onUserChange, sameUserGuard } from '~/foundation/store/user-change'
import { fieldsOf } from '~/platform/bridge/json-fields'
import { type SectionViewPref, type SectionViewPrefs, withViewPref } from './view-preference'

/** What the user chose for the sidebar, the same on all their devices. */
interface SidebarPreferences {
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

const collectionNames = ['sectionPrefs', 'smartTags'] as const
/** What the server only takes whole, though a choice changes one entry of it. */
type Collections = Pick<SidebarPreferences, (typeof collectionNames)[number]>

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

/** Of two choices the later one must reach the server last, and what it tells of itself must not be older than either. */
const inTurn = createUserTurns()
const underWay = new Set<Partial<SidebarPreferences>>()
const isUnderWay = (name: Name) => [...underWay].some((choice) => name in choice)

/** What does not reach the server is sent again with the next change of the same preference. */
function pushSidebarPref(choice: Partial<SidebarPreferences>): void {
  const entries = Object.fromEntries(Object.entries(choice).map(([name, value]) => [serverName(name), value]))
  underWay.add(choice)
  void inTurn(async () => api.prefs?.set(entries))
    .catch(() => undefined)
    .finally(() => underWay.delete(choice))
}

/** A choice of the user: for this device and all others. */
export function choose(choice: Partial<Omit<SidebarPreferences, keyof Collections>>): void {
  keep(choice)
  pushSidebarPref(choice)
}

type Edit = (held: Collections) => Partial<Collections>

/** Edits that the server has not taken in yet, in their order. */
let edits: readonly Edit[] = []
onUserChange(() => {
  edits = []
})

/** What some edits make of the collections: those that they change. */
function edited(held: Collections, done: readonly Edit[]): Partial<Collections> {
  const changed: Partial<Collections> = {}
  for (const edit of done) Object.assign(changed, edit({ ...held, ...changed }))
  return changed
}

/**
 * Puts the edits into what the server holds at that moment, since this device's own copy may be from before the night, or
 * from nobody. While that can't be read they wait, until the connection is back or for the next edit.
 */
async function sendEdits(): Promise<void> {
  const sent = edits
  if (!sent.length) return
  const isSameUser = sameUserGuard()
  const prefs = fieldsOf(await api.prefs?.get('sidebar.'))
  if (!isSameUser()) return
  const held = readAll(
    (name) => prefs[serverName(name)],
    collectionNames.filter((name) => serverName(name) in prefs),
  )
  const changed = edited({ ...useSidebarPreferences.getState(), ...held }, sent)
  keep(edited({ ...useSidebarPreferences.getState(), ...changed }, edits))
  await api.prefs?.set(Object.fromEntries(Object.entries(changed).map(([name, value]) => [serverName(name), value])))
  edits = edits.filter((edit) => !sent.includes(edit))
}

/** Shows an edit at once, and gives it to the user's other devices. */
function change(edit: Edit): void {
  keep(edit(useSidebarPreferences.getState()))
  edits = [...edits, edit]
  void inTurn(sendEdits).catch(() => undefined)
}

export function updateZoneViewPref(zone: string, view: SectionViewPref): void {
  change(({ sectionPrefs }) => ({ sectionPrefs: withViewPref(sectionPrefs, zone, view) }))
}

export function toggleSmartTag(tag: string): void {
  const isRemoved = useSidebarPreferences.getState().smartTags.includes(tag)
  change(({ smartTags }) => (smartTags.includes(tag) === isRemoved ? { smartTags: toggled(smartTags, tag) } : { smartTags }))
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
  let isStopped = false
  const apply = (prefs: Record<string, unknown>) => {
    const known = names.filter((name) => serverName(name) in prefs && !isUnderWay(name))
    if (!known.length) return
    const read = readAll((name) => prefs[serverName(name)], known)
    keep(withoutUsualLabels({ ...read, ...edited({ ...useSidebarPreferences.getState(), ...read }, edits) }, labels))
  }
  const takeAll = async () => {
    const prefs = fieldsOf(await inTurn(async () => api.prefs?.get('sidebar.')))
    if (isStopped) return
    apply(prefs)
    const own = withoutUsualLabels(useSidebarPreferences.getState(), labels)
    const unknown = textNames.filter((name) => own[name] && !(serverName(name) in prefs))
    if (unknown.length) pushSidebarPref(Object.fromEntries(unknown.map((name) => [name, own[name]])))
  }
  takeAll().catch(() => undefined)
  const subscriptions = [
    api.prefs?.onUpdated?.((event) => apply(event.prefs ?? {})),
    catchUpAfterReconnect(async () => {
      await takeAll()
      await inTurn(sendEdits).catch(() => undefined)
    }),
  ]
  return () => {
    isStopped = true
    for (const unsubscribe of subscriptions) unsubscribe?.()
  }
}
