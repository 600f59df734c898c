/*
 * Opens a popover of emojis for one message and hands the picked one to toggleReaction. The
 * element that was clicked is the only state: while it is set the popover is open and anchored to
 * it, and clearing it closes the popover. Which emojis appear pressed comes from the message's own
 * reactions, so the picker keeps no copy that could fall behind.
 */
import { SmilePlus } from 'lucide-react'
import { type MouseEvent, useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { Popover } from '~/foundation/kit/popups/Popover'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { MessageRecord } from '~/platform/bridge/records'
import { quickReactions, reactionEmojiGroups } from './emojis'
import { toggleReaction } from './toggle-reaction'

interface ReactionPickerProps {
  message: MessageRecord
  /**
   * While this is null no emoji is marked as the user's own, and a pick ends in toggleReaction's
   * sign-in toast without a request.
   */
  selfTag: string | null
  /** An icon button among other tools, or a round one at the end of the reactions. */
  variant?: 'toolbar' | 'inline'
}

/** The button that opens the emojis to react with. */
export function ReactionPicker({ message, selfTag, variant = 'toolbar' }: ReactionPickerProps) {
  // Doubles as the open flag and the popover's anchor, so the two cannot disagree.
  const [trigger, setTrigger] = useState<Element | null>(null)
  const close = () => setTrigger(null)
  const label = '이모지 반응 추가'
  const button = {
    'aria-haspopup': 'dialog',
    'aria-expanded': trigger !== null,
    ...tooltip('반응 추가'),
    // The click stays with the button and does not reach handlers of the elements around it. A
    // second click on the open button closes the popover.
    onClick: (event: MouseEvent) => {
      event.stopPropagation()
      setTrigger(trigger ? null : event.currentTarget)
    },
  } as const
  return (
    <>
      {variant === 'toolbar' ? (
        <IconButton {...button} size="small" label={label} className={trigger ? 'bg-accent-tint text-accent-ink!' : undefined}>
          <SmilePlus />
        </IconButton>
      ) : (
        <button
          {...button}
          type="button"
          aria-label={label}
          className={classes(
            'grid size-5.5 shrink-0 place-items-center rounded-full border border-dashed narrow:size-7.5',
            trigger ? 'border-accent-line bg-accent-tint text-accent-ink' : 'border-line-strong text-muted hover:bg-hover',
          )}
        >
          <SmilePlus size={14} aria-hidden />
        </button>
      )}
      {trigger && (
        <Popover anchor={trigger} onClose={close} label="이모지 선택" className="w-74">
          <EmojiChoice
            mine={(message.reactions ?? []).filter(({ user_tags }) => selfTag && user_tags.includes(selfTag)).map(({ emoji }) => emoji)}
            onPick={(emoji) => {
              // The popover closes without waiting for the server. Nothing awaits the promise:
              // toggleReaction shows the change itself and turns a refused request into a toast.
              close()
              void toggleReaction(message, emoji, selfTag)
            }}
          />
        </Popover>
      )}
    </>
  )
}

interface EmojiChoiceProps {
  /** Those the user has reacted with. */
  mine: string[]
  onPick(emoji: string): void
}

function EmojiChoice({ mine, onPick }: EmojiChoiceProps) {
  // Used for the quick row and for each group, so an emoji that stands in both is marked as
  // pressed in both.
  const buttons = (emojis: string[]) =>
    emojis.map((emoji) => (
      <button
        key={emoji}
        type="button"
        aria-pressed={mine.includes(emoji)}
        {...tooltip(emoji)}
        onClick={() => onPick(emoji)}
        className={classes(
          'grid aspect-square place-items-center rounded-6 text-[18px] leading-none narrow:text-[22px]',
          mine.includes(emoji) ? 'bg-accent-tint' : 'hover:bg-hover active:bg-press',
        )}
      >
        {emoji}
      </button>
    ))
  return (
    <>
      <div className="grid grid-cols-8 border-line border-b p-2">{buttons(quickReactions)}</div>
      <div className="max-h-57 overflow-y-auto px-2 pb-2 narrow:max-h-90">
        {reactionEmojiGroups.map(({ label, emojis }) => (
          <section key={label} aria-label={label}>
            <h3 className="px-1 pt-2 pb-1 text-caption text-muted">{label}</h3>
            <div className="grid grid-cols-8">{buttons(emojis)}</div>
          </section>
        ))}
      </div>
    </>
  )
}
