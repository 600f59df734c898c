import type { TargetValidationResult } from '~/foundation/pickers/target-picker/channel-registration'
import type { SelectorStore } from '~/foundation/store/selector-store'
import type { MailAccount } from '~/platform/bridge/tool-records/mail'
import type { Notify } from '../../notify'
import type { ComposeTarget } from '../compose-target'
import type { ComposeForm } from './form'

/** What is wrong with the registration, and in which field. */
export type FieldError = Omit<Extract<TargetValidationResult, { ok: false }>, 'ok'>

export interface ComposeState {
  form: ComposeForm
  fieldError?: FieldError
  /** Files are being uploaded, or fetched from the mail that is forwarded. */
  uploading: boolean
  /** A picture of the body is being uploaded; the mail would leave without it. */
  awaitsPicture?: boolean
  draftId: string | null
  /** The time of the last good save, as it is shown. */
  savedAt?: string
  /** "checking" lasts from the press until the request goes out; "ended" is a mail that was sent or thrown away. */
  phase: 'writing' | 'checking' | 'sending' | 'ended'
  /** Made for the first attempt and kept until the mail changes, so that the server knows a repeat. */
  sendId?: string
}

/** What the steps of writing one mail share. */
export interface Composition {
  target: ComposeTarget
  account: MailAccount
  notify: Notify
  store: SelectorStore<ComposeState>
}
