/*
 * Saves, finds and discards drafts. A save turns the request into a letter for the drafts folder
 * and keeps the request's fields beside it, so that reopening a draft returns what was sent and
 * not something parsed from the mail. Saves and deletions announce the drafts folder silently.
 * Sending a mail discards its draft through the same function as the delete route.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import type { Context } from '../../../../context'
import { Refusal } from '../../../../refusal'
import { textOf } from '../../../../request-fields'
import { accountAsked, deskAsked } from '../post/finding'
import { writeLetter } from '../post/letter'
import { type Mail, special } from '../post/mailbox'
import type { PostOffice } from '../post/post-office'
import type { Account } from '../post/records'
import { attachedFiles, outgoingMail } from './outgoing'

const draftsOf = (account: Account) => account.mailbox.list(special.drafts)
/**
 * An id that is missing or of another type matches nothing, as the comparison is strict. Mails in
 * the folder without draft data are passed over.
 */
const draftIn = (account: Account, id: unknown) => draftsOf(account).find(({ draft }) => draft && draft.id === id)
/**
 * The two ids come after the saved fields, so they win over any that the request itself contained.
 */
const draftRecord = (account: Account, mail: Mail | undefined) =>
  mail?.draft ? { ...mail.draft.fields, account_id: account.id, draft_id: mail.draft.id } : null

/**
 * An unknown id is no error here: a mail may be sent without ever having been saved.
 */
export function discardDraft(office: PostOffice, account: Account, id: unknown): void {
  const mail = draftIn(account, id)
  if (!mail) return
  mail.deleted = true
  office.announce(account.mailbox, special.drafts, 'silent')
}

/** A draft is a mail of the drafts folder that keeps its uid from save to save. */
export function draftRoutes(context: Context): void {
  const { app, world } = context

  // The request names just the draft, so the accounts of the desk are searched for the one that
  // holds it.
  async function draftAsked(request: FastifyRequest) {
    const { office, desk, fields } = await deskAsked(context, request)
    const account = desk.accounts.find((account) => draftIn(account, fields.id))
    if (!account) throw new Refusal(404, '임시저장된 메일을 찾을 수 없습니다.')
    return { office, account, id: fields.id }
  }

  app.post('/api/v1/mail/drafts', async (request) => {
    const { office, account, fields } = await accountAsked(context, request)
    const content = {
      text: textOf(fields.body) ?? '',
      html: textOf(fields.body_html) ?? '',
      files: attachedFiles(world, fields.attachments),
    }
    // The letter is complete before the mailbox is touched, so a save refused for a missing
    // attachment leaves the former draft as it was.
    const writing = outgoingMail(world, account, fields, content)
    const letter = writeLetter(writing)
    // Without a known draft_id a new mail is filed; otherwise the existing one is changed in
    // place.
    const mail = draftIn(account, fields.draft_id) ?? account.mailbox.file(special.drafts, letter, { seen: true })
    // The first save makes the id and later saves keep it, so the editor can go on using the one
    // it got.
    const draft = { id: mail.draft?.id ?? randomUUID(), fields }
    Object.assign(mail, { letter, draft, time: writing.date })
    office.announce(account.mailbox, special.drafts, 'silent')
    return { draft_id: draft.id }
  })

  // Translates a mail's uid into its draft. A missing or non-numeric uid becomes NaN, which equals
  // nothing, so the answer is null and not a 404.
  app.get('/api/v1/mail/drafts/resolve', async (request) => {
    const { account, fields } = await accountAsked(context, request)
    const mail = draftsOf(account).find(({ uid }) => uid === Number(fields.uid))
    return { draft: draftRecord(account, mail) }
  })

  app.get('/api/v1/mail/drafts/:id', async (request) => {
    const { account, id } = await draftAsked(request)
    return { draft: draftRecord(account, draftIn(account, id)) }
  })

  app.delete('/api/v1/mail/drafts/:id', async (request) => {
    const { office, account, id } = await draftAsked(request)
    discardDraft(office, account, id)
    return { ok: true }
  })
}
