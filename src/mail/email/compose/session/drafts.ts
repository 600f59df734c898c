import { debounce } from '~/foundation/async/pacing/debounce'
import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import { formatHalfDayTime } from '~/foundation/format/time'
import { sameUserGuard } from '~/foundation/store/user-change'
import { createWindowSignal } from '~/foundation/window/window-signal'
import { errorMessage, UserChangedError } from '~/platform/bridge/errors'
import type { MailDraft } from '~/platform/bridge/tool-records/mail-writing'
import { addressesOf } from '../../recipients/addresses'
import { mailApi } from '../../service'
import { isWrittenElsewhere, withVersion, writtenElsewhereText } from '../own-versions'
import { holdMail, keepUnsaved, newMailKey, noteFailure, noteSave, ownVersionsAt, saveDraft, takeBackFailures } from '../unsaved-mails'
import { hasContent, shownRecipients, threadOf } from './form'
import type { Composition } from './state'

const autosaveDelayMs = 3000

/** Whoever still has an older state of this draft open goes on in one of their own, lest they undo what was written here. */
export const draftWritten = createWindowSignal<{ draftId: string }>('mail-draft-written')

function draftOf({ target, account, store }: Composition): MailDraft {
  const { form, draftId } = store.getState()
  const { to, cc, bcc } = shownRecipients(form)
  return {
    account_id: account.id,
    draft_id: draftId,
    to: addressesOf(to),
    cc: addressesOf(cc),
    bcc: addressesOf(bcc),
    subject: form.subject,
    body: '',
    body_html: form.body,
    quoted: form.quoted,
    attachments: form.attachments.length > 0 ? form.attachments : undefined,
    in_reply_to: threadOf(target).in_reply_to,
  }
}

export type DraftKeeper = ReturnType<typeof createDraftKeeper>

