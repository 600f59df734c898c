/*
 * Shows how the projects are spread over each `pm` and manager, and how their progress and
 * contract states divide. The rankings and the donut take their buckets from `stats` as they are.
 * The stacked bar is fed by `progressMixOf`, which sorts the progress buckets into three parts by
 * the wording of their status.
 */
import { StackedBar } from '~/foundation/dashboard/charts/StackedBar'
import { contractColor } from '~/foundation/dashboard/project-status'
import { SectionCard } from '~/foundation/dashboard/SectionCard'
import { chartColors } from '~/foundation/dashboard/tones'
import type { ProjectStats } from '~/platform/bridge/tool-records/projects'
import { useProjectsT } from '../texts/use-projects-t'
import { BucketBarList, BucketDonut } from './charts'
import { progressMixOf } from './figures'

export function ProjectsTeamOverview({ stats }: { stats: ProjectStats }) {
  const t = useProjectsT()
  // The parts need not add up to the total, because 진행완료 counts as in progress and as completed.
  // With a total of 10, 6 in progress and 7 completed, `other` is held at 0 instead of -3.
  const { inProgress, completed, other } = progressMixOf(stats)
  return (
    <div className="mx-auto grid max-w-350 @3xl:grid-cols-2 gap-3">
      <SectionCard title={t('projects.dashboard.secPmRank')} subtitle={t('projects.dashboard.rankHint')}>
        <BucketBarList buckets={stats.byPm} nameField="pm" />
      </SectionCard>
      <SectionCard title={t('projects.dashboard.secManagerRank')}>
        <BucketBarList buckets={stats.byManager} nameField="manager" />
      </SectionCard>
      <SectionCard title={t('projects.dashboard.secProgressRatio')}>
        <StackedBar
          total={stats.total}
          parts={[
            { label: t('projects.dashboard.inProgress'), value: inProgress, color: chartColors.sky },
            { label: t('projects.dashboard.completed'), value: completed, color: chartColors.emerald },
            { label: t('projects.dashboard.other'), value: other, color: chartColors.slate },
          ]}
        />
      </SectionCard>
      <SectionCard title={t('projects.dashboard.secContract')}>
        <BucketDonut buckets={stats.byContract} colorOf={contractColor} />
      </SectionCard>
    </div>
  )
}
