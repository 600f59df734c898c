/*
 * Draws one section of the sidebar: its header, the rows that are to be seen and a hint when it is
 * empty. The view preference and the collapsed state narrow down the rows, while the header sums
 * the news of all channels, hidden ones included. The block around them comes from a context and
 * hands back the drag handle, which goes on to the header.
 */
import { type ReactNode, use } from 'react'
import { type ChannelNews, sumOfNews } from '~/channels/sidebar/news'
import { useSidebarPreferences } from '~/channels/sidebar-preferences/preferences'
import { shownChannels } from '~/channels/sidebar-preferences/view-preference'
import { classes } from '~/foundation/kit/classes'
import type { SidebarSection } from '~/platform/bridge/core'
import type { ChannelRecord } from '~/platform/bridge/records'
import { DragPiecesContext } from './drag-pieces'
import { useDropTint } from './drag-state'
import { EmptySectionHint } from './hints'
import { SectionHeader } from './SectionHeader'

interface SectionZoneProps {
  section: SidebarSection
  /** In the user's order. */
  channels: readonly ChannelRecord[]
  news: ChannelNews
  /**
   * The owner draws the rows, so the section needs to know nothing of their looks.
   */
  drawRow(channel: ChannelRecord): ReactNode
}

/** A section with its channels. */
export function SectionZone({ section, channels, news, drawRow }: SectionZoneProps) {
  const { SectionBlock } = use(DragPiecesContext)
  // A section without the collapsed field counts as expanded.
  const { section_id: id, collapsed = false } = section
  const viewPref = useSidebarPreferences((state) => state.sectionPrefs[id])
  const tint = useDropTint(id)
  // Both the slugs given to the block and the rows come from this one list, so they agree in
  // content and order. The hint looks at channels instead: a section whose rows are merely hidden
  // isn't empty.
  const shown = shownChannels(channels, viewPref, collapsed, news)
  return (
    <SectionBlock sectionId={id} slugs={shown.map(({ slug }) => slug)} className={classes('rounded-8 pb-2 narrow:pb-1', tint)}>
      {(dragHandle) => (
        <>
          <SectionHeader section={section} news={sumOfNews(channels, news)} dragHandle={dragHandle} />
          {shown.map(drawRow)}
          {!channels.length && !collapsed && <EmptySectionHint />}
        </>
      )}
    </SectionBlock>
  )
}
