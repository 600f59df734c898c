import { deliverMessage } from '~/foundation/conversations/deliver-message'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import type { MailCardPayload } from '~/platform/bridge/card-records'

/** Shows a mail's card in a channel, and fails unless the post is confirmed. The card's summary is the server's to add. */
export async function postMailCard(channel: string, card: MailCardPayload, text: string | undefined): Promise<void> {
  const { card_id, subject, from_name, from_addr, date, preview, has_attach, attach_count } = card
  const mail_card = { card_id, subject, from_name, from_addr, date, preview, has_attach, attach_count }
  const outcome = await deliverMessage({ channel, body: text || '메일', msg_type: 'mail_card', mail_card })
  if (outcome.kind === 'unconfirmed') throw new Error(unconfirmedSendText)
}
