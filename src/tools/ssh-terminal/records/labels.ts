import type { TagTone } from '~/foundation/kit/marks/Tag'
import type { AnalysisSeverity, CommandRecord } from '~/platform/bridge/tool-records/ssh'

interface Severity {
  label: string
  tone: TagTone
}

export const severityLabels: Record<AnalysisSeverity, Severity> = {
  ok: { label: '정상', tone: 'emerald' },
  notice: { label: '참고', tone: 'sky' },
  warning: { label: '주의', tone: 'amber' },
  critical: { label: '심각', tone: 'rose' },
}

export const emptyCommand = '(빈 명령)'

/** How a command ended: well, badly, or nobody knows. */
export function exitMark({ exitCode }: Pick<CommandRecord, 'exitCode'>): { text: string; tone: TagTone; color: string } {
  if (exitCode === null) return { text: 'exit ?', tone: 'slate', color: 'text-muted' }
  return { text: `exit ${exitCode}`, ...(exitCode === 0 ? good : bad) }
}

const good = { tone: 'emerald', color: 'text-emerald-700' } as const
const bad = { tone: 'rose', color: 'text-rose-700' } as const
