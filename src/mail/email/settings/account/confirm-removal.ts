/*
 * Asks before an account is deleted, naming its address and the cached mail that goes too.
 */
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import type { MailAccount } from '~/platform/bridge/tool-records/mail'

export const confirmAccountRemoval = ({ email }: MailAccount) =>
  askConfirmation({ title: `${email} 계정을 삭제할까요? (캐시 메일 포함)`, confirmLabel: '삭제', variant: 'danger' })
