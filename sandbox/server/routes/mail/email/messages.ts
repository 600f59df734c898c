/*
 * Answers the client's mail requests: asking for new mail, paging, searching, opening a letter,
 * and changing its marks or its folder. The handlers get their account or mail from accountAsked
 * or mailAsked, which throw a Refusal when it can't be found, and then work on the live Mail
 * objects of the account's mailbox. A move marks the old entry as deleted and files the same
 * letter anew, so the uid changes and the answer has to carry the new one.
 */
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { limitOf, textOf } from '../../../request-fields'
import { isoTime } from '../../../world/iso-time'
import { accountAsked, folderIn, foldersOf, mailAsked, mailsIn, refuseWithoutLogin } from './post/finding'
import { mentions, openLetter, previewOf } from './post/letter'
import { type Mail, special } from './post/mailbox'

const pageSize = 50

/**
 * Takes only what the letter already holds and doesn't call bytes(), so listing composes no MIME.
 * Absent values become null because JSON would drop undefined keys.
 */
function summaryOf({ uid, letter, seen, flagged, answered }: Mail) {
  return {
    uid,
    subject: letter.subject,
    from: letter.from ?? null,
    date: isoTime(letter.date),
    seen,
    flagged,
    answered,
    has_attach: letter.attachmentCount > 0,
    preview: previewOf(letter.text),
    message_id: letter.messageId ?? null,
  }
}

/**
 * Relies on the newest-first order of list(). With uids 9, 7, 4 and uid 7, the index is 1 and the
 * slice starts at 2, which leaves 4. A missing or unknown uid gives index -1, so the slice starts
 * at 0 and the whole list comes back; that is how the first page is made.
 */
const olderThan = (mails: Mail[], uid: unknown) => mails.slice(mails.findIndex((mail) => mail.uid === Number(uid)) + 1)

/** Listing, reading, flagging and moving. */
export function messageRoutes(context: Context): void {
  const { app } = context

  app.post('/api/v1/mail/sync', async (request) => {
    const { office, account, fields } = await accountAsked(context, request)
    refuseWithoutLogin(office, account)
    const folder = folderIn(account, fields.folder)
    // Reading the count also clears it, so the next sync reports only what came since. A refused
    // login throws before this and leaves the count as it was.
    const newCount = account.unannounced.get(folder) ?? 0
    account.unannounced.delete(folder)
    return { newCount }
  })

  app.get('/api/v1/mail/messages', async (request) => {
    const { account, fields } = await accountAsked(context, request)
    const mails = olderThan(mailsIn(account, fields.folder), fields.before)
    return { messages: mails.slice(0, limitOf(fields.limit, pageSize, Number.POSITIVE_INFINITY)).map(summaryOf) }
  })

  // All mail is at hand, so the next page counts as added whether or not it was listed before.
  app.post('/api/v1/mail/messages/load-older', async (request) => {
    const { account, fields } = await accountAsked(context, request)
    // With 70 older mails it answers 50, with 20 it answers 20.
    return { added: Math.min(olderThan(mailsIn(account, fields.folder), fields.before_uid).length, pageSize) }
  })

  app.get('/api/v1/mail/search', async (request) => {
    const { office, account, fields } = await accountAsked(context, request)
    if (fields.scope === 'imap') refuseWithoutLogin(office, account)
    // The 'imap' scope searches the one named folder; any other covers every folder that the
    // account shows, for POP3 just INBOX and the sent mail.
    const searched = fields.scope === 'imap' ? [folderIn(account, fields.folder)] : foldersOf(account).map(({ path }) => path)
    const query = textOf(fields.q) ?? ''
    const hits = account.mailbox.list().filter(({ folder, letter }) => searched.includes(folder) && mentions(letter, letter.text, query))
    return { messages: hits.slice(0, limitOf(fields.limit, 60)).map((mail) => ({ ...summaryOf(mail), folder_path: mail.folder })) }
  })

  app.get('/api/v1/mail/message', async (request) => {
    const { mail } = await mailAsked(context, request)
    const { to, cc, replyTo, references, html, text, hasRemoteImages, parts } = await openLetter(mail.letter)
    // The part ids count from 1 in the order of parsing and include pictures inside the body,
    // which has_attach leaves out.
    const attachments = parts.map(({ filename, bytes, mime, isInline, cid }, index) => ({
      partId: String(index + 1),
      filename,
      size: bytes.length,
      mime,
      disposition: isInline ? 'inline' : 'attachment',
      contentId: cid ? `<${cid}>` : null,
    }))
    const content = { to, cc, reply_to: replyTo ?? null, references, html, text, has_remote_images: hasRemoteImages, attachments }
    return { message: { ...summaryOf(mail), folder_path: mail.folder, ...content } }
  })

  app.post('/api/v1/mail/messages/flag', async (request) => {
    const { mail, fields } = await mailAsked(context, request)
    // Only real booleans change a mark; a field that is left out keeps it.
    if (typeof fields.seen === 'boolean') mail.seen = fields.seen
    if (typeof fields.flagged === 'boolean') mail.flagged = fields.flagged
    return { ok: true }
  })

  app.post('/api/v1/mail/messages/move', async (request) => {
    const { office, account, mail, fields } = await mailAsked(context, request)
    refuseWithoutLogin(office, account)
    // The target is looked up before move runs, so an unknown folder is refused while the mail
    // still lies in its old place.
    return { ok: true, uid: account.mailbox.move(mail, folderIn(account, fields.target_folder)).uid }
  })

  app.post('/api/v1/mail/messages/delete', async (request) => {
    const { office, account, mail, fields } = await mailAsked(context, request)
    refuseWithoutLogin(office, account)
    // A POP3 account shows no trash folder, so there the mail is only marked as deleted, as with a
    // purge or a mail already in the trash.
    if (fields.purge === true || mail.folder === special.trash || account.login.protocol === 'pop3') {
      mail.deleted = true
      return { trashed: false }
    }
    return { trashed: true, trashFolder: special.trash, trashUid: account.mailbox.move(mail, special.trash).uid }
  })

  app.post('/api/v1/mail/messages/restore', async (request) => {
    const { office, account, fields } = await accountAsked(context, request)
    refuseWithoutLogin(office, account)
    const trashed = mailsIn(account, fields.trash_folder)
    // The message id is the fallback when the uid finds nothing. Its truthiness check keeps a
    // letter without an id from matching a request without one.
    const mail =
      trashed.find(({ uid }) => uid === fields.uid) ??
      trashed.find(({ letter }) => letter.messageId && letter.messageId === fields.message_id)
    if (!mail) throw new Refusal(404, '휴지통에서 메일을 찾을 수 없습니다.')
    return { ok: true, uid: account.mailbox.move(mail, folderIn(account, fields.target_folder)).uid }
  })
}
