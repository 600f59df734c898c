import { ChevronRight, Pin, Tag } from 'lucide-react'
import type { ReactNode } from 'react'
import { type ChannelNews, needsAttention, sumOfNews } from '~/channels/sidebar/news'
import { toggleSmartTag, useSidebarPreferences } from '~/channels/sidebar/preferences/preferences'
import { ZoneHeader } from '~/channels/sidebar/rows/ZoneHeader'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import type { ChannelRecord } from '~/platform/bridge/records'
import { TagDot } from './TagDot'
import { tagGroups } from './tags'

/** Stands in for the tag of channels without one. */
const untagged = '__untagged__'

interface TagGroupViewProps {
  /** In the user's order. */
  channels: readonly ChannelRecord[]
  news: ChannelNews
  folded: readonly string[]
  isSearching: boolean
  onToggle(tag: string): void
  emptyText: string
  renderRow(channel: ChannelRecord): ReactNode
}

/** The channels under their tags, the largest group first and those without a tag last. */
export function TagGroupView({ channels, news, folded, isSearching, onToggle, emptyText, renderRow }: TagGroupViewProps) {
  const withoutTag = channels.filter(({ tags }) => !tags?.length)
  const groups = [...tagGroups(channels), ...(withoutTag.length ? [{ tag: untagged, channels: withoutTag }] : [])]
  if (!groups.length) return <p className="px-2 py-1 text-muted">{emptyText}</p>

  return groups.map(({ tag, channels: tagged }) => {
    const isFolded = folded.includes(tag)
    return (
      <section key={tag} className="pb-2 narrow:pb-1">
        <ZoneHeader
          label={tag === untagged ? '태그 없음' : tag}
          open={!isFolded}
          onToggle={() => onToggle(tag)}
          startElement={
            <>
              <ChevronRight size={14} className={classes('-mr-1 text-faint transition-transform', !isFolded && 'rotate-90')} />
              {tag === untagged ? <Tag size={14} className="text-faint" /> : <TagDot tag={tag} />}
            </>
          }
          endElement={<span className="font-normal text-muted">{tagged.length}</span>}
          news={isFolded ? sumOfNews(tagged, news) : undefined}
          actions={tag !== untagged && <PinButton tag={tag} />}
        />
        {(isFolded && !isSearching ? tagged.filter((channel) => needsAttention(channel, news)) : tagged).map(renderRow)}
      </section>
    )
  })
}

function PinButton({ tag }: { tag: string }) {
  const isPinned = useSidebarPreferences((state) => state.smartTags.includes(tag))
  return (
    <IconButton
      label={isPinned ? '섹션별 보기에서 제거' : '섹션별 보기에 스마트 섹션으로 고정'}
      size="small"
      aria-pressed={isPinned}
      onClick={() => toggleSmartTag(tag)}
      className={isPinned ? 'text-accent-ink' : 'row-control'}
    >
      <Pin className={classes('size-3.5!', isPinned && 'fill-current')} />
    </IconButton>
  )
}
