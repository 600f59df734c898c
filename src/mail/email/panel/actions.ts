import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import type { MailAccount } from '~/platform/bridge/tool-records/mail'
import { confirmPop3Delete, deleteMail, offerUndo, undoDelete } from '../deleting'
import { postMailCard } from '../post-card'
import { isPop3Account, type MailLocation, mailApi, moveMail } from '../service'

const moveTexts = {
  spam: { done: '스팸함으로 이동했습니다', failed: '스팸 이동 실패' },
  notSpam: { done: '받은편지함으로 옮겼습니다', failed: '이동 실패' },
  restore: { done: '받은편지함으로 복구했습니다', failed: '복구 실패' },
}

export type MoveKind = keyof typeof moveTexts

/** Tells the outcome in a toast, and gives whether the mail has left its folder. */
export async function moveAndTell(mail: MailLocation, target: string, kind: MoveKind): Promise<boolean> {
  try {
    await moveMail(mail, target)
  } catch (failure) {
    toast(errorMessage(failure, moveTexts[kind].failed), 'error')
    return false
  }
  toast(moveTexts[kind].done, 'success')
  return true
}

interface Deletion {
  account: MailAccount | undefined
  messageId: string | null
  purge: boolean
  /** May come after the panel has gone. */
  onUndone(): void
}

/** Tells the outcome in a toast, and gives whether the mail has left its folder. */
export async function deleteWithUndo(mail: MailLocation, { account, messageId, purge, onUndone }: Deletion): Promise<boolean> {
  if (isPop3Account(account) && !(await confirmPop3Delete())) return false
  try {
    const wayBack = await deleteMail(mail, messageId, purge)
    if (wayBack) offerUndo(async () => (await undoDelete(wayBack)) && onUndone())
    else toast('영구 삭제했습니다', 'success')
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
