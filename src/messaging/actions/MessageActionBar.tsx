/*
 * Shows the permitted actions of one message as icon buttons. The caller decides most permissions
 * and passes them in, while forwarding and conversion are worked out here from the message itself.
 * Some buttons act at once or call back to the owner, pinning and deleting ask first, and
 * forwarding and conversion open a dialog kept in local state. With nothing permitted, the bar
 * renders nothing.
 */
import { Copy, FilePen, Forward, MessageSquareText, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import { MemoButton } from '~/messaging/memos/MemoButton'
import { ReactionPicker } from '~/messaging/reactions/ReactionPicker'
import type { MessageRecord } from '~/platform/bridge/records'
import { type AvailableActions, isConvertible, isForwardable, keptRights } from './available-actions'
import { deleteChatMessage } from './change-message'
import { forwardMessage } from './forward-message'
import { PinButton } from './PinButton'
import './message-tools.css'
import { toggleMessagePin } from './pin-message'

/**
 * The dialog's code is imported on demand, so a list full of action bars does not need it up
 * front. The callback picks the named export out of the loaded module.
 */
const TargetPickerDialog = onDemand(
  async () => (await import('~/foundation/pickers/target-picker/TargetPickerDialog')).TargetPickerDialog,
  'dialog',
)
const AckRequestDialog = onDemand(async () => (await import('~/requests/cards/notices/AckRequestDialog')).AckRequestDialog, 'dialog')

/**
 * Shared with the touch sheet, which takes the same permissions and callbacks. The flags must
 * already reflect the message's state and its author, as neither view checks them again.
 */
export interface MessageActionProps extends AvailableActions {
  message: MessageRecord
  isPinned: boolean
  hasMemo: boolean
  selfUserTag: string | null
  /**
   * Copying, memos and editing are left to the owner of the row; the bar only reports the click.
   */
  onCopy(): void
  onOpenMemo(): void
  onStartEdit(): void
}

/**
 * `readOnly` affects nothing here but the conversion. The inherited flags have to be computed with
 * the same archive state, or the bar would offer a mix of both.
 */
export interface MessageActionBarProps extends MessageActionProps {
  /** The message's channel is archived. */
  readOnly?: boolean
  /**
   * Only handed on to `forwardMessage`; null when the caller names no channel.
   */
  sourceChannelName?: string | null
  /** At the end of the header line, or over the row's corner where there is no header. */
  variant?: 'inline' | 'floating'
}

const places = {
  // Higher than the line it stands in, which must not grow when the pointer comes.
  inline: '-my-1 -mr-1 ml-auto shrink-0',
  floating: 'absolute -top-3.5 right-3.5 rounded-8 bg-sheet p-0.5 shadow-2',
}

/** What can be done with a message, as a row of small buttons. */
export function MessageActionBar(props: MessageActionBarProps) {
  const { message, selfUserTag, readOnly = false, sourceChannelName = null, variant = 'inline' } = props
  // One value for both dialogs, so they cannot be open together. It stands above the early return
  // because hooks must run on every render.
  const [dialog, setDialog] = useState<'forward' | 'request' | null>(null)
  const closeDialog = () => setDialog(null)

  // Recomputed on each render, so a deletion or an edit of the message changes the offer at once.
  const canForward = isForwardable(message)
  const canConvert = isConvertible(message, readOnly)
  const { canReact, canReply, canCopy, canMemo, canPin, canEdit, canDelete } = props
  // Avoids an empty box, which would show in the floating variant with its background and shadow.
  // A deleted message in an archived channel is such a case: it is not live, and the archive also
  // rules out the memo and the conversion.
  if (![canReact, canReply, canForward, canCopy, canMemo, canConvert, canPin, canEdit, canDelete].includes(true)) return null

  // Each dialog also depends on its permission, so it goes away if the message is deleted while it
  // is open. The extra `channel_slug` test adds no new condition, as `isConvertible` requires a
  // channel, but it narrows the type for the dialog.
  return (
    <div className={classes('message-tools flex items-center', places[variant])}>
      {canReact && <ReactionPicker message={message} selfTag={selfUserTag} />}
      {canReply && (
        <IconButton
          size="small"
          label="답글"
          {...tooltip('답글 (스레드로 처리 상태 묶기)')}
          onClick={() => useAppStore.getState().openThread(message.id)}
        >
          <MessageSquareText />
        </IconButton>
      )}
      {canForward && (
        <IconButton size="small" label="채널로 전달" onClick={() => setDialog('forward')}>
          <Forward />
        </IconButton>
      )}
      {canCopy && (
        <IconButton size="small" label="메시지 복사" onClick={props.onCopy}>
          <Copy />
        </IconButton>
      )}
      {canMemo && <MemoButton hasMemo={props.hasMemo} onClick={props.onOpenMemo} />}
      {canConvert && (
        <IconButton size="small" label="확인·서명 요청으로 전환" onClick={() => setDialog('request')}>
          <FilePen />
        </IconButton>
      )}
      {canPin && (
        <PinButton
          isPinned={props.isPinned}
          label="메시지 고정"
          question="이 메시지를 고정할까요?"
          consequence="채널 상단 고정 목록에 추가되어 멤버 모두에게 보입니다."
          onConfirm={(wasPinned) => toggleMessagePin(message, wasPinned, selfUserTag)}
        />
      )}
      {canEdit && (
        <IconButton size="small" label="메시지 수정" onClick={props.onStartEdit}>
          <Pencil />
        </IconButton>
      )}
      {canDelete && (
        <ConfirmPopover
          title="메시지 삭제"
          description={`모든 수신자의 화면에서도 본문이 사라지고 '삭제된 메시지' 로 표시됩니다.${keptRights(message)}`}
          onConfirm={() => deleteChatMessage(message)}
        >
          <IconButton size="small" label="메시지 삭제">
            <Trash2 />
          </IconButton>
        </ConfirmPopover>
      )}
      {dialog === 'forward' && canForward && (
        <TargetPickerDialog
          title="채널로 전달"
          subject={`message:${message.id}`}
          confirmLabel="전달"
          bodyPlaceholder="함께 보낼 메모 (선택)"
          onCancel={closeDialog}
          onConfirm={(slug, note) => forwardMessage(message, sourceChannelName, slug, note)}
        />
      )}
      {dialog === 'request' && canConvert && message.channel_slug && (
        <AckRequestDialog channelSlug={message.channel_slug} initialBody={message.body} onClose={closeDialog} onCreated={closeDialog} />
      )}
    </div>
  )
}
