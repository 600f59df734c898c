/*
 * Puts the whole mail area onto one context: each group of routes registers its own paths there,
 * and the groups share their state through that context, not through this function. A new group
 * has to be called here, or its paths do not exist.
 */
import type { Context } from '../../../context'
import { accountRoutes } from './accounts'
import { archiveRoutes } from './archive'
import { attachmentRoutes } from './attachments/attachments'
import { policyRoutes } from './attachments/policy'
import { shareLinkRoutes } from './attachments/share-links'
import { cardRoutes } from './cards'
import { messageRoutes } from './messages'
import { mailPassword } from './post/logins'
import { answerSwitches } from './switches'
import { draftRoutes } from './writing/drafts'
import { registrationRoutes } from './writing/registrations'
import { sendingRoutes } from './writing/sending'

/** Mail without a mail protocol: the mailboxes are records of `post/`, and every mail in them is real MIME. */
export function routes(context: Context): void {
  accountRoutes(context)
  messageRoutes(context)
  draftRoutes(context)
  sendingRoutes(context)
  registrationRoutes(context)
  attachmentRoutes(context)
  policyRoutes(context)
  shareLinkRoutes(context)
  archiveRoutes(context)
  cardRoutes(context)
  answerSwitches(context)
  // Handed over as a function, so the sentence is only built when it is called.
  context.introduce('Mail', () => `every mailbox opens with the password "${mailPassword}"`)
}
