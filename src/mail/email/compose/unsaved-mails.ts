import { draftKeys, endDraft, readDraft, writeDraft } from '~/foundation/drafts/drafts'
import { holdInHand, unlessInHand } from '~/foundation/drafts/in-hand'
import { takeBackToast, toast } from '~/foundation/toast/toast'
import { fieldsOf } from '~/platform/bridge/json-fields'
import type { MailAccount } from '~/platform/bridge/tool-records/mail'
import { type MailDraft, readMailDraft } from '~/platform/bridge/tool-records/mail-writing'
import { readOutgoingCleaner } from '../outgoing/cleaner'
import { htmlToPlainText } from '../outgoing/plain-text'
import { mailApi } from '../service'
import { isWrittenElsewhere, type OwnVersions, readOwnVersions, withVersion, writtenElsewhereText } from './own-versions'

/*
 * A mail goes to the server's drafts after a pause in writing. Until then it lies on this device as well, so that a reload, a
 * closed window or a lost connection costs nothing: the mail view brings it to the server later.
 */

const unsavedStart = 'mail-unsaved:'
/** Nothing else leads back to a mail of an account without a drafts folder, so it stays here until it is sent or deleted. */
const keptStart = (accountId: string) => `mail-kept:${accountId}:`

const mailAt = (key: string): MailDraft | undefined => readMailDraft(readDraft(key))

/** Each window keeps its mail under a key of its own, and the newest comes last. */
export const newMailKey = ({ id, special }: MailAccount): string =>
  `${special.drafts ? unsavedStart : keptStart(id)}${Date.now()}-${Math.random()}`

/** Without a draft the mail is saved, sent or given up. */
export function keepUnsaved(key: string, draft?: MailDraft, own?: OwnVersions): void {
  if (draft) writeDraft(key, { ...draft, own })
  else endDraft(key)
}

/** The versions that are known of the mail at this key, with the one that it is opened with. */
export function ownVersionsAt(key: string, draft?: MailDraft): OwnVersions {
  const own = readOwnVersions(fieldsOf(readDraft(key)).own)
  return draft ? withVersion(own, draft) : own
}

/** The notices of saves that failed, by the mail's key: a later save may be that of another window or none. */
const failures = new Map<string, number[]>()

export function noteFailure(key: string, notice: number | undefined): void {
  if (notice !== undefined) failures.set(key, [...(failures.get(key) ?? []), notice])
}

/** The mail is saved after all, or needs no draft any more. */
export function takeBackFailures(key: string): void {
  for (const notice of failures.get(key) ?? []) takeBackToast(notice)
  failures.delete(key)
}

let lastSaves: Promise<unknown> = Promise.resolve()

/** Whoever waits for `draftsSaved` from now on waits for this. */
export function noteSave(saved: Promise<unknown>): void {
  lastSaves = Promise.allSettled([lastSaves, saved]).then(() => undefined)
}

/**
 * Saves without the client token, and gives the id that the server knows the draft by. `onSend` gets what leaves. A promise is for
 * what has to be asked first: whoever waits for `draftsSaved` waits for that, too.
 */
export function saveDraft(given: MailDraft | Promise<MailDraft>, onSend?: (sent: MailDraft) => void): Promise<string | null> {
  const save = async () => {
    const draft = await given
    const clean = await readOutgoingCleaner()
    const html = clean.html(draft.body_html)
    const texts = { subject: clean.text(draft.subject), body: clean.text(htmlToPlainText(html)), quoted: clean.text(draft.quoted) }
    const sent = { ...draft, ...texts, body_html: html }
    onSend?.(sent)
    const { draft_id } = await mailApi().drafts.save(sent)
    return draft_id
  }
  const saved = save()
  noteSave(saved)
  return saved
}

/** To be waited for before a draft is opened again, which its window may have left a moment ago. */
export const draftsSaved = () => lastSaves

const nameOf = (key: string) => `mail:${key}`

/** To be called while the mail is being written; the function that it returns ends that. */
export const holdMail = (key: string) => holdInHand(nameOf(key))

const unlessWritten = <Result>(key: string, task: () => Promise<Result>) => unlessInHand(nameOf(key), task)

interface LeftMail {
  draft: MailDraft
  unsavedKey: string
}

async function leftMailAt(unsavedKey: string): Promise<LeftMail | undefined> {
  const draft = mailAt(unsavedKey)
  return draft && unlessWritten(unsavedKey, async () => ({ draft, unsavedKey }))
}

/** The draft as its window left it, where that could not bring it to the server: whoever goes on with it keeps it under the same key. */
export async function unsavedVersionOf({ draft_id }: MailDraft): Promise<LeftMail | undefined> {
  const key = draftKeys(unsavedStart).find((key) => mailAt(key)?.draft_id === draft_id)
  return key ? leftMailAt(key) : undefined
}

/** The newest mail, or the newest before another one, of those that the account has no drafts folder for. */
export async function keptMailOf(accountId: string, beforeKey?: string): Promise<LeftMail | undefined> {
  const keys = draftKeys(keptStart(accountId)).filter((key) => !beforeKey || key < beforeKey)
  for (const key of keys.sort().reverse()) {
    const left = await leftMailAt(key)
    if (left) return left
  }
}

/** Brings the mails to the server whose windows have gone before they could. What fails is tried again at the next call. */
export async function saveLeftMails(): Promise<void> {
  for (const key of draftKeys(unsavedStart)) {
    try {
      await unlessWritten(key, async () => {
        const draft = mailAt(key)
        if (!draft) return
        const { draft_id } = draft
        const overtaken = draft_id ? isWrittenElsewhere(draft_id, ownVersionsAt(key, draft)) : Promise.resolve(false)
        await saveDraft(overtaken.then((isOvertaken) => (isOvertaken ? { ...draft, draft_id: null } : draft)))
        keepUnsaved(key)
        takeBackFailures(key)
        if (await overtaken) toast(writtenElsewhereText, 'warn')
      })
    } catch (failure) {
      console.warn('[mail] an unsaved mail stays on this device', failure)
    }
  }
}
