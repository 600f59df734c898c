/*
 * Wraps the mail part of the bridge for the rest of the mail code. Most functions make one request
 * and pass the answer through a reader, so callers get typed records instead of raw JSON. Moving a
 * mail also announces the folders it touched, and loading contacts repeats its request page by
 * page. Failures reach the caller, except where currentAccount has an account to fall back on.
 */
import { hostPart } from '~/platform/bridge/host-part'
import { fieldOf, fieldsOf, listOf, mustRead } from '~/platform/bridge/json-fields'
import type { ContactScope, MailBridge } from '~/platform/bridge/namespaces/mail'
import { type ContactRecord, readContactRecord } from '~/platform/bridge/tool-records/contacts'
import {
  type MailAccount,
  readMailAccount,
  readMailFolder,
  readMailMessage,
  readMailSearchHit,
  readMailSummary,
} from '~/platform/bridge/tool-records/mail'
import { foldersChanged } from './mail-updates'

export const inboxPath = 'INBOX'

/** A uid names a mail only within its account and folder. */
export interface MailLocation {
  accountId: string
  folder: string
  uid: number
}

/**
 * The host part is asked for at each call and not kept in a constant.
 */
export const mailApi = () => hostPart('mail')

/**
 * Gives false for a missing account, so callers need no check of their own.
 */
export const isPop3Account = (account: Partial<Pick<MailAccount, 'protocol'>> | null | undefined) => account?.protocol === 'pop3'

/** How the bridge's requests name a mail. */
export const mailKey = ({ accountId, folder, uid }: MailLocation) => ({ account_id: accountId, folder, uid })

export const listAccounts = async () => listOf(readMailAccount)(await mailApi().accounts.list())

/** The account as it is now, for a mail that begins with its signature; the one at hand when it can't be read. */
export async function currentAccount(id: string, atHand?: MailAccount): Promise<MailAccount> {
  // A failed request counts as an empty list when there is an account at hand; otherwise the
  // failure itself is passed on.
  const accounts = await listAccounts().catch((failure) => {
    if (atHand) return []
    throw failure
  })
  // The fresh account wins. The one at hand also serves when the list was read but does not
  // contain the id.
  const account = accounts.find((one) => one.id === id) ?? atHand
  if (!account) throw new Error('메일 계정을 찾을 수 없습니다')
  return account
}

export const listFolders = async (accountId: string) => listOf(readMailFolder)(await mailApi().folders(accountId))

export const listMessages = async (accountId: string, folder: string, limit: number) =>
  listOf(readMailSummary)(await mailApi().messages.list(accountId, folder, limit))

export const searchMessages = async (search: Parameters<MailBridge['search']>[0]) =>
  fieldOf('messages', listOf(readMailSearchHit))(await mailApi().search(search))

export const getMessage = async ({ accountId, folder, uid }: MailLocation) =>
  mustRead(readMailMessage, await mailApi().message.get(accountId, folder, uid))

export async function moveMail(mail: MailLocation, target: string): Promise<void> {
  // The message is sent only after the move has succeeded, and it names both folders, since one
  // loses a mail and the other gains it.
  await mailApi().message.move({ ...mailKey(mail), target_folder: target })
  foldersChanged.send({ accountId: mail.accountId, folders: [mail.folder, target] })
}

const contactsPerPage = 1000

/** All of one address book, or of both: an answer holds no more than a page. */
export async function loadContacts(scope?: ContactScope): Promise<ContactRecord[]> {
  // Keyed by id, so a contact that shows up on two pages is kept once, with its later record.
  const contacts = new Map<string, ContactRecord>()
  for (let offset = 0; ; offset += contactsPerPage) {
    const answer = await mailApi().contacts.search({ scope, limit: contactsPerPage, offset })
    // Keeps the entries as they came, because the length of the raw page tells whether another one
    // may follow.
    const page = listOf((contact) => contact)(fieldsOf(answer).contacts)
    const known = contacts.size
    for (const contact of listOf(readContactRecord)(page)) contacts.set(contact.id, contact)
    // A page that isn't full is the last: 2500 contacts take three requests, the third bringing
    // 500. Exactly 2000 also take three, the third being empty. The second condition ends the loop
    // when a full page brings no new id, which would otherwise go on forever if the same page kept
    // coming back.
    if (page.length < contactsPerPage || contacts.size === known) return [...contacts.values()]
  }
}
