/*
 * Turns the status report into labelled texts for the dialog, with a level where a fact can be
 * good or bad. The exported cell functions take one part of the report and return its cells in
 * display order. Smaller helpers make a Reading, which is a cell without its label, and the
 * callers spread it in behind the label. Missing fields become texts such as '-' or '미수집', so a
 * report with gaps still fills the grid.
 */
import type { BackupTargetStatus, RateWindow, ServiceCheck, StatusLevel, SystemStatus } from '~/platform/bridge/tool-records/system-status'
import { formatStatusBytes, formatStatusPercent, formatStatusTime, formatUptime } from './formats'

/** One fact of the report. */
export interface Cell {
  label: string
  value: string
  level?: StatusLevel
}

type Reading = Omit<Cell, 'label'>
type Backup = SystemStatus['backup']
type Ai = SystemStatus['ai']

/**
 * A missing flag counts as false, so what was not reported warns. This helper never gives 'error'.
 */
const okOrWarn = (isOk: boolean | undefined): StatusLevel => (isOk ? 'ok' : 'warn')

/**
 * Both limits belong to the higher level: with warnFrom at 85, a percentage of 85 already warns,
 * 94.9 still does, and 95 is an error. The upper limit is the same for all callers.
 */
function usageLevel(percent: number | undefined, warnFrom: number): StatusLevel {
  if (percent === undefined) return 'unknown'
  return percent >= 95 ? 'error' : okOrWarn(percent < warnFrom)
}

/**
 * A passing check without a latency reads '-ms' and stays ok; a failing one shows its error text
 * instead of the latency.
 */
function serviceCheck({ ok, latency_ms, error }: ServiceCheck): Reading {
  return ok ? { value: `${latency_ms ?? '-'}ms`, level: 'ok' } : { value: error ?? '오류', level: 'error' }
}

export function serviceCells({ checks, node_env, uptime_seconds }: SystemStatus['server']): Cell[] {
  return [
    { label: 'Mongo', ...serviceCheck(checks.mongo) },
    { label: 'Redis', ...serviceCheck(checks.redis) },
    { label: '환경', value: node_env },
    { label: '가동', value: formatUptime(uptime_seconds) },
  ]
}

/**
 * Only the used space carries a level, taken from the report as it is and not worked out from used
 * and total.
 */
export function diskCells({ used, total, path, level }: SystemStatus['resources']['disk']): Cell[] {
  return [
    { label: '디스크 사용', value: formatStatusBytes(used), level },
    { label: '디스크 전체', value: formatStatusBytes(total) },
    { label: '경로', value: path },
  ]
}

/**
 * Without an accessible log the last success is not shown, even if the report has one. Otherwise a
 * missing or zero time gives way to the last message. The level is the reported last_status in
 * each case and does not follow from the text.
 */
function lastSuccess({ log_accessible, last_ok_at, last_message, last_status: level }: BackupTargetStatus): Reading {
  if (!log_accessible) return { value: '로그 없음', level }
  return { value: last_ok_at ? formatStatusTime(last_ok_at) : (last_message ?? '기록 없음'), level }
}

function repository({ repo_used_pct: percent, repo_used_bytes: used, repo_total_bytes: total }: BackupTargetStatus): Reading {
  // Finds out whether at least one of the three numbers is there. The ?? operator keeps 0, so a
  // repository with 0 bytes used counts as measured.
  if ((percent ?? used ?? total) === undefined) return { value: '미수집' }
  // Small shares keep one decimal: 9.96 gives '10.0%', 84.9 gives '85%'. Number(undefined) is NaN
  // and fails the comparison, but a missing percent prints '-' whatever the decimals.
  const usage = formatStatusPercent(percent, Number(percent) >= 10 ? 0 : 1)
  return { value: `${usage} · ${formatStatusBytes(used)}/${formatStatusBytes(total)}`, level: usageLevel(percent, 85) }
}

/**
 * A count of 0 warns, while a missing count is merely not collected and has no level.
 */
function snapshots({ snapshot_count: count, latest_snapshot_time }: BackupTargetStatus): Reading {
  if (count === undefined) return { value: '미수집' }
  return { value: `${count}개 · ${formatStatusTime(latest_snapshot_time)}`, level: okOrWarn(count > 0) }
}

/**
 * A missing or empty status reads as waiting, even when a time is given. Any status other than
 * 'ok' is worded as an error but only warns.
 */
function maintenanceRun(status: string | undefined, time: string | number | undefined): Reading {
  if (!status) return { value: '대기' }
  return { value: `${status === 'ok' ? '정상' : '오류'} · ${formatStatusTime(time)}`, level: okOrWarn(status === 'ok') }
}

function logText({ log_size_bytes, log_rotated_at }: BackupTargetStatus): string {
  return formatStatusBytes(log_size_bytes) + (log_rotated_at ? ` · 회전 ${formatStatusTime(log_rotated_at)}` : '')
}

/**
 * The repository, prune and check cells come from data alone; last success, log and snapshots are
 * shown for both targets. One target naming 'status_file' as its source is enough for
 * 'status.json'. A missing status file is 'unknown' and not a warning.
 */
