/*
 * Opens mails for reading and keeps the copies of a mail in the store alike: its row, its search
 * hit and the open message. A flag changed by the user goes through `setFlag`, which changes the
 * screen first and then has `flagMail` tell the server. Reported updates go through
 * `applyMailUpdate`, which sends no flags and only changes the screen and refreshes the folders.
 * Folder and uid are compared together throughout, since a uid is unique only within its folder.
 */
import { errorMessage } from '~/platform/bridge/errors'
import { setMailAiContext } from '../ai-context'
import { flagMail } from '../flagging'
import { flagsIn } from '../mail-updates'
import { getMessage, type MailLocation, mailApi } from '../service'
import { type ReadingActions, type Slice, showsFolder } from './state'

export async function openMailWindow({ accountId, folder, uid }: MailLocation, subject: string | undefined): Promise<void> {
  try {
    await mailApi().openMessageWindow(accountId, folder, uid, subject || '메일')
  } catch (failure) {
    console.warn('[mail] the window did not open', failure)
  }
}

export const readingActions: Slice<ReadingActions> = (set, get) => {
  const rowOf = (uid: number) => get().messages.find((row) => row.uid === uid)

  async function setFlag(folder: string, uid: number, flag: Parameters<typeof flagMail>[1]) {
    const accountId = get().selectedAccountId
    if (!accountId) return
    get().applyFlags(folder, uid, flag)
    await flagMail({ accountId, folder, uid }, flag, (stored) => {
      // The answer can come after a change of account, where the same folder and uid may belong to
      // another mail.
      if (get().selectedAccountId === accountId) get().applyFlags(folder, uid, stored)
    })
  }

  return {
    async selectMessage(uid) {
      const { selectedAccountId: accountId, selectedFolder: folder } = get()
      if (!accountId) return
      // While the mail loads, another mail, folder or account may be selected; its late answer or
      // failure must then not be shown.
      const isWanted = () => showsFolder(get(), accountId, folder) && get().selectedUid === uid
      set({ selectedUid: uid, loadingMessage: true, openMessage: null })
      try {
        const openMessage = await getMessage({ accountId, folder, uid })
        set({ loadingMessage: false })
        if (!isWanted()) return
        set({ openMessage })
        // Comes after loading, so a mail that could not be loaded stays unread.
        if (!openMessage.seen) await get().toggleSeen(uid, true)
      } catch (failure) {
        set({ loadingMessage: false })
        if (isWanted()) set({ error: errorMessage(failure) })
      }
    },

    selectForReading(uid) {
      const { selectedAccountId, selectedFolder } = get()
      set({ selectedUid: uid })
      if (selectedAccountId) setMailAiContext(selectedAccountId, selectedFolder, rowOf(uid))
    },

    async openInWindow(uid) {
      const { selectedAccountId: accountId, selectedFolder: folder } = get()
      if (!accountId) return
      // Kept from before the wait, as the list may have changed by the time the window is open.
      const row = rowOf(uid)
      get().selectForReading(uid)
      await openMailWindow({ accountId, folder, uid }, row?.subject)
      // `setFlag` reads the selected account anew, so after a change of account it would flag a
      // mail of the wrong one.
      if (row && !row.seen && get().selectedAccountId === accountId) await setFlag(folder, uid, { seen: true })
    },

    closeMessage: () => set({ openMessage: null, selectedUid: null }),

    applySeen: (uid, seen) => get().applyFlags(get().selectedFolder, uid, { seen }),

    applyFlags(folder, uid, flags) {
      const { selectedFolder, messages, openMessage, searchResults } = get()
      // Copies the mail that changes and returns the others as they are. Loading a list relies on
      // this: it compares rows by identity to find those changed since it asked.
      const flagged = <Mail extends { uid: number }>(mail: Mail) => (mail.uid === uid ? { ...mail, ...flags } : mail)
      // Hits may come from any folder, but rows and open message belong to the selected one, so
      // for another folder the spread of false adds nothing.
      set({
        searchResults: searchResults?.map((hit) => (hit.folder_path === folder ? flagged(hit) : hit)) ?? null,
        ...(folder === selectedFolder && { messages: messages.map(flagged), openMessage: openMessage && flagged(openMessage) }),
      })
    },

    applyRemoval(folder, uid) {
      const { selectedFolder, messages, openMessage, selectedUid, searchResults, openHit } = get()
      set({
        searchResults: searchResults?.filter((hit) => hit.folder_path !== folder || hit.uid !== uid) ?? null,
        openHit: openHit?.folder === folder && openHit.uid === uid ? null : openHit,
        ...(folder === selectedFolder && {
          messages: messages.filter((row) => row.uid !== uid),
          openMessage: openMessage?.uid === uid ? null : openMessage,
          selectedUid: selectedUid === uid ? null : selectedUid,
        }),
      })
    },

    applyMailUpdate(event) {
      if (event.account_id !== get().selectedAccountId) return
      if (event.removed) get().applyRemoval(event.folder, event.uid)
      else get().applyFlags(event.folder, event.uid, flagsIn(event))
      void get().refreshFolders()
    },

    toggleSeen: (uid, seen) => setFlag(get().selectedFolder, uid, { seen }),
    toggleFlagged: (uid, flagged, folder = get().selectedFolder) => setFlag(folder, uid, { flagged }),
  }
}
