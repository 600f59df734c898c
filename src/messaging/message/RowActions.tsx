import type { ReactNode } from 'react'
import { useAppStore } from '~/foundation/store/app-store'
import type { AppState } from '~/foundation/store/state'
import { availableActions } from '~/messaging/actions/available-actions'
import { InlineMessageEditor } from '~/messaging/actions/InlineMessageEditor'
import { MessageActionBar, type MessageActionBarProps } from '~/messaging/actions/MessageActionBar'
import { MessageActionSheet } from '~/messaging/actions/MessageActionSheet'
import { useMessageMemo } from '~/messaging/memos/memo-store'
import type { MessageRecord } from '~/platform/bridge/records'

export interface RowActionsProps {
  message: MessageRecord
  isSelf: boolean
  onCopy(): void
  onOpenMemo(): void
  onStartEdit(): void
}

/** These are mounted on the few rows that someone deals with, so they may look up what a row itself does without. */
const isArchived = (state: AppState, slug: string | null) =>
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

export function RowActionSheet({ onClose, ...row }: RowActionsProps & { onClose(): void }) {
  const { archived: _, ...actions } = useActionProps(row)
  return <MessageActionSheet {...actions} onClose={onClose} />
}

/** Whether a long press on the row has anything to offer. */
export function hasRowActions(message: MessageRecord, isSelf: boolean): boolean {
  const archived = isArchived(useAppStore.getState(), message.channel_slug)
  return Object.values(availableActions(message, isSelf, archived)).includes(true)
}

/** The editor in place of the text, for as long as the message may still be changed. */
export function RowEditor({ message, isSelf, onClose, children }: Pick<RowActionsProps, 'message' | 'isSelf'> & EditorFrame) {
  const archived = useAppStore((state) => isArchived(state, message.channel_slug))
  return availableActions(message, isSelf, archived).canEdit ? <InlineMessageEditor message={message} onClose={onClose} /> : children
}

interface EditorFrame {
  onClose(): void
  /** What shows when the message can no longer be edited. */
  children: ReactNode
}
