import { hostCapabilities } from '~/platform/bridge/host'
import type { MailAccount } from '~/platform/bridge/tool-records/mail'
import { readMailDraft } from '~/platform/bridge/tool-records/mail-writing'
import type { ComposeTarget } from '../compose/compose-target'
import { beginOpening } from '../compose/open-compose-window'
import { draftsSaved, keptMailOf, unsavedVersionOf } from '../compose/unsaved-mails'
import { mailApi } from '../service'
import { useMailStore } from '../store/mail-store'
import { selectedMailAccount, showsFolder } from '../store/state'
import type { MailLayout } from './layout'

/** The middle layout has no room for a reader. Where the host has no windows either, the mail takes the list's place. */
export const readsInWindow = (layout: MailLayout) => layout === 'middle' && hostCapabilities.multiWindow

async function resolveDraft(accountId: string, uid: number): Promise<ComposeTarget | null> {
  await draftsSaved()
  try {
    const draft = readMailDraft((await mailApi().drafts.resolve(accountId, uid)).draft)
    return draft ? { mode: 'new', draft, ...(await unsavedVersionOf(draft)) } : null
  } catch {
    // It can still be read as an ordinary mail.
    return null
  }
}

/** Where the account has no drafts folder, this is the way back to what was written last. */
export async function beginNewMail({ id }: MailAccount, onCompose: (target: ComposeTarget) => void): Promise<void> {
  const isLatest = beginOpening()
  const kept = await keptMailOf(id)
  if (isLatest()) onCompose({ mode: 'new', ...kept })
}

/** Opens a row of the selected folder: a draft to go on writing, any other mail to read. */
export async function openRow(uid: number, layout: MailLayout, onDraft: (target: ComposeTarget) => void): Promise<void> {
  const state = useMailStore.getState()
  const account = selectedMailAccount(state)
  if (account?.special.drafts === state.selectedFolder) {
    const isLatest = beginOpening()
    const draft = await resolveDraft(account.id, uid)
    if (!isLatest() || !showsFolder(useMailStore.getState(), account.id, state.selectedFolder)) return
    if (draft) return onDraft(draft)
  }
  if (readsInWindow(layout)) await state.openInWindow(uid)
  else state.selectForReading(uid)
}

/** After the reader has moved or deleted a mail, or undone that. Whatever else the user has opened meanwhile stays open. */
export function afterReaderAction(accountId: string, folder: string, uid: number): void {
  const { selectedAccountId, applyRemoval, loadMessages, refreshFolders } = useMailStore.getState()
  if (selectedAccountId !== accountId) return
  // Asked first, for as many rows as the list has now.
  void loadMessages()
  applyRemoval(folder, uid)
  void refreshFolders()
}
