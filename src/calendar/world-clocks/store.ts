import { mergeList } from '~/foundation/edits/merge'
import { readLocalJson } from '~/foundation/storage/local-storage'
import { createSelectorStore } from '~/foundation/store/selector-store'
import { writeUserLocal } from '~/foundation/store/user-change'
import { toast } from '~/foundation/toast/toast'
import {
  type ClockChange,
  changeBetween,
  clocksIn,
  defaultWorldClocks,
  type StoredClocks,
  type WorldClockEntry,
  withClocks,
} from './clock-list'
import { type ClockServer, fetchWorldClocks, putWorldClocks } from './service'

const worldClockStorageKey = 'parlora.world-clocks.shared.v1'

const uploadLimitMs = 30_000

/** From one change of user to the next. */
interface Session {
  userTag: string | null
  /** What was saved here and the server doesn't have yet, oldest first. */
  unsent: ClockChange[]
}

const sessionOf = (userTag: string | null): Session => ({ userTag, unsent: [] })

const useClockStore = createSelectorStore((): { stored: StoredClocks; clocks: WorldClockEntry[] } => ({ stored: [], clocks: [] }))

let server: ClockServer | undefined
let session = sessionOf(null)
let saves = 0
let openUploads = 0
let lastUpload = Promise.resolve()

export const useWorldClocks = (): WorldClockEntry[] => useClockStore((state) => state.clocks)

const show = (stored: StoredClocks) => useClockStore.setState({ stored, clocks: clocksIn(stored) })

const orDefaults = (stored: StoredClocks) => (stored.length > 0 ? stored : defaultWorldClocks())

function readLocalWorldClocks(): StoredClocks | undefined {
  const copy = readLocalJson(worldClockStorageKey)
  return Array.isArray(copy) ? copy : undefined
}

function showAndKeep(stored: StoredClocks): void {
  writeUserLocal(worldClockStorageKey, JSON.stringify(stored))
  show(stored)
}

/** Where the list of world clocks is kept; without both values it neither loads nor uploads. */
export function configureWorldClockServer(serverAddress = '', token = ''): void {
  const base = serverAddress.replace(/\/$/, '')
  server = base && token ? { base, token } : undefined
}

/** Shows this device's copy at once and then asks the server; without a user the list is empty. */
export function setWorldClockUser(userTag: string | null = null): void {
  if (userTag === session.userTag) return
  session = sessionOf(userTag)
  show(userTag === null ? [] : (readLocalWorldClocks() ?? defaultWorldClocks()))
  if (userTag !== null) void refreshWorldClocks()
}

export async function refreshWorldClocks(): Promise<void> {
  const before = { session, saves, openUploads }
  const answer = server && (await fetchWorldClocks(server))
  const isStale = before.session !== session || before.saves !== saves || before.openUploads > 0
  if (!answer || isStale) return
  session.unsent = []
  showAndKeep(orDefaults(answer))
}

/** Uploads go out one after the other, so that an older list can't overtake a newer one. */
function queueUpload(upload: (signal: AbortSignal) => Promise<boolean>): void {
  openUploads++
  lastUpload = lastUpload.then(async () => {
    const giveUp = new AbortController()
    const timer = setTimeout(() => giveUp.abort(), uploadLimitMs)
    const hasArrived = await upload(giveUp.signal)
    clearTimeout(timer)
    openUploads--
    if (!hasArrived) toast('세계 시계 변경 내용이 서버에 저장되지 않았습니다.', 'error')
  })
}

const changed = (stored: StoredClocks, changes: readonly ClockChange[]) =>
  changes.reduce((list, change) => change(list), orDefaults(stored))

/**
 * Makes the change to the server's list as it is now, to which colleagues add too, and before it those that did not arrive. A
 * server without a list gets the whole one, as it was saved here.
 */
async function uploadChange(
  to: ClockServer,
  madeIn: Session,
  change: ClockChange,
  saved: StoredClocks,
  signal: AbortSignal,
): Promise<boolean> {
  const answer = await fetchWorldClocks(to, signal)
  if (answer === undefined) return false
  const due = madeIn.unsent.slice(0, madeIn.unsent.indexOf(change) + 1)
  if (answer && madeIn === session) showAndKeep(changed(answer, madeIn.unsent))
  const hasArrived = await putWorldClocks(to, answer ? changed(answer, due) : saved, signal)
  if (hasArrived) madeIn.unsent = madeIn.unsent.filter((made) => !due.includes(made))
  return hasArrived
}

/** Takes the new whole list: it is shown at once, kept on this device and uploaded. */
export function saveWorldClocks(clocks: readonly WorldClockEntry[]): void {
  const before = useClockStore.getState()
  const stored = withClocks(before.stored, clocks)
  const [to, madeIn] = [server, session]
  saves++
  showAndKeep(stored)
  if (!to) return
  if (madeIn.userTag === null) queueUpload((signal) => putWorldClocks(to, stored, signal))
  else {
    const change = changeBetween(before.clocks, clocks)
    madeIn.unsent.push(change)
    queueUpload((signal) => uploadChange(to, madeIn, change, stored, signal))
  }
}

/** Takes the clocks off the board, and offers them back. */
export function removeWorldClocks(ids: readonly string[], label: string): void {
  const { clocks } = useClockStore.getState()
  const rest = clocks.filter(({ id }) => !ids.includes(id))
  const madeIn = session
  saveWorldClocks(rest)
  const bringBack = () => {
    if (madeIn === session) saveWorldClocks(mergeList(rest, clocks, useClockStore.getState().clocks))
  }
  toast(`세계 시계에서 삭제했습니다: ${label}`, 'info', { action: { label: '실행 취소', onClick: bringBack } })
}
