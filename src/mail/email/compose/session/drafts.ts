import { debounce } from '~/foundation/async/pacing/debounce'
import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import { formatHalfDayTime } from '~/foundation/format/time'
import { errorMessage } from '~/platform/bridge/errors'
import type { MailDraft } from '~/platform/bridge/tool-records/mail-writing'
import { type OutgoingCleaner, readOutgoingCleaner } from '../../outgoing/cleaner'
import { htmlToPlainText } from '../../outgoing/plain-text'
import { addressesOf } from '../../recipients/addresses'
import { mailApi } from '../../service'
import { hasContent, shownRecipients, threadOf } from './form'
import type { Composition } from './state'

const autosaveDelayMs = 3000

function draftOf({ target, account, store }: Composition, clean: OutgoingCleaner): MailDraft {
  const { form, draftId } = store.getState()
  const body = clean.html(form.body)
  const { to, cc, bcc } = shownRecipients(form)
  return {
    account_id: account.id,
    draft_id: draftId,
    to: addressesOf(to),
    cc: addressesOf(cc),
    bcc: addressesOf(bcc),
    subject: clean.text(form.subject),
    body: clean.text(htmlToPlainText(body)),
    body_html: body,
    quoted: clean.text(form.quoted),
    attachments: form.attachments.length > 0 ? form.attachments : undefined,
    in_reply_to: threadOf(target).in_reply_to,
  }
}

export type DraftKeeper = ReturnType<typeof createDraftKeeper>

/** Keeps the one draft of a mail on the server. Saves take turns, since each needs the id that the one before was given. */
export function createDraftKeeper(composition: Composition) {
  const { store, notify } = composition
  let isComposing = false
  let missedSave = false
  let lastSave: Promise<unknown> = Promise.resolve()

  const saveInTurn = oneAtATime(async () => {
    const { form, phase } = store.getState()
    missedSave = phase !== 'writing'
    if (missedSave || !hasContent(form)) return
    const { draft_id } = await mailApi().drafts.save(draftOf(composition, await readOutgoingCleaner()))
    store.setState({ draftId: draft_id, savedAt: formatHalfDayTime(new Date()) })
  })

  function save(onFailure: (failure: unknown) => void): Promise<void> {
    const saved = saveInTurn().catch(onFailure)
    lastSave = saved
    return saved
  }

  const autosave = debounce(() => {
    if (!isComposing) void save((failure) => console.warn('[mail] the draft was not saved', failure))
  }, autosaveDelayMs)

  return {
    scheduleSave: autosave.schedule,
    cancelSave: autosave.cancel,
    saveNow: () => save((failure) => notify(`임시저장 실패: ${errorMessage(failure)}`, 'error')),
    /** Afterwards `draftId` names the draft that the server holds. */
    settled: () => lastSave,
    /** Makes up for a save that fell due during a send that came to nothing. */
    catchUp() {
      if (missedSave) autosave.schedule()
    },
    /** Half a syllable is not worth saving. */
    setComposing(composing: boolean) {
      isComposing = composing
      if (!composing) autosave.schedule()
    },
    /** Never fails: the window closes either way. */
    async discard() {
      store.setState({ phase: 'ended' })
      await lastSave
      const { draftId } = store.getState()
      try {
        if (draftId) await mailApi().drafts.delete(draftId)
      } catch (failure) {
        console.warn('[mail] the draft was not deleted', failure)
      }
    },
  }
}
