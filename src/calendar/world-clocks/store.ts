import { readLocalJson, writeLocal } from '~/foundation/storage/local-storage'
import { createSelectorStore } from '~/foundation/store/selector-store'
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
import { type ClockServer, fetchWorldClocks, putWorldClocks } from './requests'

const worldClockStorageKey = 'parlora.world-clocks.shared.v1'

const uploadLimitMs = 30_000

/** From one change of user to the next. */
interface Session {
  userTag: string | null
  /** Until then the list on screen is a guess, and must not replace the server's. */
  knowsServerList: boolean
  /** What was saved on that guess and waits for its upload, oldest first. */
  blindChanges: ClockChange[]
}

const sessionOf = (userTag: string | null): Session => ({ userTag, knowsServerList: false, blindChanges: [] })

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
  writeLocal(worldClockStorageKey, JSON.stringify(stored))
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
  session.knowsServerList = true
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

/** Fetches the server's list, and makes the session's oldest blind change to that. */
async function uploadBlindChange(to: ClockServer, madeIn: Session, signal: AbortSignal): Promise<boolean> {
  const answer = await fetchWorldClocks(to, signal)
  const change = madeIn.blindChanges.shift()
  if (!answer || !change) return false
  const changed = change(orDefaults(answer))
  madeIn.knowsServerList = madeIn.blindChanges.length === 0
  if (madeIn === session) showAndKeep(madeIn.blindChanges.reduce((list, later) => later(list), changed))
  return putWorldClocks(to, changed, signal)
}

/** Takes the new whole list: it is shown at once, kept on this device and uploaded. */
export function saveWorldClocks(clocks: readonly WorldClockEntry[]): void {
  const before = useClockStore.getState()
  const stored = withClocks(before.stored, clocks)
  const [to, madeIn] = [server, session]
  saves++
  showAndKeep(stored)
  if (!to) return
  if (madeIn.userTag === null || madeIn.knowsServerList) queueUpload((signal) => putWorldClocks(to, stored, signal))
  else {
    madeIn.blindChanges.push(changeBetween(before.clocks, clocks))
    queueUpload((signal) => uploadBlindChange(to, madeIn, signal))
  }
}
