/*
 * Draws the buttons over a reply, with useActionProps deciding which of them appear. Copy, memo
 * and edit run handlers from that hook; pin and delete end in reply-actions, delete after a
 * ConfirmPopover was confirmed. The component keeps no state.
 */
import { Copy, Pencil, Trash2 } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { keptRights } from '~/messaging/actions/available-actions'
import { PinButton } from '~/messaging/actions/PinButton'
import { MemoButton } from '~/messaging/memos/MemoButton'
import { type RowActionsProps, useActionProps } from '~/messaging/message/RowActions'
import { ReactionPicker } from '~/messaging/reactions/ReactionPicker'
import '~/messaging/actions/message-tools.css'
import { deleteReply, toggleReplyPin } from './reply-actions'

/** What can be done with a reply, as small buttons over its upper right corner. */
export function ReplyTools(props: RowActionsProps) {
  const { message: reply, selfUserTag, hasMemo, isPinned, canReact, canMemo, canPin, canEdit, canDelete, ...tools } = useActionProps(props)
  // Needs a text to copy, and must come out as a real boolean, since includes(true) below would
  // pass over a string.
  const canCopy = tools.canCopy && Boolean(reply.body || reply.title)
  // Null instead of a box without buttons. A new button needs its flag in this list, or it stays
  // away when it is the only one allowed.
  if (![canReact, canCopy, canMemo, canPin, canEdit, canDelete].includes(true)) return null
  // PinButton hands wasPinned back on confirming, and toggleReplyPin gets that value instead of
  // isPinned. The text of keptRights follows the delete description directly, so a space between
  // them has to come from keptRights.
  return (
    <div className="message-tools absolute -top-3 right-3 z-1 flex items-center rounded-8 bg-sheet p-0.5 shadow-2">
      {canReact && <ReactionPicker message={reply} selfTag={selfUserTag} />}
      {canCopy && (
        <IconButton size="small" label="복사" onClick={tools.onCopy}>
          <Copy />
        </IconButton>
      )}
      {canMemo && <MemoButton hasMemo={hasMemo} onClick={tools.onOpenMemo} />}
      {canPin && (
        <PinButton
          isPinned={isPinned}
          label="고정"
          question="이 답글을 고정할까요?"
          consequence="채널 상단 고정 목록에 추가됩니다."
          onConfirm={(wasPinned) => toggleReplyPin(reply, wasPinned, selfUserTag)}
        />
      )}
      {canEdit && (
        <IconButton size="small" label="답글 수정" onClick={tools.onStartEdit}>
          <Pencil />
        </IconButton>
      )}
      {canDelete && (
        <ConfirmPopover
          title="답글 삭제"
          description={`모든 수신자의 화면에서도 본문이 사라지고 '삭제된 답글' 로 표시됩니다.${keptRights(reply)}`}
          onConfirm={() => deleteReply(reply)}
        >
          <IconButton size="small" label="답글 삭제">
            <Trash2 />
          </IconButton>
        </ConfirmPopover>
      )}
    </div>
  )
}
