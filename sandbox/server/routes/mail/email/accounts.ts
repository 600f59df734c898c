/*
 * Keeps the mail accounts on a person's desk: lists, tests, adds, changes and removes them, and
 * reports their folders and their size. Request fields are first read into a `Login` with
 * defaults, and the post office then gives its verdict before the login is stored. Accounts are
 * changed in place on the desk, and answers go through `accountRecord`, which leaves the password
 * out. A removed account moves to `removedAccounts`, from where the archive still reads its
 * mailbox.
 */
import { randomUUID } from 'node:crypto'
import { refuseGuests } from '../../../company/rights'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, isFields, requiredText, textOf } from '../../../request-fields'
import { isoTime } from '../../../world/iso-time'
import { accountAsked, deskAsked, foldersOf } from './post/finding'
import { type Mail, special } from './post/mailbox'
import type { PostOffice } from './post/post-office'
import { type Account, type Login, noTextBlock, type TextBlock } from './post/records'

/**
 * Never throws: a missing port becomes NaN and is left for `verdictsOn` to judge.
 */
const serverOf = (fields: Fields) => ({ host: textOf(fields.host) ?? '', port: Number(fields.port) })

/**
 * Unknown or missing choices fall back to imap and to encrypted connections: `secure` is off for
 * imap only with an explicit false, and smtp uses ssl unless `starttls` is named. The address is
 * lowercased here, which the duplicate check on adding relies on.
 */
function readLogin(fields: Fields): Login {
  const [imap, smtp] = [fieldsOf(fields.imap), fieldsOf(fields.smtp)]
  return {
    email: requiredText(fields, 'email').toLowerCase(),
    username: textOf(fields.username) ?? '',
    password: textOf(fields.password) ?? '',
    protocol: fields.protocol === 'pop3' ? 'pop3' : 'imap',
    imap: { ...serverOf(imap), secure: imap.secure !== false },
    smtp: { ...serverOf(smtp), secure: smtp.secure === 'starttls' ? 'starttls' : 'ssl' },
  }
}

/**
 * `enabled` needs an explicit true, while the two occasions count as chosen unless they are
 * explicitly false.
 */
function readTextBlock({ enabled, html, on_new, on_reply }: Fields): TextBlock {
  return { enabled: enabled === true, html: textOf(html) ?? '', on_new: on_new !== false, on_reply: on_reply !== false }
}

function accepted(office: PostOffice, login: Login): Login {
  const { imap, smtp } = office.verdictsOn(login)
  // If both servers fail, only the imap error is told.
  const error = imap.error ?? smtp.error
  if (error) throw new Refusal(400, `메일: ${error}`)
  return login
}

function accountRecord(office: PostOffice, account: Account) {
  // The rest of the login is spread into the answer, so a secret field added to `Login` must be
  // taken out here too.
  const { password: _, ...login } = account.login
  return {
    ...login,
    id: account.id,
    display_name: account.displayName,
    state: office.isConnected(account) ? 'connected' : 'authError',
    special: login.protocol === 'pop3' ? { sent: special.sent } : special,
    signature: account.signature,
    header: account.header,
  }
}

const bytesOf = (mails: Mail[]) => mails.reduce((sum, { letter }) => sum + letter.size, 0)

export function accountRoutes(context: Context): void {
  const { app, world, asker } = context

  app.get('/api/v1/mail/accounts', async (request) => {
    const { office, desk } = await deskAsked(context, request)
    return { accounts: desk.accounts.map((account) => accountRecord(office, account)) }
  })

  app.post('/api/v1/mail/accounts/test', async (request) => {
    refuseGuests(asker(request))
    const { office, fields } = await deskAsked(context, request)
    return office.verdictsOn(readLogin(fields))
  })

  app.post('/api/v1/mail/accounts', async (request) => {
    refuseGuests(asker(request))
    const { office, desk, fields } = await deskAsked(context, request)
    const login = accepted(office, readLogin(fields))
    // Comes after the verdict, so a login that fails gets 400 even when its address is already on
    // the desk.
    if (desk.accounts.some((account) => account.login.email === login.email)) throw new Refusal(409, '이미 연결된 계정입니다.')
    const account: Account = {
      id: randomUUID(),
      displayName: textOf(fields.display_name) || login.email,
      login,
      signature: noTextBlock,
      header: noTextBlock,
      mailbox: office.mailboxAt(login.email),
      unannounced: new Map(),
    }
    desk.accounts.push(account)
    return { account: accountRecord(office, account) }
  })

  app.patch('/api/v1/mail/accounts/:account', async (request) => {
    const { office, account, fields } = await accountAsked(context, request)
    // A change of name, signature or header alone does not put the login to the test again.
    if (['protocol', 'imap', 'smtp', 'password'].some((name) => name in fields)) {
      const { email, username } = account.login
      // The stored login fills what the request omits, so a new password alone keeps both servers.
      // A given `imap` or `smtp` replaces its whole object, though: without a host in it, the old
      // host is not kept. Address and username come last, so a request cannot change them.
      // `accepted` throws before the assignment, which leaves the old login in force.
      account.login = accepted(office, readLogin({ ...account.login, ...fields, email, username }))
    }
    account.displayName = textOf(fields.display_name) || account.displayName
    if (isFields(fields.signature)) account.signature = readTextBlock(fields.signature)
    if (isFields(fields.header)) account.header = readTextBlock(fields.header)
    return { account: accountRecord(office, account) }
  })

  app.delete('/api/v1/mail/accounts/:account', async (request) => {
    const { desk, account } = await accountAsked(context, request)
    desk.accounts = desk.accounts.filter((other) => other !== account)
    // Marks how far the history reached at removal. With 12 mails in it, the archive takes the
    // first 12 and ignores what the mailbox receives later.
    desk.removedAccounts.push({ ...account, archivedUpTo: account.mailbox.history.length })
    return { ok: true }
  })

  app.get('/api/v1/mail/accounts/:account/folders', async (request) => {
    const { account } = await accountAsked(context, request)
    const folders = foldersOf(account).map((folder) => {
      const mails = account.mailbox.list(folder.path)
      return { ...folder, total: mails.length, unseen: mails.filter(({ seen }) => !seen).length }
    })
    return { folders }
  })

  app.get('/api/v1/mail/accounts/:account/usage', async (request) => {
    const { office, account } = await accountAsked(context, request)
    const held = foldersOf(account).map(({ path }) => ({ path, mails: account.mailbox.list(path) }))
    const all = held.flatMap(({ mails }) => mails)
    const bytes = bytesOf(all)
    // Counts UTF-8 bytes, not characters: a Hangul syllable takes three.
    const textBytes = all.reduce((sum, { letter }) => sum + Buffer.byteLength(letter.text), 0)
    const attachmentBytes = bytesOf(all.filter(({ letter }) => letter.attachmentCount > 0))
    return {
      origin: {
        method: account.login.protocol === 'pop3' ? 'stat' : 'scan',
        partial: false,
        folders: held.map(({ path, mails }) => ({ path, bytes: bytesOf(mails), messages: mails.length })),
        computed_at: isoTime(world.now()),
        bytes,
      },
      stale: !office.isConnected(account),
      local: { db_bytes: textBytes, attach_bytes: attachmentBytes, messages: all.length, bytes: textBytes + attachmentBytes },
    }
  })
}
