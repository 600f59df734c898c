/*
 * Shows a message's reactions as chips with a count, followed by the picker for adding one.
 * Pressing a chip toggles the reader's own reaction: adding happens at once, taking it back asks
 * first. The chips hold no state of their own; counts and tags come from the message, and names
 * for the tooltip from the people profiles.
 */
import { classes } from '~/foundation/kit/classes'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { usePeopleFields } from '~/foundation/people/profiles'
import { entryOf } from '~/foundation/store/entry-of'
import type { MessageRecord, Reaction, UserProfile } from '~/platform/bridge/records'
import { ReactionPicker } from './ReactionPicker'
import { toggleReaction } from './toggle-reaction'

interface MessageReactionsProps {
  message: MessageRecord
  selfTag: string | null
  /** Offers the picker also while there are no reactions. */
  showAddWhenEmpty?: boolean
}

export function MessageReactions({ message, selfTag, showAddWhenEmpty = false }: MessageReactionsProps) {
  const reactions = message.reactions ?? []
  // Once there is a reaction, the picker is shown whatever the flag says.
  if (reactions.length === 0 && !showAddWhenEmpty) return null
  return (
    <div className="flex flex-wrap items-center gap-1.5">
      {reactions.map((reaction) => (
        <ReactionChip
          key={reaction.emoji}
          reaction={reaction}
          selfTag={selfTag}
          onToggle={() => toggleReaction(message, reaction.emoji, selfTag)}
        />
      ))}
      <ReactionPicker message={message} selfTag={selfTag} variant="inline" />
    </div>
  )
}

interface ReactionChipProps {
  reaction: Reaction
  selfTag: string | null
  onToggle(): Promise<void>
}

function ReactionChip({ reaction, selfTag, onToggle }: ReactionChipProps) {
  const { emoji, count, user_tags } = reaction
  // Without a known tag for the reader no chip counts as theirs, so a press goes straight to the
  // toggle.
  const isMine = selfTag !== null && user_tags.includes(selfTag)
  const names = usePeopleFields((state) => reactorNames(user_tags, selfTag, state.profiles))
  const chip = (
    <button
      type="button"
      aria-pressed={isMine}
      aria-label={`${emoji} 반응 ${count}개${isMine ? ' (내 반응 — 클릭 시 취소)' : ''}`}
      {...tooltip(isMine ? `${names} · 클릭하면 내 반응 취소` : names)}
      onClick={isMine ? undefined : onToggle}
      className={classes(
        'inline-flex h-5.5 items-center gap-1.5 rounded-full border px-2 font-semibold text-small transition-colors narrow:h-7.5 narrow:px-2.5',
        isMine
          ? 'border-accent-line bg-indigo-50 text-accent-ink hover:bg-indigo-100'
          : 'border-line text-soft hover:bg-hover active:bg-press',
      )}
    >
      <span className="leading-none narrow:text-[15px]">{emoji}</span>
      {count}
    </button>
  )
  // The reader's own chip has no click handler. The popover wraps it and calls the same toggle on
  // confirmation; a handler on the button too would skip the question.
  if (!isMine) return chip
  return (
    <ConfirmPopover
      variant="default"
      placement="bottom-start"
      title="내 반응을 취소할까요?"
      confirmLabel="반응 취소"
      cancelLabel="유지"
      onConfirm={onToggle}
    >
      {chip}
    </ConfirmPopover>
  )
}

const maxNames = 8

/** Who reacted, for the tooltip: "나, 박하린 외 3명". */
export function reactorNames(tags: readonly string[], selfTag: string | null, profiles: Record<string, UserProfile>): string {
  // Keeps the order of the tags and falls back to the tag itself where no display name is known.
  // Ten tags give eight names and "외 2명". The reader appears as "나" only when among the first
  // eight, and is otherwise part of the count.
  const names = tags.slice(0, maxNames).map((tag) => (tag === selfTag ? '나' : entryOf(profiles, tag)?.display_name || tag))
  const others = tags.length - names.length
  return names.join(', ') + (others > 0 ? ` 외 ${others}명` : '')
}
