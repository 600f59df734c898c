/*
 * Draws the card of a message by choosing a component for the card's type. Mail and file cards get
 * the message's text as a memo above them, forwarded messages and cameras take it as a property,
 * and the other cards leave it out. Clicks on reports, library items, shared screens and mirrored
 * phones go to the functions in card-openers, whereas a shared password opens a dialog that is
 * kept in local state here.
 */
import { type JSX, useState } from 'react'
import { KitLanguage } from '~/foundation/i18n/kit-texts'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import { renderMessageBody } from '~/foundation/text/markdown'
import { AndroidMirrorMessageCard } from '~/messaging/cards/AndroidMirrorMessageCard'
import { CameraCard } from '~/messaging/cards/CameraCard'
import { ForwardedMessageCard } from '~/messaging/cards/ForwardedMessageCard'
import { LibraryItemCard } from '~/messaging/cards/LibraryItemCard'
import { ReportCard } from '~/messaging/cards/ReportCard'
import { ScreenShareMessageCard } from '~/messaging/cards/ScreenShareMessageCard'
import { SharedPasswordCard } from '~/messaging/cards/SharedPasswordCard'
import { VaultFileCard } from '~/messaging/cards/VaultFileCard'
import { MailCard } from '~/messaging/mail-card/MailCard'
import type { AnyCard, ScreenSharePayload, SecretCard } from '~/platform/bridge/card-records'
import { DocRequestCard } from '~/requests/cards/documents/DocRequestCard'
import { AckRequestCard } from '~/requests/cards/notices/AckRequestCard'
import { openAndroidMirrorFromCard, openInventoryItem, openReport, openScreenShareFromCard } from './card-openers'

/**
 * The dynamic import leaves the viewer's module unloaded until this loader runs, so showing the
 * card alone does not need it.
 */
const SharedSecretViewer = onDemand(async () => (await import('~/vault/SharedSecretViewer')).SharedSecretViewer, 'dialog')

interface MessageCardViewProps {
  card: AnyCard
  /** The message's own text: the comment on a forwarded message, the caption of a camera, the memo on a mail or file. */
  text: string
}

/**
 * The wrappers sit outside the choice of card, so they hold for every type alike.
 */
export function MessageCardView({ card, text }: MessageCardViewProps) {
  return (
    <RowBoundary record={card} className="px-0">
      <KitLanguage koreanOnly>
        <Card card={card} text={text} />
      </KitLanguage>
    </RowBoundary>
  )
}

/**
 * There is no default branch on purpose of the types: with strict null checks, a type added to
 * `AnyCard` without a case here fails to compile, because the function could then end without an
 * element.
 */
function Card({ card, text }: MessageCardViewProps): JSX.Element {
  switch (card.type) {
    case 'doc_request':
      return <DocRequestCard docRequest={card.record} />
    case 'ack_request':
      return <AckRequestCard ackRequest={card.record} />
    case 'mail_card':
      // A mail without a subject is compared with the fallback title instead, so a text that is
      // just that word is not repeated above the card.
      return (
        <>
          <Memo text={text} withoutMemo={card.record.subject || '메일'} />
          <MailCard card={card.record} />
        </>
      )
    case 'vault_file':
      // If the file has no name, there is nothing to compare with, and any text that is not blank
      // is shown as a memo.
      return (
        <>
          <Memo text={text} withoutMemo={card.record.name} />
          <VaultFileCard file={card.record} />
        </>
      )
    case 'inventory_item':
      return <LibraryItemCard item={card.record} onOpen={() => openInventoryItem(card.record)} />
    case 'forwarded':
      return <ForwardedMessageCard forward={card.record} comment={text} />
    case 'report':
      return <ReportCard report={card.record} onOpen={() => openReport(card.record)} />
    case 'screen_share':
      // Needs a component of its own, since it reads the app store with a hook to learn whose
      // device is sharing.
      return <ScreenShare share={card.record} />
    case 'android_mirror':
      return <AndroidMirrorMessageCard mirror={card.record} onOpen={() => openAndroidMirrorFromCard(card.record)} />
    case 'secret':
      return <SharedPassword secret={card.record} />
    case 'camera':
      return <CameraCard camera={card.record} caption={text} />
  }
}

/** What somebody wrote to a mail or file as they shared it. Without a memo its title was sent, which the card shows anyway. */
function Memo({ text, withoutMemo }: { text: string; withoutMemo: string | undefined }) {
  // Both sides are trimmed before they are compared: for a file named "plan.pdf" the text "
  // plan.pdf " gives nothing, while "plan.pdf, page 2" is shown in full.
  if (!text.trim() || text.trim() === withoutMemo?.trim()) return null
  return <div className="max-w-170 whitespace-pre-wrap">{renderMessageBody(text)}</div>
}

function ScreenShare({ share }: { share: ScreenSharePayload }) {
  // The check for a present id matters: while the settings are not there and the share names no
  // device, both sides would be undefined, and the equality alone would take the share for the
  // user's own.
  const isOwnShareDevice = useAppStore(({ settings }) => Boolean(share.sharer_device_id) && settings?.device_id === share.sharer_device_id)
  return (
    <ScreenShareMessageCard
      share={share}
      isOwnShareDevice={isOwnShareDevice}
      onOpen={() => openScreenShareFromCard(share, isOwnShareDevice)}
    />
  )
}

function SharedPassword({ secret }: { secret: SecretCard }) {
  // The viewer is mounted only while this is true, so closing it throws away its state and the
  // next opening starts afresh.
  const [open, setOpen] = useState(false)
  return (
    <>
      <SharedPasswordCard secret={secret} onOpen={() => setOpen(true)} />
      {open && <SharedSecretViewer secret={secret} onClose={() => setOpen(false)} />}
    </>
  )
}
