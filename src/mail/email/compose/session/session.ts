import { createSelectorStore } from '~/foundation/store/selector-store'
import { sameUserGuard } from '~/foundation/store/user-change'
import type { MailAccount } from '~/platform/bridge/tool-records/mail'
import type { Notify } from '../../notify'
import { type AttachStep, forwardSteps, uploadSteps } from '../attachments/add-attachments'
import type { ComposeTarget } from '../compose-target'
import { createDraftKeeper } from './drafts'
import { type ComposeForm, initialForm } from './form'
import { sendMail } from './send'
import type { ComposeState } from './state'

/** What a draft keeps. */
const draftFields = ['to', 'cc', 'bcc', 'toText', 'ccText', 'bccText', 'subject', 'body', 'quoted', 'attachments']
/** A mail that differs only in these is the same mail, and must not arrive twice. */
const shareFields = ['sharePassword', 'shareOnce', 'shareTtlDays']
const exemptionFields = ['noChannel', 'reasonCode', 'reasonText']

export type EditForm = (change: Partial<ComposeForm>) => void
export type ComposeSession = ReturnType<typeof createComposeSession>

/** One mail from its first letter until it is sent or given up, with the races of saving, uploading and sending. */
export function createComposeSession(target: ComposeTarget, account: MailAccount, notifyUser: Notify) {
  const isSameUser = sameUserGuard()
  // What is still under way when its user signs out is none of the next one's business.
  const notify: Notify = (...notice) => (isSameUser() ? notifyUser(...notice) : undefined)
  const store = createSelectorStore<ComposeState>(() => ({
    form: initialForm(target, account),
    uploading: false,
    draftId: target.draft?.draft_id ?? null,
    phase: 'writing',
  }))
  const composition = { target, account, notify, store }
  const drafts = createDraftKeeper(composition)
  let lifetime = new AbortController()
  /** Batches of files on their way, and among them those that the user has added; the others come with a forwarded mail. */
  let batches = 0
  let uploads = 0
  let isEdited = false

  const awaitsFiles = () => uploads > 0 || (isEdited && batches > 0) || store.getState().awaitsPicture === true

  /** Answers whether the draft has changed. */
  function apply(change: Partial<ComposeForm>): boolean {
    const { form, sendId, fieldError } = store.getState()
    const before = new Map(Object.entries(form))
    const changed = Object.entries(change).flatMap(([name, value]) => (value === before.get(name) ? [] : name))
    if (changed.length === 0) return false
    store.setState({
      form: { ...form, ...change },
      sendId: changed.every((name) => shareFields.includes(name)) ? sendId : undefined,
      fieldError: changed.some((name) => exemptionFields.includes(name)) ? undefined : fieldError,
    })
    return changed.some((name) => draftFields.includes(name))
  }
  const edit: EditForm = (change) => {
    const { form } = store.getState()
    if (apply(change)) drafts.noteChange()
    isEdited ||= store.getState().form !== form
  }
  /** What comes with a forwarded mail is no work of its user's, and not worth a draft by itself. */
  const addForwarded: EditForm = (change) => {
    if (apply(change)) drafts.scheduleSave()
  }

  /** One file of a batch after the other; what answers after the window has closed is dropped. */
  async function attach(steps: AttachStep[], add = edit) {
    const { signal } = lifetime
    batches += 1
    store.setState({ uploading: true })
    for (const step of steps) {
      const outcome = await step()
      if (signal.aborted) break
      if ('notice' in outcome) notify(outcome.notice, outcome.kind)
      else add({ attachments: [...store.getState().form.attachments, outcome.attachment] })
    }
    batches -= 1
    // A smaller file that was dropped later may be there first.
    store.setState({ uploading: batches > 0 })
  }

  return {
    account,
    subscribe: store.subscribe,
    getState: store.getState,
    edit,
    clearFieldError: () => store.setState({ fieldError: undefined }),
    async addFiles(files: File[]) {
      uploads += 1
      await attach(uploadSteps(files))
      uploads -= 1
    },
    /** Whether closing the window would leave behind a file or picture of what the user has written. */
    awaitsFiles,
    /** The user has put nothing into it yet. */
    isUntouched: () => !isEdited && !awaitsFiles(),
    setComposing(composing: boolean) {
      // Taking the editor off the page ends a composition too.
      if (!lifetime.signal.aborted) drafts.setComposing(composing)
    },
    setAwaitsPicture: (awaitsPicture: boolean) => store.setState({ awaitsPicture }),
    saveDraft: drafts.saveNow,
    deleteDraft: drafts.discard,
    giveUp: drafts.giveUp,
    send: () => sendMail(composition, drafts),
    /** Call when the window appears, and the returned function when it goes: it saves what was not given up. */
    open(): () => void {
      lifetime = new AbortController()
      drafts.open()
      if (target.mode === 'forward' && target.source && !target.draft) void attach(forwardSteps(account.id, target.source), addForwarded)
      return () => {
        lifetime.abort()
        void drafts.close()
      }
    },
  }
}
