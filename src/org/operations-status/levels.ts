import type { StatusLevel, SystemStatus } from '~/platform/bridge/tool-records/system-status'

export type StatusArea = 'server' | 'ai' | 'backup' | 'disk'
type AreaLevels = Record<StatusArea, StatusLevel>

const opsStatusFreshMs = 300_000

const labels: Record<StatusLevel, string> = { ok: '정상', warn: '주의', error: '장애', unknown: '확인중' }

export function statusLevelLabel(level: StatusLevel): string {
  return labels[level]
}

/** A missing level does not raise the result. */
function worstStatusLevel(levels: (StatusLevel | undefined)[]): StatusLevel {
  return (['error', 'warn', 'unknown'] as const).find((level) => levels.includes(level)) ?? 'ok'
}

/** By when the server gathered the report, not by when it arrived. */
export function isStatusFresh(report: SystemStatus | undefined): boolean {
  return Date.now() - new Date(report?.checked_at ?? Number.NaN).getTime() < opsStatusFreshMs
}

export function reportLevels({ server, ai, backup, resources }: SystemStatus): AreaLevels {
  return {
    server: server.status,
    ai: ai.gateway.ok && ai.qwen_calendar_parser.available && ai.claude_code.ok ? 'ok' : 'warn',
    backup: worstStatusLevel([backup.data.last_status, backup.env.last_status]),
    disk: resources.disk.level,
  }
}

/** A failed fetch outranks the report that came before it. */
export function stripLevels(report: SystemStatus | undefined, hasFailed: boolean): AreaLevels {
  if (report && !hasFailed) return reportLevels(report)
  return { server: hasFailed ? 'error' : 'unknown', ai: 'unknown', backup: 'unknown', disk: 'unknown' }
}
