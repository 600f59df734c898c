/*
 * Deletes a mail on the server and keeps what is needed to bring it back. `deleteMail` announces
 * the changed folders and returns a restore request, which `undoDelete` takes later to move the
 * mail from the trash to its old folder. `offerUndo` only shows the way back, and the caller
 * supplies what it runs. `deleteMail` does not ask anything itself, so a caller that wants the
 * POP3 question has to put it first.
 */
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { toast } from '~/foundation/toast/toast'
import { createUndoNotice } from '~/foundation/toast/use-undo-notice'
import { errorMessage } from '~/platform/bridge/errors'
import { foldersChanged, type MailRestoreRequest } from './mail-updates'
import { type MailLocation, mailApi, mailKey } from './service'

export const confirmPop3Delete = () =>
  askConfirmation({
    title: 'POP3 계정은 휴지통이 없어 메일이 서버에서 영구 삭제됩니다.',
    description: '삭제할까요?',
    confirmLabel: '삭제',
    variant: 'danger',
  })

/** Gives the way back, or null when the mail is gone for good. */
export async function deleteMail(
  mail: MailLocation,
  messageId: string | null | undefined,
  purge: boolean,
): Promise<MailRestoreRequest | null> {
  const answer = await mailApi().message.remove({ ...mailKey(mail), purge })
  // The flag alone is not enough: without a folder name there is nowhere to restore from, and the
  // mail counts as gone for good.
  const trash = answer?.trashed && answer.trashFolder
  foldersChanged.send({ accountId: mail.accountId, folders: trash ? [mail.folder, trash] : [mail.folder] })
  if (!trash) return null
  return {
    accountId: mail.accountId,
    trashFolder: trash,
    trashUid: answer.trashUid ?? undefined,
    messageId: messageId ?? undefined,
    targetFolder: mail.folder,
  }
}

const trashNotice = createUndoNotice()

export const offerUndo = (undo: () => void): void =>
  trashNotice.show('휴지통으로 이동했습니다', 'info', undefined, { isOffered: true, undo })

/** Tells the outcome in a toast, and gives whether the mail is back. */
export async function undoDelete({ accountId, trashFolder, trashUid, messageId, targetFolder }: MailRestoreRequest): Promise<boolean> {
  // One of the two is enough to look for the mail. A `trashUid` of 0 counts as present, an empty
  // `messageId` does not.
  if (trashUid === undefined && !messageId) {
    toast('복구 정보가 없어 되돌릴 수 없습니다 — 휴지통에서 직접 옮겨주세요', 'warn')
    return false
  }
  try {
    await mailApi().message.restore({
      account_id: accountId,
      trash_folder: trashFolder,
      uid: trashUid,
      message_id: messageId,
      target_folder: targetFolder,
    })
  } catch (failure) {
    toast(errorMessage(failure, '복구 실패 — 휴지통에서 직접 옮겨주세요'), 'error')
    return false
  }
  foldersChanged.send({ accountId, folders: [trashFolder, targetFolder] })
  toast('메일을 복구했습니다', 'success')
  return true
}
