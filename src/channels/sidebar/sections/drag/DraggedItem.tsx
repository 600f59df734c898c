/*
 * Draws the copy shown in the drag overlay, for either kind of drag id. The id is looked up among
 * the sections in their prefixed form and among the channels as a slug. A section becomes a
 * compact header, a channel a regular sidebar row with its current unread state, both read live
 * from the stores.
 */
import { isMuted, useChannelNews } from '~/channels/sidebar/news'
import { SidebarIcon } from '~/channels/sidebar/rows/SidebarIcon'
import { SidebarRow } from '~/channels/sidebar/rows/SidebarRow'
import { sidebarIconOf } from '~/channels/sidebar/rows/sidebar-icons'
import { sectionDragId } from '~/channels/sidebar/sections/drop'
import { useSections } from '~/channels/sidebar/sections/section-list'
import { classes } from '~/foundation/kit/classes'
import { ChannelIcon } from '~/foundation/kit/marks/ChannelIcon'
import { useAppStore } from '~/foundation/store/app-store'
import { entryOf } from '~/foundation/store/entry-of'

/**
 * The copy is only looked at, so its row gets a click handler that does nothing.
 */
const nothing = () => undefined

/** The copy that follows the pointer. */
export function DraggedItem({ id }: { id: string }) {
  const section = useSections()?.find(({ section_id }) => sectionDragId(section_id) === id)
  const channel = useAppStore((state) => state.channels.find(({ slug }) => slug === id))
  // Looked up for a section's id too, where it goes unused: hooks must run in the same order on
  // each render, so none may stand behind the returns below.
  const total = useAppStore((state) => state.totalByChannel[id])
  const { unread, mentions } = useChannelNews()
  if (section)
    return (
      <div
        className={classes(
          'flex h-7 items-center gap-2 rounded-6 bg-sheet px-2 font-semibold text-small shadow-3 narrow:h-10',
          sidebarIconOf(section.emoji)?.text ?? 'text-soft',
        )}
      >
        <SidebarIcon value={section.emoji} />
        <span className="truncate">{section.name}</span>
      </div>
    )
  // The channel may leave the list while it is being dragged.
  if (!channel) return null
  return (
    <div className="rounded-6 bg-sheet shadow-3">
      <SidebarRow
        icon={<ChannelIcon visibility={channel.visibility} />}
        label={channel.name}
        unread={entryOf(unread, channel.slug)}
        mentions={entryOf(mentions, channel.slug)}
        total={total}
        unreadAsDot
        muted={isMuted(channel)}
        onClick={nothing}
      />
    </div>
  )
}
