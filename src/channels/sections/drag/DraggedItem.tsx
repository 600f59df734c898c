/*
 * Draws the copy of what is being dragged, which is either a section's heading or a channel's row.
 * The id alone decides: it is compared with the sections' drag ids and with the channels' slugs,
 * and the data comes from the stores rather than from the element in the list.
 */
import { sectionDragId } from '~/channels/sections/drop'
import { useSections } from '~/channels/sections/section-list'
import { isMuted, useChannelNews } from '~/channels/sidebar/news'
import { SidebarIcon } from '~/channels/sidebar-kit/SidebarIcon'
import { SidebarRow } from '~/channels/sidebar-kit/SidebarRow'
import { sidebarIconOf } from '~/channels/sidebar-kit/sidebar-icons'
import { ChannelIcon } from '~/foundation/kit/ChannelIcon'
import { classes } from '~/foundation/kit/classes'
import { useAppStore } from '~/foundation/store/app-store'

const nothing = () => undefined

/** The copy that follows the pointer. */
export function DraggedItem({ id }: { id: string }) {
  // The stored section_id has to go through sectionDragId first, because the id of a dragged
  // section carries the prefix.
  const section = useSections()?.find(({ section_id }) => sectionDragId(section_id) === id)
  const channel = useAppStore((state) => state.channels.find(({ slug }) => slug === id))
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
  // A channel that disappears from the store during the drag leaves an empty overlay instead of an
  // error.
  if (!channel) return null
  return (
    <div className="rounded-6 bg-sheet shadow-3">
      <SidebarRow
        icon={<ChannelIcon visibility={channel.visibility} />}
        label={channel.name}
        unread={unread[channel.slug]}
        mentions={mentions[channel.slug]}
        total={total}
        unreadAsDot
        muted={isMuted(channel)}
        onClick={nothing}
      />
    </div>
  )
}