export function backupCells({ data, env, status_file }: Backup): Cell[] {
  return [
    { label: '데이터', ...lastSuccess(data) },
    { label: '환경설정', ...lastSuccess(env) },
    { label: '상태 파일', value: status_file ? '연결됨' : '없음', level: status_file ? 'ok' : 'unknown' },
    { label: '상태 소스', value: [data.status_source, env.status_source].includes('status_file') ? 'status.json' : 'log fallback' },
    { label: '저장소', ...repository(data) },
    { label: '스냅샷', ...snapshots(data) },
    { label: '정리', ...maintenanceRun(data.last_prune_status, data.last_prune_at) },
    { label: '점검', ...maintenanceRun(data.last_check_status, data.last_check_at) },
    { label: '데이터 로그', value: logText(data) },
    { label: '환경 로그', value: logText(env) },
    { label: 'Env 스냅샷', ...snapshots(env) },
    { label: '보관 정책', value: '24h/7d/4w/12m' },
  ]
}

/**
 * Each target shows its own last message, and the one shared hint fills in where there is none. An
 * empty message is kept, because ?? replaces only null and undefined.
 */
export function backupMessages({ data, env, checked_status_paths }: Backup): string {
  // The paths of data are used only when checked_status_paths is absent, not when it is empty. A
  // length of 0 fails the test below just as undefined does, so the hint never speaks of 0 paths.
  const pathCount = (checked_status_paths ?? data.checked_paths)?.length
  const hint = pathCount ? `상태 파일 없음 · 확인 경로 ${pathCount}개` : '백업 상태 파일 미연결'
  return `데이터: ${data.last_message ?? hint} · 환경: ${env.last_message ?? hint}`
}

/**
 * A successful sign-in is told by the first of subscription, account_type and source that is
 * known.
 */
function signInText(auth: Ai['claude_code']['auth']): string {
  if (!auth) return '미확인'
  return auth.ok ? (auth.subscription ?? auth.account_type ?? auth.source ?? '정상') : (auth.error ?? '확인 필요')
}

/**
 * The reported reset time is in seconds and the formatter gets milliseconds. A window without a
 * percentage reads '-' with level 'unknown' and still shows its reset time.
 */
function rateWindow(rate: RateWindow | undefined): Reading {
  if (!rate) return { value: '관측 없음' }
  const reset = rate.resets_at ? ` · ${formatStatusTime(rate.resets_at * 1000)}` : ''
  return { value: formatStatusPercent(rate.used_percentage) + reset, level: usageLevel(rate.used_percentage, 80) }
}

/**
 * A missing auth record makes the sign-in cell warn, since okOrWarn takes undefined for false. The
 * model list needs || and not ??, because joining an empty array gives an empty string.
 */
export function codingAgentCells({ claude_code: agent, gateway }: Ai): Cell[] {
  const { auth, limit } = agent
  return [
    { label: 'CLI', value: agent.version ?? '미확인', level: okOrWarn(agent.ok) },
    { label: '인증', value: signInText(auth), level: okOrWarn(auth?.ok) },
    { label: '계정', value: auth?.account ?? '-' },
    { label: '모델', value: agent.default_model ?? agent.last_response?.model ?? '-' },
    { label: '처리중', value: `${agent.in_flight}/${agent.max_concurrent ?? '-'}` },
    { label: '분당 제한', value: `${limit.rate_limit_per_min ?? '-'}/분` },
    { label: '모델 목록', value: agent.models.join(', ') || '-' },
    { label: '게이트웨이', value: gateway.ok ? '정상' : (gateway.error ?? '오류'), level: okOrWarn(gateway.ok) },
    { label: '5시간', ...rateWindow(limit.five_hour) },
    { label: '7일', ...rateWindow(limit.seven_day) },
    { label: '관측', value: formatStatusTime(limit.observed_at) },
    { label: 'Auth raw', value: auth?.raw_status ?? auth?.source ?? '-' },
  ]
}

/**
 * The empty defaults let the destructuring run without a last response, and both cells then read
 * '-'. The checks are for undefined, so a cost of 0 is shown: 0 dollars and 1240 ms give '$0.0000
 * · 1.2s'.
 */
export function lastResponseCells({ claude_code: { last_response } }: Ai): Cell[] {
  const { used_percentage: used, remaining_percentage: remaining } = last_response?.context_window ?? {}
  const { total_cost_usd: dollars, total_duration_ms: ms } = last_response?.cost ?? {}
  const rest = remaining === undefined ? '' : ` / 잔여 ${formatStatusPercent(remaining)}`
  const cost = dollars === undefined ? '-' : `$${dollars.toFixed(4)}`
  const duration = ms === undefined ? '' : ` · ${(ms / 1000).toFixed(1)}s`
  return [
    { label: '컨텍스트', value: formatStatusPercent(used) + rest },
    { label: '비용/시간', value: cost + duration },
  ]
}

/**
 * The prefix is cut from model_id where it occurs; an id without it is shown unchanged.
 */
export function localModelCells({ qwen_calendar_parser: { available, model_id, size_bytes } }: Ai): Cell[] {
  return [
    { label: 'Qwen 파서', value: available ? '준비됨' : '미준비', level: okOrWarn(available) },
    { label: '모델', value: model_id.replace('Qwen2.5-', '') },
    { label: '크기', value: formatStatusBytes(size_bytes) },
  ]
}
