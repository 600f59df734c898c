/*
 * Lays out one mail from top to bottom: heading, action buttons, channel registration, the notice
 * about remote pictures, attachments and body. The one thing it remembers is whether the user
 * allowed remote pictures; the rest comes from its owner and goes back through callbacks. The
 * outer component keys the inner one by uid and folder, so a change of either drops that
 * permission.
 */
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { useIsNarrow } from '~/foundation/window/viewport'
import type { ChannelRegistration, MailMessage } from '~/platform/bridge/tool-records/mail'
import type { ImageResolvers } from '../frame/images'
import { type AttachmentActions, AttachmentStrip } from './AttachmentStrip'
import { MailHtmlFrame } from './MailHtmlFrame'
import { type MailActions, ReaderActions } from './ReaderActions'
import { ReaderHeading } from './ReaderHeading'
import { RegistrationBar } from './RegistrationBar'

/**
 * Joins the props of the button row and the attachment strip, so that an action added to either
 * can be passed through without being named here.
 */
interface MailReaderViewProps extends MailActions, AttachmentActions {
  msg: MailMessage
  onToggleFlag(flagged: boolean): void
  resolveCidImage?: ImageResolvers['resolveCid']
  resolveRemoteImageUrl?: ImageResolvers['resolveRemoteUrl']
  /**
   * Both null and undefined mean that no registration is known, and the bar is left out.
   */
  channelReg?: ChannelRegistration | null
  onOpenChannel?(slug: string): void
}

/** Draws one mail and hands every action to its owner. */
export function MailReaderView(props: MailReaderViewProps) {
  // Another mail starts afresh: above all, it is never drawn with the remote pictures that the last one was allowed.
  return <Reader key={`${props.msg.uid} ${props.msg.folder_path}`} {...props} />
}

/**
 * What is not named here, the folder role included, stays in `actions` and is handed whole to both
 * the button row and the attachment strip; each picks out what it knows.
 */
function Reader({ msg, onToggleFlag, resolveCidImage, resolveRemoteImageUrl, channelReg, onOpenChannel, ...actions }: MailReaderViewProps) {
  const isNarrow = useIsNarrow()
  // Starts blocked and goes one way: nothing sets it back to false while the same mail is shown.
  // Once true, it removes the notice and lets the body load its remote pictures.
  const [showRemote, setShowRemote] = useState(false)
  return (
    <article className="flex min-h-0 flex-1 flex-col overflow-y-auto">
      <header className="shrink-0 border-line border-b px-5 py-3 narrow:px-4 narrow:pt-1">
        <ReaderHeading msg={msg} onToggleFlag={onToggleFlag} />
        <ReaderActions seen={msg.seen} actions={actions} />
      </header>
      {channelReg && <RegistrationBar registration={channelReg} onOpenChannel={onOpenChannel} />}
      {msg.has_remote_images && !showRemote && (
        <NoticeStrip
          level="warn"
          className="mx-5 mt-2 shrink-0 narrow:mx-4"
          action={
            <Button size="small" variant="plain" onClick={() => setShowRemote(true)}>
              {isNarrow ? '표시' : '이미지 표시'}
            </Button>
          }
        >
          {isNarrow ? '원격 이미지를 차단했습니다' : '개인정보 보호를 위해 원격 이미지를 차단했습니다.'}
        </NoticeStrip>
      )}
      <AttachmentStrip parts={msg.attachments} actions={actions} />
      {/* The gutter is kept free, or the scroll bar would narrow a mail that has just been fitted. */}
      <div className="min-h-40 flex-1 overflow-y-auto px-4 py-3 [scrollbar-gutter:stable] narrow:px-3">
        <MailHtmlFrame html={msg.html} showRemote={showRemote} resolveCid={resolveCidImage} resolveRemoteUrl={resolveRemoteImageUrl} />
      </div>
    </article>
  )
}
