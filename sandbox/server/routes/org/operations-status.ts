/*
 * Answers a single address with a status report put together from the helpers above the route.
 * Machine load is measured when a report is built, and the remaining parts are filled in from the
 * world's clock and its model settings. The finished report is held in a variable of the
 * registration and reused for a minute, so frequent polling does not measure each time.
 */
import { statfs } from 'node:fs/promises'
import { availableParallelism, freemem, loadavg, totalmem } from 'node:os'
import { parse } from 'node:path'
import type { BackupTargetStatus, StatusLevel, SystemStatus } from '~/platform/bridge/tool-records/system-status'
import type { Context } from '../../context'
import { deviceModels } from '../../model/device-models'
import { modelOf, standInName } from '../../model/model'
import { isoTime } from '../../world/iso-time'
import type { World } from '../../world/world'

const cacheMs = 60_000
const hourMs = 3_600_000
const gigabyte = 1024 ** 3
const parserModel = 'Qwen2.5-0.5B-Instruct-q4f16_1-MLC'

/**
 * The limits belong to the graver level: 85 is already 'warn' and 95 already 'error'.
 */
function levelOf(percent: number): StatusLevel {
  if (percent >= 95) return 'error'
  return percent >= 85 ? 'warn' : 'ok'
}

async function measureResources(): Promise<SystemStatus['resources']> {
  const cores = availableParallelism()
  // The average of the last minute, spread over the cores: a load of 6 on 8 cores is 75 percent.
  // It can exceed 100 when processes queue, and stays 0 on Windows, where Node has no load
  // average.
  const load = ((loadavg()[0] ?? 0) / cores) * 100
  const memory = (1 - freemem() / totalmem()) * 100
  // The root of the working directory, "/" or a drive on Windows; the disk figures are for the
  // file system mounted there.
  const path = parse(process.cwd()).root
  const { bsize, blocks, bfree, bavail } = await statfs(path)
  const [total, used, available] = [blocks * bsize, (blocks - bfree) * bsize, bavail * bsize]
  // Measured against what ordinary users can fill, not the total, since some free blocks may be
  // reserved. Of 100 with 20 free and 15 available, 80 are used, which makes 80 / 95, or about 84
  // percent.
  const disk = (used / (used + available)) * 100
  return {
    cpu: { load_pct: load, cores, level: levelOf(load) },
    memory: { used_pct: memory, process_rss: process.memoryUsage.rss(), level: levelOf(memory) },
    disk: { used_pct: disk, used, total, available, path, level: levelOf(disk) },
  }
}

function madeUpBackup(now: number): SystemStatus['backup'] {
  // Cuts the time to the full hour before going back, so the values hold still within an hour: at
  // 14:25, nine hours ago is 05:00.
  const hoursAgo = (hours: number) => isoTime(now - (now % hourMs) - hours * hourMs)
  const target: BackupTargetStatus = {
    last_status: 'ok',
    log_accessible: true,
    last_ok_at: hoursAgo(0),
    last_message: '샌드박스가 지어낸 값입니다',
    status_source: 'status_file',
    latest_snapshot_time: hoursAgo(0),
  }
  return {
    status_file: true,
    env: { ...target, snapshot_count: 12, log_size_bytes: 18_432 },
    data: {
      ...target,
      repo_used_pct: 31,
      repo_used_bytes: 155 * gigabyte,
      repo_total_bytes: 500 * gigabyte,
      snapshot_count: 47,
      last_prune_status: 'ok',
      last_prune_at: hoursAgo(9),
      last_check_status: 'ok',
      last_check_at: hoursAgo(57),
      log_size_bytes: 734_003,
      log_rotated_at: hoursAgo(81),
    },
  }
}

/** Only the gateway's state is true: it is the stand-in's. */
function aiState(world: World): SystemStatus['ai'] {
  const now = world.now()
  // In whole seconds since the epoch, not the milliseconds that world.now() counts in.
  const resetIn = (hours: number) => Math.floor((now + hours * hourMs) / 1000)
  return {
    gateway: modelOf(world).hasGateway ? { ok: true } : { ok: false, error: '설정되지 않음' },
    qwen_calendar_parser: { available: true, model_id: parserModel, size_bytes: deviceModels.get(parserModel) },
    claude_code: {
      ok: true,
      version: 'sandbox',
      auth: { ok: true, source: 'sandbox', account: 'ops@brevant.example' },
      default_model: standInName,
      models: [standInName],
      in_flight: 0,
      max_concurrent: 2,
      limit: {
        rate_limit_per_min: 20,
        five_hour: { used_percentage: 12, resets_at: resetIn(3) },
        seven_day: { used_percentage: 38, resets_at: resetIn(70) },
        observed_at: isoTime(now),
      },
    },
  }
}

/** The operations report. Uptime and resources are this machine's; database, cache, backups and the AI tool are made up. */
export function routes({ app, world }: Context): void {
  let cached: { at: number; report: SystemStatus } | undefined

  app.get('/api/v1/system/status', async (): Promise<SystemStatus> => {
    const at = world.now()
    // The distance counts in both directions, so a world clock set back by a minute or more also
    // ends the cached report. The answer is a copy with the flag changed; checked_at still tells
    // when it was measured.
    if (cached && Math.abs(at - cached.at) < cacheMs) return { ...cached.report, served_from_cache: true }
    const report: SystemStatus = {
      checked_at: isoTime(at),
      served_from_cache: false,
      cache: { ttl_ms: cacheMs },
      server: {
        status: 'ok',
        node_env: 'sandbox',
        uptime_seconds: process.uptime(),
        checks: { mongo: { ok: true, latency_ms: 2 }, redis: { ok: true, latency_ms: 1 } },
      },
      resources: await measureResources(),
      backup: madeUpBackup(at),
      ai: aiState(world),
    }
    // Stored only once everything has been gathered, so a failed measurement leaves nothing
    // half-built in the cache.
    cached = { at, report }
    return report
  })
}
