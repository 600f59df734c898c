import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { createStaleGuard } from '~/foundation/async/stale-guard'
import { loadChannels } from '~/foundation/store/load-channels'
import { createUserStore, createUserTurns, onUserChange } from '~/foundation/store/user-change'
import { toast } from '~/foundation/toast/toast'
import type { SidebarSection } from '~/platform/bridge/core'
import { errorMessage } from '~/platform/bridge/errors'
import { dropSection } from './drop'

interface SectionList {
  /** In their order; null until the server has been asked. */
  sections: readonly SidebarSection[] | null
  /** Whether the server has named them; until then there may be more. */
  areKnown: boolean
}

/** Outlives the sidebar, so that a phone returning to it shows every channel in its place at once. */
const useSectionList = createUserStore<SectionList>(() => ({ sections: null, areKnown: false }))

/** The signed-in user's sections; null until the server has been asked. */
export const useSections = (): readonly SidebarSection[] | null => useSectionList((list) => list.sections)

export const getSections = (): readonly SidebarSection[] => useSectionList.getState().sections ?? []

export const areSectionsKnown = (): boolean => useSectionList.getState().areKnown

const inOrder = (sections: readonly SidebarSection[]) => sections.toSorted((one, other) => (one.sort_order ?? 0) - (other.sort_order ?? 0))

const loads = createStaleGuard()
onUserChange(loads.invalidate)
/** Edits that the server has not answered yet. Until then its list may be an older one, or half of a new order. */
let openEdits = 0
let openLoads = 0
let hasMissedNews = false

/** Of two edits of a section the later one must also reach the server last. */
const inTurn = createUserTurns()

/** Channels wait for their sections so long, and then show without them. */
const maxWaitMs = 1500

async function fetchSections(): Promise<void> {
  const isLatest = loads.begin()
  openLoads++
  const show = (list: Partial<SectionList>) => {
    if (isLatest()) useSectionList.setState(list)
  }
  const impatience = setTimeout(() => show({ sections: getSections() }), maxWaitMs)
  try {
    show({ sections: inOrder(await api.sections.list()), areKnown: true })
  } catch (failure) {
    console.error('[sections] 목록 로드 실패 (서버 sections 라우트/인증 확인)', failure)
    show({ sections: getSections() })
    throw failure
  } finally {
    openLoads--
    clearTimeout(impatience)
  }
}

async function catchUp(): Promise<void> {
  if (openEdits) hasMissedNews = true
  else await fetchSections()
}

/** When it fails, the sections stay as they were. */
export const loadSections = (): Promise<void> => catchUp().catch(() => undefined)

/** Keeps the list in step with the user's other devices, also with what they did while there was no connection. */
export function followSections(): () => void {
  const reload = () => void catchUp().catch(() => undefined)
  reload()
  const subscriptions = [api.onSectionsUpdated?.(reload), catchUpAfterReconnect(catchUp, api.onWelcome)]
  return () => {
    for (const unsubscribe of subscriptions) unsubscribe?.()
  }
}

const tellRefusal = (title: string, failure: unknown) => toast(errorMessage(failure), 'error', { title })

/** Shows an edit at once and sends it. When the server refuses it, its own list returns, and `refusal` says what came of it. */
async function edit(sections: readonly SidebarSection[], send: () => Promise<unknown>, refusal?: string): Promise<void> {
  useSectionList.setState({ sections })
  // What a load under way would have brought is asked for again afterwards.
  if (openLoads) hasMissedNews = true
  loads.invalidate()
  openEdits++
  try {
    await inTurn(send)
  } catch (failure) {
    hasMissedNews = true
    if (refusal) tellRefusal(refusal, failure)
  }
  openEdits--
  if (!hasMissedNews || openEdits) return
  hasMissedNews = false
  await loadSections()
}

type SectionChange = Partial<Omit<SidebarSection, 'section_id'>>

const change = (id: string, patch: SectionChange, refusal?: string): Promise<void> =>
  edit(
    getSections().map((section) => (section.section_id === id ? { ...section, ...patch } : section)),
    () => api.sections.update(id, patch),
    refusal,
  )

export async function renameSection(id: string, name: string): Promise<void> {
  const trimmed = name.trim()
  if (trimmed) await change(id, { name: trimmed }, '섹션 이름을 바꾸지 못했습니다')
}

export const setSectionIcon = (id: string, emoji: string | null): Promise<void> => change(id, { emoji }, '섹션 아이콘을 바꾸지 못했습니다')

export const setSectionCollapsed = (id: string, collapsed: boolean): Promise<void> => change(id, { collapsed })

/** Puts a section into the place of another. */
export async function reorderSections(draggedId: string, targetId: string): Promise<void> {
  const before = getSections()
  const after = dropSection(before, draggedId, targetId)
  if (!after) return
  const moved = after.filter(
    (section) => !before.some(({ section_id, sort_order }) => section_id === section.section_id && sort_order === section.sort_order),
  )
  await edit(after, () => Promise.all(moved.map(({ section_id, sort_order }) => api.sections.update(section_id, { sort_order }))))
}

/** Rejects when the server refuses it. */
export async function createSection(name: string, icon: string | null): Promise<void> {
  const trimmed = name.trim()
  if (!trimmed) return
  await api.sections.create({ name: trimmed, ...(icon && { emoji: icon }) })
  await loadSections()
}

/** The server moves the section's channels to those without one, so the channel list is fetched too. */
export async function deleteSection(id: string): Promise<void> {
  try {
    await api.sections.delete(id)
  } catch (failure) {
    tellRefusal('섹션을 삭제하지 못했습니다', failure)
  }
  await loadSections()
  await loadChannels().catch(() => undefined)
}