/** Keeps the one draft of a mail on the server. Saves take turns, since each needs the id that the one before was given. */
export function createDraftKeeper(composition: Composition) {
  const { target, account, store, notify } = composition
  const isSameUser = sameUserGuard()
  const key = target.unsavedKey ?? newMailKey(account)
  /** Nothing else leads back to it. */
  const staysHere = !account.special.drafts
  /** What lies here once the last changes are given up. */
  let former = target.unsavedKey ? target.draft : undefined
  let own = ownVersionsAt(key, target.draft)
  /** Its user was told that the draft was written on elsewhere. */
  let hasParted = false
  /** What the last answer called the draft. While a save has no answer, it may have another id. */
  let answeredId: string | null = null
  /** Whether the server shows a draft by its id as soon as it is saved. Where it doesn't, a missing one means nothing. */
  let isShownAtOnce: boolean | undefined
  /** The server has no such draft any more, and nothing was done here that would end it: the mail may have been sent. */
  let isMissing = false
  let isFirstAttempt = true
  let release = () => {}
  let stopListening = () => {}
  let isOpen = false
  let isComposing = false
  let missedSave = false
  let lastSave: Promise<unknown> = Promise.resolve()
  /** What the user changed and the server doesn't have yet. */
  let unsavedChanges = 0

  const keepOnDevice = () => keepUnsaved(key, hasContent(store.getState().form) ? draftOf(composition) : undefined, own)

  /** What was written on another device stays as it is, and the mail goes on in a draft of its own. */
  async function partFromOtherDevice() {
    const { draftId } = store.getState()
    // Another window that has taken the draft over may have sent it, too.
    const known = draftId ?? answeredId
    if (!known || staysHere) return
    const isOvertaken = await isWrittenElsewhere(known, own, (isThere) => {
      if (isShownAtOnce && !isThere && known === answeredId) isMissing = true
    })
    if (!isOvertaken || !draftId) return
    hasParted = true
    store.setState({ draftId: null })
    notify(writtenElsewhereText, 'warn')
  }

  const saveInTurn = oneAtATime(async () => {
    const { form, phase } = store.getState()
    missedSave = phase !== 'writing'
    if (missedSave || !hasContent(form)) return
    const saving = unsavedChanges
    const draft = draftOf(composition)
    const current = partFromOtherDevice().then(() => ({ ...draft, draft_id: store.getState().draftId }))
    const draftId = await saveDraft(current, (sent) => {
      if (!isSameUser()) throw new UserChangedError()
      answeredId = null
      own = withVersion(own, sent)
      // Also when no answer comes, whoever opens the mail next has to know this version.
      if (unsavedChanges > 0 && !staysHere) keepOnDevice()
    })
    answeredId = draftId
    if (draftId && isShownAtOnce === undefined && isOpen && !staysHere)
      void isWrittenElsewhere(draftId, own, (isThere) => {
        isShownAtOnce = isThere
      })
    store.setState({ draftId, savedAt: formatHalfDayTime(new Date()) })
    takeBackFailures(key)
    if (draftId && saving > 0) draftWritten.send({ draftId })
    // It may be open again by now, with newer words under the same key.
    if (staysHere && !isOpen) return
    former = staysHere && (saving > 0 || former) ? { ...draft, draft_id: draftId } : undefined
    if (unsavedChanges === saving) {
      unsavedChanges = 0
      keepUnsaved(key, former, own)
    } else if (unsavedChanges > 0) keepOnDevice()
  })

  function save(onFailure: (failure: unknown) => void): Promise<void> {
    const saved = saveInTurn().catch(onFailure)
    lastSave = saved
    // One that waits for its turn has not come to `saveDraft` yet.
    noteSave(saved)
    return saved
  }
  const saveNow = () => save((failure) => noteFailure(key, notify(`임시저장 실패: ${errorMessage(failure)}`, 'error')))

  const autosave = debounce(() => {
    if (!isComposing) void save((failure) => console.warn('[mail] the draft was not saved', failure))
  }, autosaveDelayMs)

  /** The mail was sent or deleted. */
  function forget() {
    autosave.cancel()
    unsavedChanges = 0
    keepUnsaved(key)
    takeBackFailures(key)
  }

  return {
    scheduleSave: autosave.schedule,
    /** After each change by the user. */
    noteChange() {
      unsavedChanges += 1
      keepOnDevice()
      autosave.schedule()
    },
    /** At its user's wish, also without a change. */
    saveNow() {
      unsavedChanges += 1
      return saveNow()
    },
    /** Afterwards `draftId` names the draft that goes with the mail. Answers false where its user has to know something first. */
    async settle() {
      hasParted = false
      await lastSave
      await partFromOtherDevice()
      if (hasParted) autosave.schedule()
      // A later one may follow a send from here that got no answer.
      const isStopped = isMissing && isFirstAttempt
      isFirstAttempt = false
      if (isStopped) notify('임시보관함에 없는 메일입니다. 이미 보냈을 수 있으니 확인하고 다시 눌러 주세요.', 'warn')
      return !hasParted && !isStopped && isSameUser()
    },
    /** Makes up for a save that fell due during a send that came to nothing. */
    catchUp() {
      if (missedSave) autosave.schedule()
    },
    /** Half a syllable is not worth saving. */
    setComposing(composing: boolean) {
      isComposing = composing
      if (!composing) autosave.schedule()
    },
    /** Drops what was changed since the last save. */
    giveUp() {
      autosave.cancel()
      unsavedChanges = 0
      keepUnsaved(key, former, own)
    },
    forget,
    /** Never fails: the window closes either way. */
    async discard() {
      store.setState({ phase: 'ended' })
      await lastSave
      forget()
      await partFromOtherDevice()
      const { draftId } = store.getState()
      try {
        if (draftId) await mailApi().drafts.delete(draftId)
      } catch (failure) {
        console.warn('[mail] the draft was not deleted', failure)
      }
    },
    open() {
      isOpen = true
      release = holdMail(key)
      stopListening = draftWritten.listen(({ draftId }) => {
        if (store.getState().draftId === draftId) store.setState({ draftId: null })
      })
      autosave.schedule()
    },
    /** Saves the changes that the autosave still owes. What stays here can be opened again at once. */
    async close() {
      isOpen = false
      autosave.cancel()
      if (unsavedChanges > 0 && !staysHere && isSameUser()) await saveNow()
      stopListening()
      release()
    },
  }
}
