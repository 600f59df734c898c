/*
 * Draws the bar above the roadmap, with the picker and the edit button on the left and the
 * figures, the agent tag, the view switch and the actions on the right. It keeps no state: values
 * come in as props, and each click goes out through a callback. The figures alone are worked out
 * here, from the items it is given.
 */
import { ArrowDownUp, ChartGantt, List, Pencil, Plus, Sparkles } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { VisionFileAgent } from '../agents/file-agent'
import { projectColor } from '../data/project-colors'
import type { VisionItem, VisionProject } from '../data/records'
import type { VisionSettingsRecord } from '../settings/settings'
import { headerFigures } from './figures'
import type { ViewMode } from './view-mode'

/**
 * Kept outside the component so that the icons are not built anew on each render. The 'as const'
 * keeps the keys literal, where a plain string would not fit the view mode.
 */
const modes = [
  { key: 'list' as const, label: 'List view', icon: <List size={16} /> },
  { key: 'gantt' as const, label: 'Gantt timeline', icon: <ChartGantt size={16} /> },
]

interface RoadmapHeaderProps {
  /**
   * A finished element from the parent, so the header knows nothing of how a project is chosen.
   */
  picker: ReactNode
  project: VisionProject | undefined
  /** Of the project. */
  items: readonly VisionItem[]
  settings: VisionSettingsRecord
  /**
   * May be undefined even while the setting is on; the tooltip then shows a fixed default folder.
   */
  agent: VisionFileAgent | undefined
  mode: ViewMode
  isLoading: boolean
  /** Until the roadmap has been read, nobody knows whether there are projects. */
  isRead: boolean
  onMode(mode: ViewMode): void
  onEditProject(): void
  onOpenAudit(): void
  onOpenConcierge(): void
  onOpenExchange(): void
  onRefresh(): void
  onNewItem(): void
}

/** Which project is shown and how far it is, and the ways to everything else. */
export function RoadmapHeader(props: RoadmapHeaderProps) {
  // Only the values are unpacked. The callbacks stay on props and are read from there.
  const { picker, project, items, settings, agent, mode, isLoading, isRead } = props
  const { aiProvider, fileAgentEnabled } = settings
  // Changes only the label and the shade of the button: it still opens the concierge when no
  // provider is chosen.
  const isConciergeOff = aiProvider === 'none'
  // The edit button and the figures need a project, and the button for a new item is disabled
  // without one. The words for a missing project wait for isRead, so they do not appear during the
  // first read. The agent tag depends on the setting alone, not on whether an agent is there.
  return (
    <div className="flex min-h-11 shrink-0 flex-wrap items-center gap-x-3 gap-y-1 border-line border-b px-5 py-1.5 narrow:px-4">
      <div className="-ml-2 flex min-w-0 items-center gap-1">
        {picker}
        {project && (
          <IconButton label="프로젝트 편집 (이름·색상·채널·아카이브)" onClick={props.onEditProject}>
            <Pencil />
          </IconButton>
        )}
      </div>
      <div className="ml-auto flex flex-wrap items-center justify-end gap-x-3 gap-y-1">
        {project && <Figures project={project} items={items} />}
        {isRead && !project && <span className="text-muted text-small">프로젝트가 없습니다</span>}
        {fileAgentEnabled && (
          <Tag
            tone="emerald"
            {...tooltip(`File Agent 활성 — audit log 보기 (${agent?.baseDir ?? '~/.parlora-vision'})`)}
            onClick={props.onOpenAudit}
          >
            <StatusDot tone="emerald" emphasis="pulsing" />
            Agent
          </Tag>
        )}
        <SegmentedTabs label="보기" iconsOnly items={modes} selected={mode} onSelect={props.onMode} />
        <div className="flex items-center gap-0.5">
          <IconButton
            label={isConciergeOff ? 'AI 비활성 — 설정에서 provider 선택 (Cmd+J)' : `AI 컨시어지 (Cmd+J) — ${aiProvider}`}
            className={isConciergeOff ? 'text-faint' : undefined}
            onClick={props.onOpenConcierge}
          >
            <Sparkles />
          </IconButton>
          <IconButton label="Export / Import (Cmd+E)" onClick={props.onOpenExchange}>
            <ArrowDownUp />
          </IconButton>
          <RefreshButton loading={isLoading} onClick={props.onRefresh} />
        </div>
        <Button variant="primary" icon={<Plus size={14} />} disabled={!project} {...tooltip('새 항목 (Cmd+I)')} onClick={props.onNewItem}>
          항목
        </Button>
      </div>
    </div>
  )
}

function Figures({ project, items }: { project: VisionProject; items: readonly VisionItem[] }) {
  // Progress is the rounded mean over all items, whatever their status: 100, 30 and 0 make 130 /
  // 3, shown as 43%. Without items the sum is divided by 1, which gives 0% and not NaN.
  const { total, done, inProgress, progress } = headerFigures(items)
  // In a narrow layout the bar is hidden, and the number after it still tells the progress.
  return (
    <div className="flex items-center gap-2 whitespace-nowrap text-muted text-small">
      <span>항목 {total}</span>
      <span aria-hidden="true">·</span>
      <span>완료 {done}</span>
      <span>진행 {inProgress}</span>
      <ProgressBar label="평균 진행률" value={progress} tone={projectColor(project)} className="w-16 narrow:hidden" />
      <span className="font-medium text-soft">{progress}%</span>
    </div>
  )
}
