/*
 * Offers a message's actions as large rows in a bottom sheet. The sheet has two steps, the list of
 * actions and the question before a deletion, and one flag switches between them. Most rows act
 * and then close the sheet; deletion only moves on to the question. The permissions arrive as
 * props, and forwarding and conversion are not among the rows.
 */
import { Copy, MessageSquareText, Pencil, Pin, StickyNote, Trash2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { BottomSheet } from '~/foundation/kit/dialogs/BottomSheet'
import { Layer } from '~/foundation/kit/layers/Layer'
import { useAppStore } from '~/foundation/store/app-store'
import { ReactionPicker } from '~/messaging/reactions/ReactionPicker'
import { keptRights } from './available-actions'
import { deleteChatMessage } from './change-message'
import type { MessageActionProps } from './MessageActionBar'
import { toggleMessagePin } from './pin-message'

/**
 * The sheet does not hide itself. `onClose` has to make the owner stop rendering it.
 */
type MessageActionSheetProps = MessageActionProps & { onClose(): void }

/** What can be done with a message, for fingers: opened by a long press on it. */
export function MessageActionSheet(props: MessageActionSheetProps) {
  const { message, onClose } = props
  const [isConfirming, setConfirming] = useState(false)
  // Closing the layer goes back one step, from the question to the list and only then out.
  // Dismissing the bottom sheet itself skips this and closes from either step.
  const goBack = () => (isConfirming ? setConfirming(false) : onClose())
  return (
    <Layer kind="modal" onClose={goBack}>
      <BottomSheet role="dialog" aria-modal="true" aria-label="메시지 작업" onDismiss={onClose}>
        {isConfirming ? (
          <div className="p-4">
            <p className="text-[15px] text-body">이 메시지를 삭제할까요? 모든 수신자 화면에서 본문이 사라집니다.{keptRights(message)}</p>
            <div className="mt-4 flex justify-end gap-2">
              <Button onClick={() => setConfirming(false)}>취소</Button>
              <Button
                variant="danger"
                onClick={() => {
                  // Not awaited, since `deleteChatMessage` marks the message as deleted at once
                  // and reports a failure in a toast. The sheet need not stay open for the answer.
                  void deleteChatMessage(message)
                  onClose()
                }}
              >
                삭제
              </Button>
            </div>
          </div>
        ) : (
          <Actions {...props} onDelete={() => setConfirming(true)} />
        )}
      </BottomSheet>
    </Layer>
  )
}

/**
 * `onDelete` is kept apart from the closing rows because its question appears in this same sheet.
 * The reaction row does not close the sheet from here either. The permissions and the remaining
 * callbacks stay together in `props`.
 */
function Actions({ message, selfUserTag, isPinned, onClose, onDelete, ...props }: MessageActionSheetProps & { onDelete(): void }) {
  // Builds a click handler: the outer call happens during render, the inner one on the tap. The
  // result of `act` is ignored, so a pin change that still waits for the server goes on after the
  // sheet has closed. If `act` throws at once, the sheet stays open.
  const thenClose = (act: () => unknown) => () => {
    act()
    onClose()
  }
  return (
    <div className="px-2 pb-2">
      {props.canReact && (
        // The button reaches over the whole row.
        <div className="relative flex h-11 items-center gap-1 px-0.5 text-[15px] *:[button]:static *:[button]:after:absolute *:[button]:after:inset-0">
          <ReactionPicker message={message} selfTag={selfUserTag} />
          이모지 반응
        </div>
      )}
      {props.canReply && (
        <ActionSheetRow
          icon={<MessageSquareText />}
          label="답글 (스레드)"
          onClick={thenClose(() => useAppStore.getState().openThread(message.id))}
        />
      )}
      {props.canCopy && <ActionSheetRow icon={<Copy />} label="복사" onClick={thenClose(props.onCopy)} />}
      {props.canMemo && (
        <ActionSheetRow
          icon={<StickyNote />}
          label={props.hasMemo ? '메모 편집' : '나만 보는 메모'}
          onClick={thenClose(props.onOpenMemo)}
        />
      )}
      {props.canPin && (
        <ActionSheetRow
          icon={<Pin />}
          label={isPinned ? '고정 해제' : '고정'}
          onClick={thenClose(() => toggleMessagePin(message, isPinned, selfUserTag))}
        />
      )}
      {props.canEdit && <ActionSheetRow icon={<Pencil />} label="수정" onClick={thenClose(props.onStartEdit)} />}
      {props.canDelete && <ActionSheetRow icon={<Trash2 />} label="삭제" danger onClick={onDelete} />}
    </div>
  )
}

interface ActionSheetRowProps {
  icon: ReactNode
  label: string
  danger?: boolean
  onClick(): void
}

/**
 * The click handler sits on the whole row, not just on its label or icon. Without `danger` the
 * icon gets its own softer colour; with it, only the red text colour is set.
 */
function ActionSheetRow({ icon, label, danger = false, onClick }: ActionSheetRowProps) {
  return (
    <button
      type="button"
      onClick={onClick}
      className={classes(
        'flex h-11 w-full items-center gap-3 rounded-6 px-2.5 text-left text-[15px] active:bg-press *:[svg]:size-5',
        danger ? 'text-rose-700' : 'text-body *:[svg]:text-soft',
      )}
    >
      {icon}
      {label}
    </button>
  )
}
