import { hostCapabilities } from '~/platform/bridge/host'
import type { MailAccount, MailSearchHit } from '~/platform/bridge/tool-records/mail'
import { readMailDraft } from '~/platform/bridge/tool-records/mail-writing'
import type { ComposeTarget } from '../compose/compose-target'
import { offerToGoOn } from '../compose/offer-to-go-on'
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

/** Where the account has no drafts folder, the notice leads back to what was written last, and from there to what was before that. */
export async function beginNewMail(
  account: MailAccount,
  onCompose: (target: ComposeTarget) => void,
  target: ComposeTarget = { mode: 'new' },
): Promise<void> {
  onCompose(target)
  const isLatest = beginOpening()
  const kept = await keptMailOf(account.id, target.unsavedKey)
  if (kept && isLatest()) offerToGoOn(() => void beginNewMail(account, onCompose, { mode: 'new', ...kept }))
}

/** The mail that was opened and is not in the reader yet. */
let openingUid: number | null = null

/** True once for each time that the mail was opened. That makes it read, and not that the reader draws it anew. */
export function takeOpening(uid: number): boolean {
  const isOpening = openingUid === uid
  if (isOpening) openingUid = null
  return isOpening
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
  if (readsInWindow(layout)) return state.openInWindow(uid)
  if (state.selectedUid !== uid) openingUid = uid
  // The reader has it already.
  else if (openingUid !== uid && state.messages.some((row) => row.uid === uid && !row.seen)) void state.toggleSeen(uid, true)
  state.selectForReading(uid)
}

export function openHit(hit: MailSearchHit): void {
  openingUid = hit.uid
  useMailStore.getState().openSearchResult(hit)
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
