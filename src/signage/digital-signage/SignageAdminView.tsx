/*
 * Shows the signage administration as a row of tabs with one view below it. A single table holds
 * the tabs: the row is drawn from it, and the view is looked up in it by the selected key, so a
 * new tab needs only a new entry. Each view gets the same plugin context and nothing from its
 * siblings.
 */
import { CalendarClock, ChartNoAxesColumn, Images, ListVideo, Megaphone, Monitor, MonitorSpeaker } from 'lucide-react'
import { type ComponentType, type ReactNode, useState } from 'react'
import { Page, PageBody } from '~/foundation/kit/page/Page'
import { PageTabs } from '~/foundation/kit/page/PageTabs'
import type { PluginContext } from '~/foundation/plugins/context'
import { CampaignsView } from './campaigns/CampaignsView'
import { DisplaysView } from './displays/DisplaysView'
import { DisplayGroupsView } from './groups/DisplayGroupsView'
import { ContentLibraryView } from './library/ContentLibraryView'
import { PlaylistsView } from './playlists/PlaylistsView'
import { ProofOfPlayView } from './report/ProofOfPlayView'
import { SchedulesView } from './schedules/SchedulesView'

interface SignageTab {
  key: string
  label: string
  icon: ReactNode
  /**
   * `ctx` is all that a view is given, so whatever else it needs it has to load itself.
   */
  view: ComponentType<{ ctx: PluginContext }>
}

/**
 * The order here is the order of the tabs. Keys must differ, since the lookup takes the first
 * match.
 */
const signageTabs: readonly SignageTab[] = [
  { key: 'displays', label: '디스플레이', icon: <Monitor size={14} />, view: DisplaysView },
  { key: 'campaigns', label: '캠페인', icon: <Megaphone size={14} />, view: CampaignsView },
  { key: 'assets', label: '콘텐츠', icon: <Images size={14} />, view: ContentLibraryView },
  { key: 'playlists', label: '플레이리스트', icon: <ListVideo size={14} />, view: PlaylistsView },
  { key: 'schedules', label: '스케줄', icon: <CalendarClock size={14} />, view: SchedulesView },
  { key: 'groups', label: '그룹', icon: <MonitorSpeaker size={14} />, view: DisplayGroupsView },
  { key: 'reports', label: '재생 리포트', icon: <ChartNoAxesColumn size={14} />, view: ProofOfPlayView },
]

/** Only the chosen tab exists; it loads anew each time. */
export function SignageAdminView({ ctx }: { ctx: PluginContext }) {
  // Must be a key of the table above; with an unknown one the page body stays empty.
  const [selected, select] = useState('displays')
  const View = signageTabs.find(({ key }) => key === selected)?.view
  return (
    <Page>
      <PageTabs label="디지털 사이니지" items={signageTabs} selected={selected} onSelect={select} />
      <PageBody padded={false} className="flex flex-col">
        {View && <View ctx={ctx} />}
      </PageBody>
    </Page>
  )
}
