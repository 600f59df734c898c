/*
 * Takes a mail from the click on send to its registration in channels. `sendMail` moves the phase
 * from "writing" through "checking" to "ended", or back to "writing" on failure, while `attempt`
 * does the steps between: check, confirm, settle the draft, build the request, send. Notices of
 * failed attempts are shared by all mails of the page, so that a later success can withdraw them.
 */
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { type RegistrationPayload, validateChannelTargets } from '~/foundation/pickers/target-picker/channel-registration'
import { takeBackToast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import type { MailSendRequest } from '~/platform/bridge/tool-records/mail-writing'
import { readOutgoingCleaner } from '../../outgoing/cleaner'
import { addressesOf } from '../../recipients/addresses'
import { mailApi } from '../../service'
import type { DraftKeeper } from './drafts'
import { shownRecipients } from './form'
import { registerSentMail } from './register-sent-mail'
import { newClientSendId, sendRequestOf } from './send-request'
import type { ComposeState, Composition, FieldError } from './state'

type Check = { warning: string; fieldError?: FieldError } | { registration: RegistrationPayload }

/**
 * Gives the first problem only. Recipients come before uploads, and the channel targets come last
 * because their result carries the registration that the request needs.
 */
function check({ form, uploading, awaitsPicture }: ComposeState): Check {
  const recipients = shownRecipients(form)
  if (recipients.to.length === 0) return { warning: '받는사람을 입력하세요' }
  const invalid = Object.values(recipients).flatMap((entries) => entries.filter(({ valid }) => !valid))
  if (invalid.length > 0) return { warning: `올바르지 않은 주소: ${addressesOf(invalid).join(', ')}` }
  if (uploading || awaitsPicture) return { warning: '첨부 업로드가 끝나면 보낼 수 있어요' }
  const result = validateChannelTargets(form)
  return result.ok ? { registration: result.payload } : { warning: result.error, fieldError: result }
}

/** The notices of attempts that failed. A mail may be closed after one, and sent from its draft. */
let failures: { store: Composition['store']; notice: number }[] = []

/**
 * "Error invoking remote method 'x': Error: timeout" loses first the wrapper, then the leading
 * "Error: ", and is shown as "timeout".
 */
function reportFailure(failure: unknown, { store, notify }: Composition): void {
  // The desktop host wraps the server's words in its own.
  const text = errorMessage(failure, failure instanceof Error ? '알 수 없는 오류' : undefined)
    .replace(/^Error invoking remote method '[^']*':\s*/, '')
    .replace(/(?<=^|:\s+)Error:\s+/g, '')
    .trim()
  // This answer is shown as a warning and is not recorded in `failures`, so a later success leaves
  // it standing.
  if (text.includes('발송 처리 중')) notify(text, 'warn')
  else {
    const notice = notify(`발신 실패: ${text || '알 수 없는 오류'}`, 'error')
    if (notice !== undefined) failures.push({ store, notice })
  }
}

/** They stay until somebody closes them, and would have a mail sent twice that has gone by now. */
function takeBackFailures({ store }: Composition): void {
  const { draftId } = store.getState()
  // A mail reopened from its draft has another store but the same draft id. Two ids of null must
  // not match, or unsaved mails would withdraw each other's notices.
  const isOfThisMail = (other: Composition['store']) => other === store || (draftId !== null && other.getState().draftId === draftId)
  for (const failure of failures) if (isOfThisMail(failure.store)) takeBackToast(failure.notice)
  failures = failures.filter((failure) => !isOfThisMail(failure.store))
}

async function attempt(composition: Composition, drafts: DraftKeeper): Promise<boolean> {
  const { store, notify } = composition
  // What is checked is also what is sent: this form is used to the end, even if the store changes
  // during the waits below.
  const { form } = store.getState()
  const checked = check(store.getState())
  if ('warning' in checked) {
    if (checked.fieldError) store.setState({ fieldError: checked.fieldError })
    notify(checked.warning, 'warn')
    return false
  }
  store.setState({ fieldError: undefined })
  if (!form.subject.trim() && !(await askConfirmation({ title: '제목이 없습니다. 그래도 보내시겠습니까?' }))) return false

  // Kept in the store, so another try after a failure goes out under the same id.
  const sendId = store.getState().sendId ?? newClientSendId()
  // Has to come before `settle`: outside "writing" no new save starts, so the draft id can't
  // change under the request.
  store.setState({ phase: 'sending', sendId })
  if (!(await drafts.settle())) return false
  let request: MailSendRequest
  try {
    // Inside the `try`, so that a cleaner that fails to load is reported like a failed send. The
    // draft id is read only now, as `settle` may have cleared it.
    const mail = sendRequestOf(composition, form, checked.registration, await readOutgoingCleaner())
    request = { ...mail, draft_id: store.getState().draftId, client_send_id: sendId }
    await mailApi().message.send(request)
  } catch (failure) {
    reportFailure(failure, composition)
    return false
  }
  // The window may close before the mail is registered.
  drafts.forget()
  takeBackFailures(composition)
  notify('메일을 보냈습니다', 'success')
  await registerSentMail(request, notify)
  return true
}

/** Checks, sends and registers the mail, and answers whether it went out. If not, everything stays for another try. */
export async function sendMail(composition: Composition, drafts: DraftKeeper): Promise<boolean> {
  const { store } = composition
  // The phase changes before the first `await`, so a second click finds it changed and sends
  // nothing.
  if (store.getState().phase !== 'writing') return false
  store.setState({ phase: 'checking' })
  let isSent = false
  try {
    isSent = await attempt(composition, drafts)
  } finally {
    store.setState({ phase: isSent ? 'ended' : 'writing' })
  }
  // Forgotten once more, because changes noted during the registration would have scheduled
  // another save.
  if (isSent) drafts.forget()
  else drafts.catchUp()
  return isSent
}
