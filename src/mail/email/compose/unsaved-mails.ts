import { draftKeys, endDraft, readDraft, writeDraft } from '~/foundation/drafts/drafts'
import { type MailDraft, readMailDraft } from '~/platform/bridge/tool-records/mail-writing'
import { readOutgoingCleaner } from '../outgoing/cleaner'
import { htmlToPlainText } from '../outgoing/plain-text'
import { mailApi } from '../service'

/*
 * A mail goes to the server's drafts after a pause in writing. Until then it lies on this device as well, so that a reload, a
 * closed window or a lost connection costs nothing: the mail view brings it to the server later.
 */

const keyStart = 'mail-unsaved:'
const unsavedMail = (id: string): MailDraft | undefined => readMailDraft(readDraft(keyStart + id))
const unsavedIds = () => draftKeys(keyStart).map((key) => key.slice(keyStart.length))

/** Each window keeps its mail under an id of its own. Without a draft the mail is saved, sent or given up. */
export function keepUnsaved(id: string, draft?: MailDraft): void {
  if (draft) writeDraft(keyStart + id, draft)
  else endDraft(keyStart + id)
}

let lastSave: Promise<unknown> = Promise.resolve()

/** Saves without the client token, and gives the id that the server knows the draft by. */
export function saveDraft(draft: MailDraft): Promise<string | null> {
  const save = async () => {
    const clean = await readOutgoingCleaner()
    const html = clean.html(draft.body_html)
    const texts = { subject: clean.text(draft.subject), body: clean.text(htmlToPlainText(html)), quoted: clean.text(draft.quoted) }
    const { draft_id } = await mailApi().drafts.save({ ...draft, ...texts, body_html: html })
    return draft_id
  }
  const saved = save()
  lastSave = saved.catch(() => undefined)
  return saved
}

/** To be waited for before a draft is opened again, which its window may have left a moment ago. */
export const draftsSaved = () => lastSave

/** The mails that this window writes. Other windows know them by a lock, which the browser ends with the window, however that goes. */
const written = new Set<string>()
const lockOf = (id: string) => `parlora:mail:${id}`
/** A page that is not served securely has none. */
const locks = (): LockManager | undefined => globalThis.navigator?.locks

/** To be called while the mail is being written; the function that it returns ends that. */
export function holdMail(id: string): () => void {
  let release = () => {}
  const isHeld = new Promise<void>((resolve) => {
    release = resolve
  })
  written.add(id)
  locks()
    ?.request(lockOf(id), () => isHeld)
    .catch(() => undefined)
  return () => {
    written.delete(id)
    release()
  }
}

async function unlessWritten(id: string, task: () => Promise<void>): Promise<void> {
  if (written.has(id)) return
  const manager = locks()
  if (manager) await manager.request(lockOf(id), { ifAvailable: true }, (lock) => lock && task())
  else await task()
}

/** The draft as its window left it, where that could not bring it to the server: whoever goes on with it keeps it under the same id. */
export async function unsavedVersionOf({ draft_id }: MailDraft): Promise<{ draft: MailDraft; unsavedId: string } | undefined> {
  const unsavedId = unsavedIds().find((id) => unsavedMail(id)?.draft_id === draft_id)
  const draft = unsavedId && unsavedMail(unsavedId)
  if (!draft) return undefined
  let isLeft = false
  await unlessWritten(unsavedId, async () => {
    isLeft = true
  })
  return isLeft ? { draft, unsavedId } : undefined
}

/** Brings the mails to the server whose windows have gone before they could. What fails is tried again at the next call. */
export async function saveLeftMails(): Promise<void> {
  for (const id of unsavedIds()) {
    try {
      await unlessWritten(id, async () => {
        const draft = unsavedMail(id)
        if (!draft) return
        await saveDraft(draft)
        keepUnsaved(id)
      })
    } catch (failure) {
      console.warn('[mail] an unsaved mail stays on this device', failure)
    }
  }
}
