import { Image } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { KitLanguage } from '~/foundation/i18n/kit-texts'
import { useT } from '~/foundation/i18n/provider'
import { classes } from '~/foundation/kit/classes'
import { DropZone } from '~/foundation/kit/fields/DropZone'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { keepClearOfCorner } from '~/foundation/toast/corner'
import { useIsCoarsePointer } from '~/foundation/window/viewport'
import { blocksSending, maxAttachments, uploadedRecords } from './attachments/attachment'
import { ComposerAttachmentChip } from './attachments/ComposerAttachmentChip'
import { ComposerField } from './ComposerField'
import { type ComposerDialog, ComposerToolbar } from './ComposerToolbar'
import { maxMessageLength, type SendMessage } from './draft'
import { focusNextFrame } from './field-editing'
import { SendButton } from './SendButton'
import { useSendKeyMode } from './send-key'
import { useMessageDraft } from './use-message-draft'

const FormatBar = onDemand(async () => (await import('./FormatBar')).FormatBar, 'piece')
const ComposerDialogs = onDemand(async () => (await import('./ComposerDialogs')).ComposerDialogs, 'dialog')
const ComposerHelpPanel = onDemand(async () => (await import('../composer-help/ComposerHelpPanel')).ComposerHelpPanel, 'dialog')
const SlashCommandPreview = onDemand(async () => (await import('../composer-help/SlashCommandPreview')).SlashCommandPreview, 'piece')
const CommandCompletion = onDemand(async () => (await import('../completion/CommandCompletion')).CommandCompletion, 'piece')

/** From here on people see how much room is left. */
const counterThreshold = maxMessageLength * 0.8

interface MessageComposerProps {
  /** A slug, or "dm:" and the peer's tag; null in the thread of a direct message. */
  conversationKey: string | null
  /** Whom or what the message reaches, as the empty field says it. */
  placeholderName: string
  /** Sends the message, and rejects when nothing was sent: the composer then gives text and files back. */
  onSend: SendMessage
  /** Goes below what is written whenever it is not null; `onDraftConsumed` then clears it. */
  draftValue?: string | null
  onDraftConsumed?(): void
  /** Offers to attach a password from the vault; the caller does everything else. */
  onAttachSecret?(): void
  /** What the text belongs to, where one conversation has several composers, as threads do. */
  persistScope?: string
}

/** The message field at the foot of a conversation. It stays mounted from one conversation to the next. */
export function MessageComposer(props: MessageComposerProps) {
  const t = useT()
  const { conversationKey, placeholderName, onSend, draftValue = null, onDraftConsumed, onAttachSecret } = props
  const persistScope = props.persistScope ?? `main:${conversationKey ?? ''}`
  const field = useRef<HTMLTextAreaElement>(null)
  const { draft, text, isSending, isLocked, attachments } = useMessageDraft(persistScope, field)
  const sendKeyMode = useSendKeyMode()
  const isTouch = useIsCoarsePointer()
  const [dialog, setDialog] = useState<ComposerDialog | null>(null)
  const [isFormatBarOpen, setIsFormatBarOpen] = useState(false)
  const [isHelpOpen, setIsHelpOpen] = useState(false)

  const takeDraftValue = useEffectEvent((value: string) => {
    const joined = text.trim() ? `${text.trimEnd()}\n${value}` : value
    draft.write(joined)
    focusNextFrame(field.current, [joined.length, joined.length])
    onDraftConsumed?.()
  })
  useEffect(() => {
    if (draftValue !== null) takeDraftValue(draftValue)
  }, [draftValue])

  async function submit() {
    const sending = draft.submit({ conversationKey, onSend })
    // At once, since people type on; when the answer comes they may be somewhere else.
    if (draft.getState().isSending) field.current?.focus()
    await sending
  }

  const isOverlong = text.length > maxMessageLength
  const hasContent = text.trim() !== '' || uploadedRecords(attachments).length > 0
  const canSend = hasContent && !isOverlong && !isSending && !blocksSending(attachments)
  const uploads = attachments.filter(({ uploading }) => uploading).length

  return (
    <div ref={keepClearOfCorner} data-message-field className="@container shrink-0">
      <DropZone
        hint={
          <>
            <Image size={18} />
            놓으면 첨부됩니다
          </>
        }
        onFiles={draft.tray.add}
        className={classes(
          'relative mx-3 mb-3 @min-[480px]:mx-4 @min-[480px]:mb-3.5 rounded-12 border bg-sheet transition-colors',
          'narrow:mx-3 narrow:mb-[max(12px,var(--spacing-safe-bottom))] narrow:rounded-16',
          isOverlong ? 'border-rose-500' : 'border-line-strong has-[textarea:focus]:border-accent-focus',
        )}
      >
        {text.startsWith('/') && <SlashCommandPreview value={text} />}
        {isFormatBarOpen && <FormatBar field={field} />}
        {attachments.length > 0 && (
          <ul className="flex flex-wrap gap-2 px-3 pt-3">
            {attachments.map((attachment) => (
              <ComposerAttachmentChip key={attachment.id} attachment={attachment} onRemove={() => draft.tray.remove(attachment.id)} />
            ))}
          </ul>
        )}
        <ComposerField
          ref={field}
          text={text}
          onChange={draft.write}
          placeholder={t('message.sendPlaceholder', { name: placeholderName })}
          isLocked={isLocked}
          sendKeyMode={sendKeyMode}
          isTouch={isTouch}
          onSubmit={submit}
          onFiles={draft.tray.add}
        />
        <div className="flex items-center gap-2 px-1.5 pb-1.5">
          <ComposerToolbar
            isFull={attachments.length >= maxAttachments}
            onFiles={draft.tray.add}
            onAttachSecret={onAttachSecret}
            canRequest={conversationKey !== null}
            onOpenDialog={setDialog}
            isFormatBarOpen={isFormatBarOpen}
            onToggleFormatBar={() => setIsFormatBarOpen((isOpen) => !isOpen)}
            isHelpOpen={isHelpOpen}
            onToggleHelp={() => setIsHelpOpen((isOpen) => !isOpen)}
          />
          <SendButton canSend={canSend} isSending={isSending} sendKeyMode={sendKeyMode} isTouch={isTouch} onClick={submit} />
        </div>
        <ComposerStatus uploads={uploads} length={text.length} />
      </DropZone>
      {text.trimStart().startsWith('/') && <CommandCompletion field={field} text={text} onChange={draft.write} />}
      {dialog && (
        <KitLanguage koreanOnly>
          <ComposerDialogs open={dialog} onClose={() => setDialog(null)} conversationKey={conversationKey} draft={draft} />
        </KitLanguage>
      )}
      {isHelpOpen && <ComposerHelpPanel sendKeyMode={sendKeyMode} touchPrimary={isTouch} onClose={() => setIsHelpOpen(false)} />}
    </div>
  )
}

/** Stands above the frame's right corner while there is something to wait for or to watch. */
function ComposerStatus({ uploads, length }: { uploads: number; length: number }) {
  const isCounting = length > counterThreshold
  if (uploads === 0 && !isCounting) return null
  return (
    <div className="absolute right-1 bottom-full mb-1 flex gap-2 rounded-6 bg-sheet/90 px-1.5 text-muted text-small">
      {uploads > 0 && (
        <span className="flex items-center gap-1.5">
          <Spinner size={12} />
          업로드 {uploads}
        </span>
      )}
      {isCounting && (
        <span className={classes(length > maxMessageLength && 'font-semibold text-rose-700')}>{maxMessageLength - length}</span>
      )}
    </div>
  )
}
