import { BellOff } from 'lucide-react'
import type { ReactNode } from 'react'
import { CountPill } from '~/foundation/kit/CountPill'
import { classes } from '~/foundation/kit/classes'
import { openConversation } from '~/foundation/message-navigation'
import { useAppStore } from '~/foundation/store/app-store'
import { useIsNarrow } from '~/foundation/viewport'

interface ConversationRowProps {
  conversation: string
  icon: ReactNode
  label: string
  unread: number
  mentions?: number
  total?: number
  muted?: boolean
}

export function ConversationRow({ conversation, icon, label, unread, mentions = 0, total = 0, muted = false }: ConversationRowProps) {
  // A list that fills the screen has nothing open beside it.
  const isNarrow = useIsNarrow()
  const isOpen = useAppStore((state) => !isNarrow && state.view === 'channel' && state.currentChannel === conversation)
  const isUnread = unread > 0 && !muted
  return (
    <button
      type="button"
      aria-current={isOpen || undefined}
      onClick={() => openConversation(conversation)}
      className={classes(
        'flex h-7.5 w-full items-center gap-2.5 rounded-6 px-2 text-left transition-colors narrow:h-11 narrow:gap-3.5 narrow:text-title',
        isOpen ? 'bg-accent-tint font-semibold text-accent-ink' : 'hover:bg-hover active:bg-press',
        !isOpen && (isUnread ? 'font-medium text-ink' : 'text-soft narrow:font-normal'),
      )}
    >
      <span className={classes('grid w-4 shrink-0 place-items-center narrow:w-5', isOpen ? 'text-accent-ink' : 'text-faint')}>{icon}</span>
      <span className="truncate" title={label}>
        {label}
      </span>
      {muted && <BellOff size={14} className="text-faint" aria-label="알림 꺼짐" />}
      <span className="ml-auto flex shrink-0">
        <Counter unread={isUnread ? unread : 0} mentions={mentions} total={total} />
      </span>
    </button>
  )
}

/** One count, the one that matters most. */
function Counter({ unread, mentions, total }: { unread: number; mentions: number; total: number }) {
  if (mentions > 0) return <CountPill count={mentions} tone="mention" />
  if (unread > 0) {
    const label = `미읽음 ${unread}건`
    return <span role="img" aria-label={label} title={label} className="mx-1.5 block size-1.5 rounded-full bg-soft" />
  }
  return total > 0 && <span className="font-normal text-caption text-muted narrow:text-small">{total > 999 ? '999+' : total}</span>
}
