import { Sparkles, TriangleAlert } from 'lucide-react'
import { formatDateTimeLong, formatTimeHHmm } from '~/foundation/format/time'
import { classes } from '~/foundation/kit/classes'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Tag } from '~/foundation/kit/marks/Tag'
import type { CommandRecord } from '~/platform/bridge/tool-records/ssh'
import { emptyCommand, exitMark } from './labels'

interface SshRecordRowProps {
  record: CommandRecord
  isSelected: boolean
  onSelect(id: string): void
}

export function SshRecordRow({ record, isSelected, onSelect }: SshRecordRowProps) {
  const { id, command, risk, analysis, startedAt, durationMs, source } = record
  const exit = exitMark(record)
  return (
    <button
      type="button"
      aria-current={isSelected || undefined}
      onClick={() => onSelect(id)}
      className={classes(
        'mx-1.5 flex w-[calc(100%-12px)] items-baseline gap-2.5 rounded-6 px-2.5 py-2 text-left transition-colors',
        isSelected ? 'bg-accent-tint' : 'hover:bg-hover',
      )}
    >
      <StatusDot tone={exit.tone} />
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-1.5">
          <span className="min-w-0 truncate font-mono text-ink">{command || emptyCommand}</span>
          {risk.some(({ severity }) => severity === 'critical') && (
            <TriangleAlert size={14} aria-label="위험" className="shrink-0 text-rose-600" />
          )}
          {analysis && <Sparkles size={14} aria-label="AI 진단됨" className="shrink-0 text-accent" />}
        </span>
        <span className="flex items-center gap-1 text-muted text-small">
          <span className={exit.color}>{exit.text}</span>·<span title={formatDateTimeLong(startedAt)}>{formatTimeHHmm(startedAt)}</span>·
          <span>{durationMs}ms</span>
          {source === 'exec' && <Tag tone="indigo">진단</Tag>}
        </span>
      </span>
    </button>
  )
}
