/*
 * Lists mail accounts and their folders from the server and passes on the event of new mail.
 */
import type { MailAccount, MailBridge, MailFolder } from '~/platform/bridge/namespaces/mail'
import { restGet } from '~/platform/rest'
import { pickList } from '../answers'
import { localEvent } from '../core/events'

export const mail: { accounts: Pick<MailBridge['accounts'], 'list'> } & Pick<MailBridge, 'folders' | 'onNewMail'> = {
  accounts: {
    list: async () => pickList<MailAccount>(await restGet('/api/v1/mail/accounts'), 'accounts'),
  },
  // The id is encoded to stay one segment of the path: 'a/b' is sent as 'a%2Fb'.
  folders: async (accountId) =>
    pickList<MailFolder>(await restGet(`/api/v1/mail/accounts/${encodeURIComponent(accountId)}/folders`), 'folders'),
  onNewMail: localEvent('mail:new'),
}
