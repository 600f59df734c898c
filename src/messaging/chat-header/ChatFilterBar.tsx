/*
 * Shows the message filters as tabs beside a button that marks everything read. It keeps no state:
 * the chosen filter and the counts come from the parent, which is told of each choice and must
 * pass the new filter back.
 */
import { CheckCheck } from 'lucide-react'
import { useT } from '~/foundation/i18n/provider'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'

export type MessageFilter = 'all' | 'unread' | 'high'

interface ChatFilterBarProps {
  filter: MessageFilter
  /**
   * A count for "all" is required by the type, but its tab shows none.
   */
  counts: Record<MessageFilter, number>
  onFilterChange(filter: MessageFilter): void
  onMarkAllReadClick(): void
}

/**
 * The unread count serves twice, as the number on its tab and to disable the button at 0.
 */
export function ChatFilterBar({ filter, counts, onFilterChange, onMarkAllReadClick }: ChatFilterBarProps) {
  const t = useT()
  return (
    <div className="flex shrink-0 items-center justify-between gap-3 border-line border-b px-5 pb-2 narrow:px-4">
      <SegmentedTabs
        items={[
          { key: 'all', label: t('message.tabAll') },
          { key: 'unread', label: t('message.tabUnread'), count: counts.unread },
          { key: 'high', label: t('message.tabHigh'), count: counts.high },
        ]}
        selected={filter}
        onSelect={onFilterChange}
        className="min-w-0 shrink"
      />
      <button
        type="button"
        disabled={counts.unread === 0}
        onClick={onMarkAllReadClick}
        className="flex h-7 shrink-0 items-center gap-1.5 rounded-6 px-2 font-medium text-small text-soft transition-colors enabled:hover:bg-hover disabled:opacity-50 narrow:h-10"
      >
        <CheckCheck size={14} strokeWidth={2} />
        {t('message.markAllRead')}
      </button>
    </div>
  )
}
