/*
 * Draws a row of chips that lead back to the channels viewed last, the latest first. The order
 * comes from the recorded visits, while name and visibility come from the channels in the store,
 * so a renamed channel shows its present name. A tap only reports the slug through onPick; opening
 * the channel is up to the owner.
 */
import { History } from 'lucide-react'
import { useRecentChannels } from '~/foundation/conversations/recent-channels'
import { classes } from '~/foundation/kit/classes'
import { ChannelIcon } from '~/foundation/kit/marks/ChannelIcon'
import { useAppStore } from '~/foundation/store/app-store'

const maxChips = 10

interface RecentChannelStripProps {
  onPick(slug: string): void
}

/** The channels viewed last, within reach of the thumb. */
export function RecentChannelStrip({ onPick }: RecentChannelStripProps) {
  const recent = useRecentChannels()
  const channels = useAppStore((state) => state.channels)
  // Marks the chip of the open channel, by its colours and for screen readers.
  const current = useAppStore((state) => state.currentChannel)
  // A map by slug spares a search through all channels for each visit.
  const listed = new Map(channels.map((channel) => [channel.slug, channel]))
  // A visit without a listed channel, such as a direct conversation, yields undefined, which
  // becomes an empty array and vanishes in flatMap. The cut comes last, so such visits don't use
  // up any of the ten places.
  const chips = recent.flatMap((slug) => listed.get(slug) ?? []).slice(0, maxChips)
  return (
    <div className="flex h-12 shrink-0 items-center gap-1.5 border-line border-t pl-4">
      <History size={16} className="text-faint" />
      {chips.length === 0 && <p className="text-muted text-small">최근 본 채널이 여기 표시됩니다</p>}
      <div className="scrollbar-none flex min-w-0 flex-1 gap-1.5 overflow-x-auto pr-4">
        {chips.map(({ slug, name, visibility }) => (
          <button
            key={slug}
            type="button"
            title={name}
            aria-current={slug === current || undefined}
            onClick={() => onPick(slug)}
            className={classes(
              'flex h-8 shrink-0 items-center gap-1 rounded-full border bg-sheet px-3',
              slug === current ? 'border-accent font-semibold text-accent-ink' : 'border-line-strong text-soft active:bg-press',
            )}
          >
            <ChannelIcon visibility={visibility} size={14} />
            <span className="max-w-30 truncate">{name}</span>
          </button>
        ))}
      </div>
    </div>
  )
}
