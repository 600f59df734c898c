import { createRoot } from 'react-dom/client'
import { createStaleGuard } from '~/foundation/async/stale-guard'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import { onUserChange } from '~/foundation/store/user-change'
import type { ComposeWindowProps } from './ComposeWindow'

const ComposeWindow = onDemand(async () => (await import('./ComposeWindow')).ComposeWindow, 'dialog')

let shown: { key: string; draftId: string | null; close(): void; bringBack(): void } | undefined

onUserChange(() => shown?.close())
// Once a session has expired nothing can be sent, and the window would lie over the sign-in. The mail is kept as a draft.
useAppStore.subscribe(({ settings }, before) => {
  if (before.settings?.client_token && !settings?.client_token) shown?.close()
})

const openings = createStaleGuard()

/**
 * For a mail that has to be fetched before it can be written on. The function that it returns says whether nothing else was
 * opened meanwhile, whose text would be lost.
 */
export const beginOpening = openings.begin

/** The mail that waits behind a notice, which closes itself, is there again once the mail tool is opened. */
export const bringMailBack = () => shown?.bringBack()

/**
 * Opens the page's one compose window. It has a root of its own, so that the mail outlives the view that began it, which
 * goes when the layout changes or a phone is turned. Asking again with the key or the draft of the mail being written leaves
 * that as it is.
 */
export function openComposeWindow(key: string, props: Omit<ComposeWindowProps, 'isAside' | 'onAside' | 'onDraft' | 'onClose'>): void {
  openings.invalidate()
  const draftId = props.target.draft?.draft_id ?? null
  if (shown && (shown.key === key || (draftId && shown.draftId === draftId))) {
    shown.bringBack()
    return
  }
  shown?.close()
  const root = createRoot(document.createElement('div'))
  const close = () => {
    if (shown?.close !== close) return
    shown = undefined
    root.unmount()
  }
  const noteDraft = (id: string | null) => {
    if (shown?.close === close) shown.draftId = id
  }
  const show = (isAside: boolean) =>
    root.render(<ComposeWindow {...props} isAside={isAside} onAside={show} onDraft={noteDraft} onClose={close} />)
  shown = { key, draftId, close, bringBack: () => show(false) }
  show(false)
}
