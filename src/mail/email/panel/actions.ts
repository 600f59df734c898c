import { toastInMainWindow } from '~/foundation/toast/main-window-toast'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import type { MailAccount } from '~/platform/bridge/tool-records/mail'
import { confirmPop3Delete, deleteMail, offerUndo, undoDelete } from '../deleting'
import { type MailRestoreRequest, mailTrashed } from '../mail-updates'
import { postMailCard } from '../post-card'
import { currentAccount, isPop3Account, type MailLocation, mailApi, moveMail } from '../service'

const moveTexts = {
  spam: { done: '스팸함으로 이동했습니다', failed: '스팸 이동 실패' },
  notSpam: { done: '받은편지함으로 옮겼습니다', failed: '이동 실패' },
  restore: { done: '받은편지함으로 복구했습니다', failed: '복구 실패' },
}

export type MoveKind = keyof typeof moveTexts

/** Who tells that a mail has left its folder. */
export interface Farewell {
  tell(success: string): unknown
  offerUndo(wayBack: MailRestoreRequest): void
}

/** For a window that stays. `onUndone` may come after the panel has gone. */
export const farewellHere = (onUndone: () => void): Farewell => ({
  tell: (success) => toast(success, 'success'),
  offerUndo: (wayBack) => offerUndo(async () => (await undoDelete(wayBack)) && onUndone()),
})

/** For a mail's own window, which closes. */
export const farewellInMainWindow: Farewell = { tell: toastInMainWindow, offerUndo: mailTrashed.send }

/** Tells the outcome, and gives whether the mail has left its folder. */
export async function moveAndTell(mail: MailLocation, target: string, kind: MoveKind, { tell }: Farewell): Promise<boolean> {
  try {
    await moveMail(mail, target)
  } catch (failure) {
    toast(errorMessage(failure, moveTexts[kind].failed), 'error')
    return false
  }
  tell(moveTexts[kind].done)
  return true
}

interface Deletion {
  account: MailAccount | undefined
  messageId: string | null
  purge: boolean
}

/** Tells the outcome, and gives whether the mail has left its folder. */
export async function deleteWithUndo(mail: MailLocation, { account, messageId, purge }: Deletion, farewell: Farewell): Promise<boolean> {
  try {
    if (isPop3Account(account ?? (await currentAccount(mail.accountId))) && !(await confirmPop3Delete())) return false
    const wayBack = await deleteMail(mail, messageId, purge)
    if (wayBack) farewell.offerUndo(wayBack)
    else farewell.tell('영구 삭제했습니다')
    return true
  } catch (failure) {
    toast(errorMessage(failure, '삭제 실패'), 'error')
    return false
  }
}

/** Posts the mail into a channel as a card. A failure is the caller's to show. */
export async function registerMailToChannel({ accountId, folder, uid }: MailLocation, slug: string, memo: string): Promise<void> {
  const card = await mailApi().card.create(accountId, folder, uid)
  await postMailCard(slug, card, memo || card.subject)
  toast('채널에 등록되었습니다', 'success')
}
