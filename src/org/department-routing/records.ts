/*
 * Defines the shape of departments, routing logs and classification tests, and reads them from
 * untyped JSON. The TypeScript types are derived from the readers, so a field is added or changed
 * in one place. The fields of a department also supply the starting values for a new one.
 */
import {
  fieldOf,
  idOf,
  listOf,
  oneOf,
  optional,
  orElse,
  type Read,
  recordOf,
  recordOrDefaults,
  textOf,
} from '~/platform/bridge/json-fields'

/**
 * An unknown or missing value becomes 'lead'. The editor uses the same reader for its select.
 */
export const readNotifyPolicy = orElse(oneOf(['lead', 'all']), 'lead')
export const readPriority = orElse(oneOf(['low', 'normal', 'high']), 'normal')

/** With the defaults of a new department, in the order in which they are saved. */
const saveFields = {
  name: '',
  description: '',
  keywords: listOf(textOf),
  ai_enabled: true,
  min_confidence: 0.6,
  members: listOf(textOf),
  lead_tags: listOf(textOf),
  notify_policy: readNotifyPolicy,
  priority: readPriority,
  /** Empty stands for all channels. */
  channel_allowlist: listOf(textOf),
  channel_blocklist: listOf(textOf),
  active: true,
}

const readDepartment = recordOf({ slug: textOf, ...saveFields })
export type DepartmentRecord = Read<typeof readDepartment>

export function newDepartmentDraft(): DepartmentRecord {
  // Reading an empty object makes every field fall back to its default, such as 0.6 for
  // min_confidence and true for ai_enabled.
  return { slug: '', ...recordOrDefaults(saveFields)({}) }
}

export const readDepartmentList = recordOrDefaults({
  departments: listOf(readDepartment),
  // Only an explicit false turns routing off, while shadow mode below needs an explicit true; with
  // both fields missing, routing is on and not in shadow.
  routing_enabled: (value) => value !== false,
  routing_shadow: (value) => value === true,
})
export type DepartmentList = Read<typeof readDepartmentList>

const readMatches = listOf(recordOf({ department_slug: textOf, department_name: '', confidence: 0, reason: '' }))

export const readClassifyTestResult = recordOrDefaults({
  method: '',
  model: optional(textOf),
  active_departments: 0,
  /** Those whose channel lists admit the message. */
  scoped_departments: 0,
  matches: readMatches,
})
export type ClassifyTestResult = Read<typeof readClassifyTestResult>

const readRoutingLogEntry = recordOf({
  _id: idOf,
  status: '',
  skip_reason: optional(textOf),
  method: '',
  channel_slug: optional(textOf),
  shadow: false,
  /** In shadow mode: how many would have been. */
  notified_count: 0,
  text_excerpt: '',
  matches: readMatches,
})
export type RoutingLogEntry = Read<typeof readRoutingLogEntry>

export const readRoutingLog = fieldOf('logs', listOf(readRoutingLogEntry))

/**
 * Rounds to whole percent: 0.875 gives 87.5 and shows as "88%".
 */
export const formatConfidence = (confidence: number) => `${Math.round(confidence * 100)}%`
