import type { MailMessage } from '~/platform/bridge/tool-records/mail'
import type { MailDraft } from '~/platform/bridge/tool-records/mail-writing'

export type ComposeMode = 'new' | 'reply' | 'replyAll' | 'forward'

export interface ComposeTarget {
  mode: ComposeMode
  /** The mail that is answered or forwarded. */
  source?: MailMessage
  /** Plain text to start the body with. */
  presetBody?: string
  /** A saved draft to go on with, in mode "new". */
  draft?: MailDraft
  /** Where the draft lies on this device, which has it newer than the server or alone. */
  unsavedKey?: string
}
