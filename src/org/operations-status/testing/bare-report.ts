import { mustRead } from '~/platform/bridge/json-fields'
import { readSystemStatus, type SystemStatus } from '~/platform/bridge/tool-records/system-status'

/** For tests: a report with all its records and none of their fields, but for those given. */
export function bareReport({ top = {}, data = {}, env = {}, agent = {} }): SystemStatus {
  return mustRead(readSystemStatus, {
    server: { status: 'ok', checks: { mongo: {}, redis: {} } },
    resources: { cpu: {}, memory: {}, disk: {} },
    backup: { data, env },
    ai: { gateway: {}, qwen_calendar_parser: {}, claude_code: { limit: {}, ...agent } },
    ...top,
  })
}
