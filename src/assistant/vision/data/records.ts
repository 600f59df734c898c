import {
  booleanOf,
  jsonOf,
  listOf,
  numberOf,
  oneOf,
  optional,
  orElse,
  type Read,
  recordOf,
  recordOrDefaults,
  textOf,
} from '~/platform/bridge/json-fields'
import { visionPriorities, visionStatuses } from './vocabulary'

/** Holds the built-in roadmap, and every item that names no project. */
export const defaultProjectId = 'p-parlora'

/** All times are texts of this form, so that the order of the texts is that of the times. */
export const nowIso = (): string => new Date().toISOString()

/** An empty text is kept as it is. */
const anyText = (value: unknown) => (typeof value === 'string' ? value : undefined)

export const rowToVisionProject = recordOrDefaults({
  id: '',
  name: '',
  description: optional(anyText),
  /** One of `projectColors`, unless it was imported. */
  color: '',
  /** The slug of the channel that hears of changes; without it the one of the settings. */
  publish_channel: optional(anyText),
  archived: (value) => booleanOf(value) ?? false,
  created_at: '',
  updated_at: '',
})
export type VisionProject = Read<typeof rowToVisionProject>

/** `ref` leads to where it was taken: "msg:", the channel's slug or "inbox", ":" and the message's id. */
const readDecision = recordOf({ at: '', by: '', text: '', ref: optional(anyText) })
export type VisionDecision = Read<typeof readDecision>

/** An entry of the trail. Those about progress carry the new value, and the pull request that came with it. */
const readUpdate = recordOf({ at: '', by: '', delta: '', progress: optional(numberOf), pr: optional(anyText) })
export type VisionUpdate = Read<typeof readUpdate>

const textList = jsonOf(listOf(textOf))

export const rowToVisionItem = recordOrDefaults({
  id: '',
  project_id: orElse(textOf, defaultProjectId),
  /** "commercial" or "vision" for the built-in roadmap, else "manual". */
  source: '',
  title: '',
  description: optional(anyText),
  category: '',
  priority: orElse(oneOf(visionPriorities), 'someday'),
  status: orElse(oneOf(visionStatuses), 'todo'),
  /** 0 to 100. */
  progress: 0,
  /** How long it takes, in the writer's words. */
  effort: optional(anyText),
  /** Ids of the items that must be done before. */
  dependencies: textList,
  decisions: jsonOf(listOf(readDecision)),
  /** The trail of changes, oldest first; it only grows. */
  updates: jsonOf(listOf(readUpdate)),
  pr_links: textList,
  assigned_to: optional(anyText),
  /** The place among those of the same priority; a new record without it comes first. */
  sort_order: optional((value) => numberOf(value) ?? 0),
  created_at: '',
  updated_at: '',
  completed_at: optional(anyText),
})
export type VisionItem = Read<typeof rowToVisionItem>
