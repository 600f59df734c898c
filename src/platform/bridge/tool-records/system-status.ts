/*
 * Reads the server's operations report, in which single values may well be absent. A few short
 * readers at the top are reused throughout the smaller records, and one large record combines
 * those into the report. Absent values mostly stay undefined, so a screen can tell what was not
 * reported from what was reported as zero or empty.
 */
import { listOf, numberOf, oneOf, optional, orElse, type Read, recordOf, textOf } from '../json-fields'

const readLevel = oneOf(['ok', 'warn', 'error', 'unknown'])
export type StatusLevel = Read<typeof readLevel>

/**
 * A word outside the four levels reads as "unknown", so a server that sends a new one doesn't make
 * the report unreadable.
 */
const level = orElse(readLevel, 'unknown')
const text = optional(textOf)
/**
 * Undefined and not 0 when absent: a load of 0 percent is a measurement, a missing load is none.
 */
const figure = optional(numberOf)
/**
 * Takes a text or a number and doesn't turn one into the other, so whoever formats a time must
 * handle both.
 */
const time = optional((value) => textOf(value) ?? numberOf(value))
/**
 * An empty list says that no paths were checked; undefined says that the report doesn't tell.
 */
const paths = optional((value) => (Array.isArray(value) ? listOf(textOf)(value) : undefined))

/**
 * `ok` falls back to false, so a check that doesn't report success counts as failed.
 */
const readServiceCheck = recordOf({ ok: false, latency_ms: figure, error: text })
export type ServiceCheck = Read<typeof readServiceCheck>

/**
 * Serves the data and the env backup alike. `log_accessible` falls back to true, unlike the other
 * flags of the report, so a target that doesn't mention its log is not shown as having an
 * unreachable one.
 */
const readBackupTarget = recordOf({
  /** A missing one is not "unknown": it leaves the overall level of the backups alone. */
  last_status: optional(readLevel),
  log_accessible: true,
  last_ok_at: time,
  last_message: text,
  /** "status_file"; anything else means the job's log. */
  status_source: text,
  checked_paths: paths,
  repo_used_pct: figure,
  repo_used_bytes: figure,
  repo_total_bytes: figure,
  snapshot_count: figure,
  latest_snapshot_time: time,
  last_prune_status: text,
  last_prune_at: time,
  last_check_status: text,
  last_check_at: time,
  log_size_bytes: figure,
  log_rotated_at: time,
})
export type BackupTargetStatus = Read<typeof readBackupTarget>

/** `resets_at` counts seconds. */
const readRateWindow = recordOf({ used_percentage: figure, resets_at: figure })
export type RateWindow = Read<typeof readRateWindow>

/**
 * `limit` has to be there as a record, though everything in it may be missing, whereas `auth` and
 * `last_response` may be left out whole.
 */
const readCodingAgent = recordOf({
  ok: false,
  version: text,
  auth: optional(
    recordOf({ ok: false, subscription: text, account_type: text, source: text, error: text, account: text, raw_status: text }),
  ),
  default_model: text,
  models: listOf(textOf),
  in_flight: 0,
  max_concurrent: figure,
  limit: recordOf({
    rate_limit_per_min: figure,
    five_hour: optional(readRateWindow),
    seven_day: optional(readRateWindow),
    observed_at: time,
  }),
  last_response: optional(
    recordOf({
      model: text,
      context_window: optional(recordOf({ used_percentage: figure, remaining_percentage: figure })),
      cost: optional(recordOf({ total_cost_usd: figure, total_duration_ms: figure })),
    }),
  ),
})

/** A report that lacks one of its records can't be read; single fields may be missing. */
export const readSystemStatus = recordOf({
  checked_at: time,
  served_from_cache: false,
  cache: optional(recordOf({ ttl_ms: figure })),
  server: recordOf({
    status: level,
    node_env: '-',
    uptime_seconds: figure,
    checks: recordOf({ mongo: readServiceCheck, redis: readServiceCheck }),
  }),
  resources: recordOf({
    cpu: recordOf({ load_pct: figure, cores: figure, level }),
    memory: recordOf({ used_pct: figure, process_rss: figure, level }),
    disk: recordOf({ used_pct: figure, used: figure, total: figure, available: figure, path: '-', level }),
  }),
  backup: recordOf({ data: readBackupTarget, env: readBackupTarget, status_file: Boolean, checked_status_paths: paths }),
  ai: recordOf({
    gateway: recordOf({ ok: false, error: text }),
    qwen_calendar_parser: recordOf({ available: false, model_id: '-', size_bytes: figure }),
    claude_code: readCodingAgent,
  }),
})

/** The operations report of the server. */
export type SystemStatus = Read<typeof readSystemStatus>
