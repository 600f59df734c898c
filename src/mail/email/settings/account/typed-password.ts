import { endDraft, readDraft } from '~/foundation/drafts/drafts'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'

/** Where the password of an account's form is kept, in this window's memory; "new" for one that is being added. */
export const passwordDraftKey = (accountId: string) => `mail-account-password:${accountId}`

/** To be asked before the form is left. Answers whether it may be. */
export async function dropTypedPassword(accountId: string): Promise<boolean> {
  const key = passwordDraftKey(accountId)
  if (readDraft(key) === undefined) return true
  if (!(await askConfirmation({ title: '입력한 비밀번호가 사라집니다. 닫을까요?' }))) return false
  endDraft(key)
  return true
}
