import { setAiContext } from '~/foundation/assistant/context'
import type { MailMessageSummary } from '~/platform/bridge/tool-records/mail'

/** Points the assistant at a mail; without one it keeps what it has. */
export function setMailAiContext(
  accountId: string,
  folder: string,
  mail: Pick<MailMessageSummary, 'uid' | 'subject' | 'from' | 'date'> | undefined,
): void {
  if (!mail) return
  const { uid, subject, from, date } = mail
  void setAiContext({
    kind: 'mail',
    mail: { accountId, folder, uid, subject, fromName: from?.name || null, fromAddr: from?.addr || null, date: date || null },
  })
}
