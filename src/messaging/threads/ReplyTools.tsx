/*
 * Draws the small buttons over a reply and leaves the choice of which appear to useActionProps.
 * Copy, memo and edit run handlers from that hook, while delete and pin go to reply-actions after
 * a ConfirmPopover was confirmed. PinButton holds a state of its own: the pin as it stood when its
 * icon was clicked, which decides both the wording and the call.
 */
import { Copy, Pencil, Pin, StickyNote, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { ConfirmPopover } from '~/foundation/kit/ConfirmPopover'
import { IconButton } from '~/foundation/kit/IconButton'
import { type RowActionsProps, useActionProps } from '~/messaging/message/RowActions'
import { ReactionPicker } from '~/messaging/reactions/ReactionPicker'
import type { MessageRecord } from '~/platform/bridge/records'
import '~/messaging/actions/message-tools.css'
import { deleteReply, toggleReplyPin } from './reply-actions'

/** What can be done with a reply, as small buttons over its upper right corner. */
export function ReplyTools(props: RowActionsProps) {
  const { message: reply, selfUserTag, hasMemo, isPinned, canReact, canMemo, canPin, canEdit, canDelete, ...tools } = useActionProps(props)
  // A reply of attachments alone has no text to copy. Boolean matters because the check below
  // looks for true itself: a body of "hi" would otherwise make canCopy "hi", which does not count.
  const canCopy = tools.canCopy && Boolean(reply.body || reply.title)
  // Without this, an empty box with its shadow would hang over a reply that allows nothing.
  if (![canReact, canCopy, canMemo, canPin, canEdit, canDelete].includes(true)) return null
  return (
    <div className="message-tools absolute -top-3 right-3 z-1 flex items-center rounded-8 bg-sheet p-0.5 shadow-2">
      {canReact && <ReactionPicker message={reply} selfTag={selfUserTag} />}
      {canCopy && (
        <IconButton size="small" label="복사" onClick={tools.onCopy}>
          <Copy />
        </IconButton>
      )}
      {canMemo && (
        <IconButton
          size="small"
          label={hasMemo ? '나만 보는 메모 편집' : '나만 보는 메모 추가'}
          onClick={tools.onOpenMemo}
          className={hasMemo ? 'text-amber-700!' : undefined}
        >
          <StickyNote />
        </IconButton>
      )}
      {canPin && <PinButton reply={reply} isPinned={isPinned} selfTag={selfUserTag} />}
      {canEdit && (
        <IconButton size="small" label="답글 수정" onClick={tools.onStartEdit}>
          <Pencil />
        </IconButton>
      )}
      {canDelete && (
        <ConfirmPopover
          title="답글 삭제"
          description="모든 수신자의 화면에서도 본문이 사라지고 '삭제된 답글' 로 표시됩니다."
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

/**
 * The icon follows isPinned as it is now, the question follows the copy taken at the click. With
 * isPinned false the click stores false, so confirming calls toggleReplyPin(reply, false, selfTag)
 * even if the pin has turned true since.
 */
function PinButton({ reply, isPinned, selfTag }: { reply: MessageRecord; isPinned: boolean; selfTag: string | null }) {
  // The pin changes while the question still waits for the server, and must not change the question.
  const [wasPinned, setWasPinned] = useState(isPinned)
  return (
    <ConfirmPopover
      variant="default"
      title={wasPinned ? '고정을 해제할까요?' : '이 답글을 고정할까요?'}
      description={wasPinned ? '채널 상단 고정 목록에서 제거됩니다.' : '채널 상단 고정 목록에 추가됩니다.'}
      confirmLabel={wasPinned ? '고정 해제' : '고정'}
      onConfirm={() => toggleReplyPin(reply, wasPinned, selfTag)}
    >
      <IconButton size="small" label={isPinned ? '고정 해제' : '고정'} active={isPinned} onClick={() => setWasPinned(isPinned)}>
        <Pin />
      </IconButton>
    </ConfirmPopover>
  )
}
