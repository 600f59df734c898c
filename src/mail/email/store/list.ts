import { createStaleGuard } from '~/foundation/async/stale-guard'
import { errorMessage } from '~/platform/bridge/errors'
import type { MailMessageSummary } from '~/platform/bridge/tool-records/mail'
import { flagsIn } from '../mail-updates'
import { listFolders, listMessages, mailApi } from '../service'
import { isLeaving } from './moving'
import { type ListActions, type Slice, showsFolder } from './state'

const pageSize = 50

/** The answer may not know yet what was done to the rows since it was asked for, and must not undo it on the screen. */
function withLaterChanges(answer: MailMessageSummary[], asked: MailMessageSummary[], shown: MailMessageSummary[]): MailMessageSummary[] {
  const before = new Map(asked.map((row) => [row.uid, row]))
  const now = new Map(shown.map((row) => [row.uid, row]))
  return answer.flatMap((row) => {
    const current = now.get(row.uid)
    if (current === before.get(row.uid)) return row
    return current ? { ...row, ...flagsIn(current) } : []
  })
}

export const listActions: Slice<ListActions> = (set, get) => {
  const listRequests = createStaleGuard()
  const folderRequests = createStaleGuard()
  /** The length that paging is fetching. A reload that overtakes it must not ask for less. */
  let pagingTo = 0
  /** What the folder's counts were when the rows were last read. */
  let countsOfRows = ''

  function countsNow(): string {
    const { folders, selectedFolder } = get()
    const folder = folders.find(({ path }) => path === selectedFolder)
    return `${folder?.total} ${folder?.unseen}`
  }

  /** Fails only while it is the latest request for the folder on screen. */
  async function fetchRows(accountId: string, folder: string) {
    const isLatest = listRequests.begin()
    const isWanted = () => isLatest() && showsFolder(get(), accountId, folder)
    const asked = get().messages
    const counts = countsNow()
    try {
      const answer = await listMessages(accountId, folder, Math.max(pageSize, asked.length, pagingTo))
      if (!isWanted()) return
      countsOfRows = counts
      const rows = withLaterChanges(answer, asked, get().messages)
      set({ messages: rows.filter(({ uid }) => !isLeaving({ accountId, folder, uid })), loadingMessages: false })
    } catch (failure) {
      if (!isWanted()) return
      set({ loadingMessages: false })
      throw failure
    }
  }

  const syncFolder = async (accountId: string, folder: string) => (await mailApi().sync(accountId, folder))?.newCount ?? 0

  return {
    async selectFolder(path) {
      set({ selectedFolder: path, messages: [], openMessage: null, selectedUid: null })
      await get().loadMessages()
      void get().backgroundSync(path)
    },

    async loadMessages() {
      const { selectedAccountId, selectedFolder, messages } = get()
      if (!selectedAccountId) return
      if (messages.length === 0) pagingTo = 0
      set({ loadingMessages: true, error: null })
      await fetchRows(selectedAccountId, selectedFolder).catch((failure: unknown) => set({ error: errorMessage(failure) }))
    },

    async loadOlder() {
      const { selectedAccountId, selectedFolder, messages, loadingMore } = get()
      const oldest = messages.at(-1)
      if (!selectedAccountId || loadingMore || !oldest) return
      set({ loadingMore: true })
      try {
        const { added } = await mailApi().messages.loadOlder(selectedAccountId, selectedFolder, oldest.uid)
        if (added > 0 && showsFolder(get(), selectedAccountId, selectedFolder)) {
          pagingTo = messages.length + added
          await fetchRows(selectedAccountId, selectedFolder)
        }
      } catch {
        // The list stays usable as it is, and its end asks again.
      }
      pagingTo = 0
      set({ loadingMore: false })
    },

    async refreshFolders() {
      const { selectedAccountId } = get()
      if (!selectedAccountId) return
      const isLatest = folderRequests.begin()
      const folders = await listFolders(selectedAccountId).catch(() => null)
      if (folders && isLatest() && get().selectedAccountId === selectedAccountId) set({ folders })
    },

    async backgroundSync(folder) {
      const { selectedAccountId, error } = get()
      if (!selectedAccountId) return
      const newCount = await syncFolder(selectedAccountId, folder).catch(() => null)
      if (newCount === null) return
      await get().refreshFolders()
      if (!showsFolder(get(), selectedAccountId, folder)) return
      // What failed before this stands above the list until that is loaded again. Other counts tell of what another device did.
      const isOutdated = newCount > 0 || (error !== null && get().error === error) || countsNow() !== countsOfRows
      if (isOutdated) await get().loadMessages()
    },

    async sync() {
      const { selectedAccountId, selectedFolder } = get()
      if (!selectedAccountId) return 0
      set({ syncing: true })
      try {
        const newCount = await syncFolder(selectedAccountId, selectedFolder)
        await get().loadMessages()
        await get().refreshFolders()
        return newCount
      } catch (failure) {
        set({ error: errorMessage(failure) })
        return 0
      } finally {
        set({ syncing: false })
      }
    },
  }
}
