/*
 * Draws one section of the sidebar: its header, the rows to be seen and, when it is open but holds
 * no channels, a hint. The header's news is summed over all channels passed in, not just those
 * with a row.
 */
import type { ReactNode } from 'react'
import { type ChannelNews, sumOfNews } from '~/channels/sidebar/news'
import { useSidebarPreferences } from '~/channels/sidebar/preferences/preferences'
import { shownChannels } from '~/channels/sidebar/preferences/view-preference'
import { classes } from '~/foundation/kit/classes'
import type { SidebarSection } from '~/platform/bridge/core'
import type { ChannelRecord } from '~/platform/bridge/records'
import { sectionHandleMarks, sectionMarks } from './drag-marks'
import { useDropTint } from './drag-state'
import { EmptySectionHint } from './hints'
import { SectionHeader } from './SectionHeader'

interface SectionZoneProps {
  section: SidebarSection
  /** In the user's order. */
  channels: readonly ChannelRecord[]
  news: ChannelNews
  isSearching: boolean
  /** By search, tags or what is unread. */
  isNarrowed: boolean
  /**
   * Has to give each row a React key, since its results are placed as a list without a wrapper.
   */
  renderRow(channel: ChannelRecord): ReactNode
}

export function SectionZone({ section, channels, news, isSearching, isNarrowed, renderRow }: SectionZoneProps) {
  const { section_id: id, collapsed = false } = section
  const viewPref = useSidebarPreferences((state) => state.sectionPrefs[id])
  const tint = useDropTint(id)
  // Folding and searching go in together, so shownChannels decides what a folded section shows
  // during a search. The hint below goes by the channels and not by this result: a section whose
  // rows are merely held back gets none.
  const shown = shownChannels(channels, viewPref, { isFolded: collapsed, isSearching }, news)
  return (
    <section {...sectionMarks(id)} className={classes('rounded-8 pb-2 narrow:pb-1', tint)}>
      <SectionHeader section={section} news={sumOfNews(channels, news)} dragHandle={sectionHandleMarks(id)} />
      {shown.map(renderRow)}
      {!channels.length && !collapsed && <EmptySectionHint isNarrowed={isNarrowed} />}
    </section>
  )
}
