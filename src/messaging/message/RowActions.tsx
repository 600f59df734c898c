import { type PointerEvent, type ReactNode, useEffect, useState } from 'react'
import { handBackDraft } from '~/foundation/drafts/hand-back'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import type { AppState } from '~/foundation/store/state'
import { isCoarsePointer, isNarrow } from '~/foundation/window/viewport'
import { availableActions } from '~/messaging/actions/available-actions'
import { editDraftKey, InlineMessageEditor } from '~/messaging/actions/InlineMessageEditor'
import { useLongPress } from '~/messaging/actions/long-press'
import { MessageActionBar, type MessageActionBarProps } from '~/messaging/actions/MessageActionBar'
import { useMessageMemo } from '~/messaging/memos/memo-store'
import type { MessageRecord } from '~/platform/bridge/records'
import { useHoverTools } from './hover-tools'
import { RowMemo } from './RowMemo'

const MessageActionSheet = onDemand(async () => (await import('~/messaging/actions/MessageActionSheet')).MessageActionSheet, 'dialog')

export interface RowActionsProps {
  message: MessageRecord
  isSelf: boolean
  onCopy(): void
  onOpenMemo(): void
  onStartEdit(): void
}

interface RowOptions extends Pick<RowActionsProps, 'message' | 'isSelf' | 'onCopy'> {
  /** The tools under the pointer or the focus. */
  renderTools(actions: RowActionsProps): ReactNode
}

/** The ways from a message's row to its actions, by pointer, keyboard and finger, and what they open. */
export function useRowActions({ renderTools, ...row }: RowOptions) {
  const { message, isSelf } = row
  const [isEditing, setEditing] = useState(false)
  const [isMemoOpen, setMemoOpen] = useState(false)
  const [isSheetOpen, setSheetOpen] = useState(false)
  const memo = useMessageMemo(message.id)
  const tools = useHoverTools()
  const longPress = useLongPress(() => setSheetOpen(true))
  const actions = { ...row, onOpenMemo: () => setMemoOpen(true), onStartEdit: () => setEditing(true) }

  return {
    /** For the row's element. */
    handlers: {
      ...longPress,
      ...tools.handlers,
      onPointerDown: (event: PointerEvent) => {
        // A tablet, or a phone on its side, has the wide layout and nothing that hovers.
        if ((isNarrow() || isCoarsePointer()) && hasRowActions(message, isSelf)) longPress.onPointerDown(event)
      },
      onPointerLeave: (event: PointerEvent) => {
        longPress.onPointerLeave(event)
        tools.handlers.onPointerLeave()
      },
    },
    tools: tools.shown && (
      <span className="contents" onClickCapture={tools.keep}>
        {renderTools(actions)}
      </span>
    ),
    /** The message's text, or the editor in its place. */
    editable: (text: ReactNode) =>
      isEditing ? (
        <RowEditor message={message} isSelf={isSelf} onClose={() => setEditing(false)}>
          {text}
        </RowEditor>
      ) : (
        text
      ),
    memo: (memo || isMemoOpen) && <RowMemo message={message} memo={memo} dialogOpen={isMemoOpen} onDialogChange={setMemoOpen} />,
    sheet: isSheetOpen && <RowActionSheet {...actions} onClose={() => setSheetOpen(false)} />,
  }
}

// What follows is mounted on the few rows that someone deals with, so it may look up what a row itself does without.

export const isArchived = (state: AppState, slug: string | null) =>
  slug !== null && state.channels.some((channel) => channel.slug === slug && channel.archived)

/** What the row's tools need to know, and what they may offer. */
export function useActionProps({ message, isSelf, ...commands }: RowActionsProps) {
  const archived = useAppStore((state) => isArchived(state, message.channel_slug))
  const selfUserTag = useAppStore((state) => state.settings?.user_tag ?? null)
  const hasMemo = Boolean(useMessageMemo(message.id))
  const flags = availableActions(message, isSelf, archived)
  return { message, archived, selfUserTag, hasMemo, isPinned: Boolean(message.pinned_at), ...flags, ...commands }
}

export function RowActionBar({
  variant,
  channelName,
  ...row
}: RowActionsProps & { variant: MessageActionBarProps['variant']; channelName: string | null }) {
  const { archived, ...actions } = useActionProps(row)
  return <MessageActionBar {...actions} readOnly={archived} sourceChannelName={channelName} variant={variant} />
}

function RowActionSheet({ onClose, ...row }: RowActionsProps & { onClose(): void }) {
  const { archived: _, ...actions } = useActionProps(row)
  return <MessageActionSheet {...actions} onClose={onClose} />
}

/** Whether a long press on the row has anything to offer. */
function hasRowActions(message: MessageRecord, isSelf: boolean): boolean {
  const archived = isArchived(useAppStore.getState(), message.channel_slug)
  return Object.values(availableActions(message, isSelf, archived)).includes(true)
}

interface RowEditorProps {
  message: MessageRecord
  isSelf: boolean
  onClose(): void
  /** What shows once the message can no longer be edited. */
  children: ReactNode
}

function RowEditor({ message, isSelf, onClose, children }: RowEditorProps) {
  const archived = useAppStore((state) => isArchived(state, message.channel_slug))
  const { canEdit } = availableActions(message, isSelf, archived)
  const { draftOfGone } = useKitTexts()
  useEffect(() => {
    if (!canEdit) handBackDraft(editDraftKey(message.id), draftOfGone)
  }, [canEdit, message.id, draftOfGone])
  return canEdit ? <InlineMessageEditor message={message} onClose={onClose} /> : children
}
