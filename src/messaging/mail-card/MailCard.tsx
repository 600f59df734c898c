/*
 * Draws the card of a mail in a channel, with its summary in the footer. All that the card shows
 * comes from its payload; opening it only sets a flag, which mounts the dialog that loads the
 * whole mail by `card_id`.
 */
import { Mail, Paperclip } from 'lucide-react'
import { useState } from 'react'
import { CardAction, MessageCard } from '~/foundation/kit/cards/MessageCard'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { MailCardPayload } from '~/platform/bridge/card-records'
import { MailSummary } from './MailSummary'
import { formatMailCardDate } from './mail-card-date'

/**
 * Imported on demand, so the code of the dialog is not loaded along with the cards.
 */
const MailCardDialog = onDemand(async () => (await import('./MailCardDialog')).MailCardDialog, 'dialog')

/** A mail that was registered with the channel, and what the assistant makes of it. */
export function MailCard({ card }: { card: MailCardPayload }) {
  // The dialog is mounted only while this is true, so its own state starts afresh at each opening.
  const [open, setOpen] = useState(false)
  // `has_attach` alone brings the paper clip; a count of 0 or none leaves it without a number.
  const { card_id, subject, from_name, from_addr, date, preview, has_attach, attach_count } = card
  const sender = from_name || from_addr
  return (
    <>
      <MessageCard
        icon={<Mail size={18} />}
        title={subject || '(제목 없음)'}
        detail={[sender, formatMailCardDate(date)].filter(Boolean).join(' · ')}
        onOpen={() => setOpen(true)}
        footer={<MailSummary card={card} />}
      >
        {preview && <span className="mt-1 line-clamp-2 text-small text-soft">{preview}</span>}
        <span className="mt-1.5 flex items-center gap-3 font-semibold text-small">
          <CardAction>메일 보기</CardAction>
          {has_attach && (
            <span className="flex items-center gap-1 font-normal text-muted">
              <Paperclip size={12} role="img" aria-label="첨부" />
              {attach_count || null}
            </span>
          )}
        </span>
      </MessageCard>
      {open && <MailCardDialog cardId={card_id} onClose={() => setOpen(false)} />}
    </>
  )
}
