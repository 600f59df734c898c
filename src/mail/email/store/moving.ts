/*
 * Moves, deletes and restores mails, taking the row off the screen before the server has answered.
 * Moving, deleting and restoring from the trash go through `takeOut`, which keeps the former rows,
 * marks the mail as leaving, sends the request and puts the row back if that fails. Loading a list
 * consults the same marks through `isLeaving`, so a reload in between does not show the row.
 * Undoing a deletion has no row to take out and loads the list again instead.
 */
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import type { MailMessageSummary } from '~/platform/bridge/tool-records/mail'
import { confirmPop3Delete, deleteMail, offerUndo, undoDelete } from '../deleting'
import { inboxPath, isPop3Account, type MailLocation, mailKey, moveMail } from '../service'
import { type MovingActions, type Slice, selectedMailAccount, showsFolder } from './state'

/** Puts one row of an earlier list back, above the first row that followed it then and is still there. */
function withRowBack(rows: MailMessageSummary[], earlier: MailMessageSummary[], uid: number): MailMessageSummary[] {
  const position = earlier.findIndex((row) => row.uid === uid)
  const row = earlier[position]
  if (!row || rows.some((other) => other.uid === uid)) return rows
  const followers = new Set(earlier.slice(position + 1).map((follower) => follower.uid))
  const place = rows.findIndex((other) => followers.has(other.uid))
  // Without any follower left the row goes to the end.
  return rows.toSpliced(place < 0 ? rows.length : place, 0, row)
}

const leaving = new Set<string>()
/**
 * A set compares objects and arrays by identity, so the key is turned into text that is equal for
 * equal mails.
 */
const keyOf = (mail: MailLocation) => JSON.stringify(mailKey(mail))

/** The mail is being moved or deleted: its row has gone, though the server still lists it. */
export const isLeaving = (mail: MailLocation): boolean => leaving.has(keyOf(mail))

export const movingActions: Slice<MovingActions> = (set, get) => {
  function locate(uid: number): MailLocation | null {
    const { selectedAccountId, selectedFolder } = get()
    return selectedAccountId ? { accountId: selectedAccountId, folder: selectedFolder, uid } : null
  }

  async function takeOut(mail: MailLocation, request: () => Promise<unknown>, onFailure?: (failure: unknown) => void) {
    // Must be read before the removal, since `withRowBack` looks here for the row and its
    // followers.
    const earlier = get().messages
    const isShown = () => showsFolder(get(), mail.accountId, mail.folder)
    if (isShown()) get().applyRemoval(mail.folder, mail.uid)
    leaving.add(keyOf(mail))
    try {
      await request()
    } catch (failure) {
      // Asked anew, because another folder may have been selected meanwhile and the row must not
      // land in its list.
      if (isShown()) set({ messages: withRowBack(get().messages, earlier, mail.uid), error: errorMessage(failure) })
      onFailure?.(failure)
      return
    } finally {
      // Also runs on the return after a failure; a mark left behind would hide the mail from every
      // later list.
      leaving.delete(keyOf(mail))
    }
    // A list that is still on its way may bring the row again.
    if (get().loadingMessages) void get().loadMessages()
    await get().refreshFolders()
  }

  return {
    async moveMessage(uid, target, success) {
      const mail = locate(uid)
      if (!mail || !target || target === mail.folder) return
      await takeOut(mail, async () => {
        await moveMail(mail, target)
        if (success) toast(success, 'success')
      })
    },

    async reportSpam(uid) {
      const junk = selectedMailAccount(get())?.special.junk
      if (junk) await get().moveMessage(uid, junk, '스팸함으로 이동했습니다')
      else set({ error: '스팸 폴더를 찾을 수 없습니다' })
    },

    notSpam: (uid) => get().moveMessage(uid, inboxPath),

    async deleteMessage(uid, purge = false) {
      const mail = locate(uid)
      // Read before the row is taken out, as its `message_id` is needed for the deletion.
      const row = get().messages.find((other) => other.uid === uid)
      if (!mail) return
      // Asked before `takeOut`, so that declining leaves the row untouched.
      if (isPop3Account(selectedMailAccount(get())) && !(await confirmPop3Delete())) return
      await takeOut(mail, async () => {
        const wayBack = await deleteMail(mail, row?.message_id, purge)
        if (wayBack) offerUndo(() => void get().restoreMessage(wayBack))
      })
    },

    async restoreMessage(request) {
      if (!(await undoDelete(request))) return
      if (showsFolder(get(), request.accountId, request.targetFolder)) await get().loadMessages()
      await get().refreshFolders()
    },

    async restoreFromTrash(uid) {
      const mail = locate(uid)
      if (!mail) return
      const restore = async () => {
        await moveMail(mail, inboxPath)
        toast('받은편지함으로 복구했습니다', 'success')
      }
      // The toast appears even when the folder is no longer on screen, where `takeOut` sets no
      // error.
      await takeOut(mail, restore, (failure) => toast(errorMessage(failure, '복구 실패'), 'error'))
    },
  }
}
