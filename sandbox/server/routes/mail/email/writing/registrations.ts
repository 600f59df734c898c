/*
 * Keeps account of how sent mails relate to channels. A send is registered either as linked, with
 * its targets, or as exempt, with a reason. Linking happens after the send, so a linked
 * registration starts as pending until the client reports how it went. The log and the lookup by
 * message read the same records that sending adds to the desk.
 */
import type { Context } from '../../../../context'
import { Refusal } from '../../../../refusal'
import { type Fields, fieldsOf, limitOf, textOf } from '../../../../request-fields'
import { isoTime } from '../../../../world/iso-time'
import { accountAsked, deskAsked } from '../post/finding'
import type { Registration, Sending } from '../post/records'

/**
 * The log names this many recipients and counts the rest: of five, three are listed and
 * recipient_count is 5.
 */
const listedRecipients = 3

/** A send names either its channels or the reason why it has none. */
export function readRegistration({ channel_targets, no_channel }: Fields): Registration {
  const targets = Array.isArray(channel_targets) ? channel_targets.map(fieldsOf) : []
  const exemption = fieldsOf(no_channel)
  const reasonCode = textOf(exemption.reason_code)
  // Targets and a reason exclude each other: having both, like having neither, ends in the refusal
  // below.
  if (targets.length > 0 && !reasonCode) return { kind: 'linked', targets, link_status: 'pending', link_error: null }
  if (targets.length === 0 && reasonCode)
    return { kind: 'exempt', reason_code: reasonCode, reason_text: textOf(exemption.reason_text) ?? null }
  throw new Refusal(400, '등록할 채널이나 「채널 없음」 사유 중 하나가 필요합니다.')
}

function logRecord({ sendId, letter, recipients, registration }: Sending) {
  return {
    ...registration,
    id: sendId,
    subject: letter.subject,
    created_at: isoTime(letter.date),
    recipients: recipients.slice(0, listedRecipients),
    recipient_count: recipients.length,
  }
}

export function registrationRoutes(context: Context): void {
  const { app } = context

  // Changes the registration inside the stored sending, so the log shows the outcome at once.
  // Exempt mails have no link to report on and get the same 404 as unknown ones. Any value of ok
  // other than true counts as a failure.
  app.post('/api/v1/mail/messages/channel-link-status', async (request) => {
    const { desk, fields } = await accountAsked(context, request)
    const registration = desk.sendings.find(({ sendId }) => sendId === fields.client_send_id)?.registration
    if (registration?.kind !== 'linked') throw new Refusal(404, '발송 기록을 찾을 수 없습니다.')
    registration.link_status = fields.ok === true ? 'posted' : 'failed'
    registration.link_error = textOf(fields.error) ?? null
    return { ok: true }
  })

  app.get('/api/v1/mail/channel-log', async (request) => {
    const { desk, fields } = await deskAsked(context, request)
    const sendings = desk.sendings.filter(({ registration }) => !fields.kind || registration.kind === fields.kind)
    // Sendings are stored in the order they were made, so they are reversed before the limit cuts
    // them; the other way round would return the oldest.
    return { log: sendings.toReversed().slice(0, limitOf(fields.limit, 20)).map(logRecord) }
  })

  app.get('/api/v1/mail/channel-log/by-message', async (request) => {
    const { desk, fields } = await accountAsked(context, request)
    return { registration: desk.sendings.find(({ letter }) => letter.messageId === fields.message_id)?.registration ?? null }
  })
}
