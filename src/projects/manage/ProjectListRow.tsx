import { Building2, CalendarDays, ChevronRight, Star, User, UserCheck } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatKrw } from '~/foundation/dashboard/formats'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { CountPill } from '~/foundation/kit/marks/CountPill'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { ProjectRecord } from '~/platform/bridge/tool-records/projects'
import { ContractPill, ProgressPill } from '../status-pills'
import { useProjectsT } from '../texts/use-projects-t'
import { peopleOf } from './list-rules'

interface ProjectListRowProps {
  project: ProjectRecord
  isOpen: boolean
  /** The list stands beside an open project. */
  isBeside: boolean
  unread: number
  mentions: number
  isStarring: boolean
  onOpen(project: ProjectRecord): void
  onStar(project: ProjectRecord): unknown
}

export function ProjectListRow({ project, isOpen, isBeside, unread, mentions, isStarring, onOpen, onStar }: ProjectListRowProps) {
  const t = useProjectsT()
  const restingEdge = unread > 0 ? 'border-accent-line shadow-1' : 'border-line'
  return (
    <div className="@container">
      <div className="@lg:px-5 px-4 pt-2">
        <div
          className={classes(
            'relative rounded-8 border transition-colors',
            isOpen ? 'border-accent bg-accent-tint' : `${restingEdge} hover:bg-sunken`,
          )}
        >
          <button
            type="button"
            aria-current={isOpen || undefined}
            onClick={() => onOpen(project)}
            className="flex min-h-21 w-full gap-2 rounded-8 py-2.5 pr-2.5 pl-3 text-left"
          >
            <ProjectSummary project={project} isUnread={unread > 0} />
            <span className="flex w-8 shrink-0 flex-col items-center">
              <UnreadBadge unread={unread} mentions={mentions} isOpen={isOpen} />
              <ChevronRight
                size={16}
                role="img"
                aria-label={t('projects.openChannel')}
                className={classes('mt-auto', isOpen ? 'text-accent' : 'text-faint', isBeside && !isOpen && 'opacity-50')}
              />
            </span>
          </button>
          <span className="absolute top-1/2 right-2.5 flex w-8 -translate-y-1/2 justify-center">
            <IconButton
              size="small"
              label={t(project.is_mine ? 'projects.removeFromMine' : 'projects.addToMine')}
              aria-pressed={project.is_mine === true}
              disabled={isStarring}
              onClick={() => onStar(project)}
            >
              {isStarring ? <Spinner /> : <Star className={project.is_mine ? 'fill-amber-500 text-amber-500' : 'text-faint'} />}
            </IconButton>
          </span>
        </div>
      </div>
    </div>
  )
}

function ProjectSummary({ project, isUnread }: { project: ProjectRecord; isUnread: boolean }) {
  const t = useProjectsT()
  const period = [project.contract_date, project.completion_date].filter(Boolean).join(' ~ ')
  return (
    <span className="flex min-w-0 flex-1 flex-col gap-1 text-muted text-small">
      <span className="flex flex-wrap items-center gap-x-1.5">
        <span className="font-mono">{project.project_code}</span>
        <span>{project.year_label}</span>
        <ProgressPill status={project.progress_status} />
        <ContractPill status={project.contract_status} />
        {project.is_assigned && (
          <Tag tone="emerald" {...tooltip(t('projects.assignedHint'))}>
            <UserCheck size={12} />
            {t('projects.assigned')}
          </Tag>
        )}
      </span>
      <span className={classes('truncate text-ink text-reading', isUnread ? 'font-semibold' : 'font-medium')}>{project.name}</span>
      <span className="flex flex-wrap items-center gap-x-3 gap-y-0.5">
        <Fact icon={<Building2 size={12} />} text={project.client} className="max-w-50" />
        <Fact icon={<User size={12} />} text={peopleOf(project)} className="max-w-45" />
        {project.order_amount > 0 && <span className="font-medium text-soft">{formatKrw(project.order_amount)}</span>}
        <Fact icon={<CalendarDays size={12} />} text={period} />
      </span>
    </span>
  )
}

function Fact({ icon, text, className }: { icon: ReactNode; text: string; className?: string }) {
  if (!text) return null
  return (
    <span className={classes('flex min-w-0 items-center gap-1 *:[svg]:shrink-0', className)}>
      {icon}
      <span className="truncate">{text}</span>
    </span>
  )
}

/** Mentions go before what is merely unread. */
function UnreadBadge({ unread, mentions, isOpen }: Pick<ProjectListRowProps, 'unread' | 'mentions' | 'isOpen'>) {
  const t = useProjectsT()
  const count = mentions || unread
  if (count === 0) return null
  const label = t(mentions > 0 ? 'projects.mentionBadge' : 'projects.unreadBadge', { n: count })
  const unreadTone = isOpen ? 'filled' : 'accent'
  return (
    <span role="img" aria-label={label} {...tooltip(label)} className="flex">
      <CountPill count={count} tone={mentions > 0 ? 'mention' : unreadTone} />
    </span>
  )
}
