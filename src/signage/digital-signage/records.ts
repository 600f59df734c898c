import {
  fieldOf,
  fieldsOf,
  idOf,
  listOf,
  numberOf,
  numberOrNull,
  oneOf,
  optional,
  orElse,
  type Read,
  recordOf,
  recordOrDefaults,
  textOf,
  textOrNull,
  timeOrNull,
  timeTextOf,
} from '~/platform/bridge/json-fields'

/*
 * What the signage service keeps. Ids are the server's, times ISO 8601 texts, durations whole seconds.
 */

export const transitions = ['fade', 'none', 'slide'] as const
export type SignageTransition = (typeof transitions)[number]

export const orientations = ['landscape', 'portrait'] as const
export type SignageOrientation = (typeof orientations)[number]

const readMediaType = orElse(oneOf(['image', 'video']), 'image')
const readOrientation = orElse(oneOf(orientations), 'landscape')
const readTexts = listOf(textOf)

/** One picture or video. */
export const readAsset = recordOf({
  _id: idOf,
  title: '',
  type: readMediaType,
  /** Of the uploaded file: a server path or an absolute address. */
  url: '',
  thumb_url: optional(textOf),
  mime: '',
  size: 0,
  width: numberOrNull,
  height: numberOrNull,
  /** Null for pictures, and for videos whose length nobody could read. */
  duration_sec: numberOrNull,
  default_dwell_sec: 0,
  tags: readTexts,
})
export type SignageAsset = Read<typeof readAsset>
export type NewAsset = Omit<SignageAsset, '_id' | 'thumb_url' | 'tags'>
export type AssetPatch = Pick<SignageAsset, 'title' | 'default_dwell_sec' | 'tags'>

export const readPlaylistEntry = recordOf({
  _id: idOf,
  name: '',
  enabled_count: optional(numberOf),
  item_count: optional(numberOf),
})
export type SignagePlaylistEntry = Read<typeof readPlaylistEntry>

const readPlaylistItem = recordOf({
  asset_id: idOf,
  dwell_sec: 0,
  transition: orElse(oneOf(transitions), 'fade'),
  enabled: true,
  /** Missing when the asset no longer exists. */
  asset: optional(readAsset),
})
export type SignagePlaylistItem = Read<typeof readPlaylistItem>

export const readPlaylist = recordOf({
  _id: idOf,
  name: '',
  enabled_count: optional(numberOf),
  item_count: optional(numberOf),
  default_transition: optional(oneOf(transitions)),
  items: listOf(readPlaylistItem),
})
export type SignagePlaylist = Read<typeof readPlaylist>
export type StoredPlaylistItem = Omit<SignagePlaylistItem, 'asset'>

export const assignmentKinds = ['none', 'playlist', 'schedule'] as const

/** What a display or a group plays by itself. Only the id of its kind is set. */
const readAssignment = recordOrDefaults({
  kind: orElse(oneOf(assignmentKinds), 'none'),
  playlist_id: orElse(idOf, null),
  schedule_id: orElse(idOf, null),
})
export type SignageAssignment = Read<typeof readAssignment>

const readDisplayStatus = recordOf({
  app_version: optional(textOf),
  last_heartbeat_at: optional(timeTextOf),
  screen_w: optional(numberOf),
  screen_h: optional(numberOf),
})

const readCurrentAsset = recordOf({ url: '', thumb_url: optional(textOf), type: readMediaType })

export const readDisplay = recordOf({
  _id: idOf,
  device_id: '',
  name: '',
  location: '',
  region: '',
  tags: readTexts,
  orientation: readOrientation,
  group_id: orElse(idOf, null),
  assignment: readAssignment,
  channel: orElse(oneOf(['stable', 'canary']), 'stable'),
  /** Null while the display follows its channel. */
  pinned_version: textOrNull,
  online: false,
  /** As the player last reported it. */
  status: optional(readDisplayStatus),
  /** What the display shows now. */
  current_asset: optional(readCurrentAsset),
})
export type SignageDisplay = Read<typeof readDisplay>
export type DisplayPatch = Partial<Omit<SignageDisplay, '_id' | 'device_id' | 'online' | 'status' | 'current_asset'>>

export const readDisplayList = recordOrDefaults({
  items: listOf(readDisplay),
  facets: recordOrDefaults({ tags: readTexts, regions: readTexts }),
  summary: recordOrDefaults({ total: 0, online: 0, offline: 0 }),
})

/** What several displays take at once. */
export type BulkOperation = { assignment: SignageAssignment } | { set_group_id: string | null } | { add_tags: string[] }

export const readDisplayGroup = recordOf({ _id: idOf, name: '', display_count: 0, assignment: readAssignment })
export type SignageDisplayGroup = Read<typeof readDisplayGroup>

/** One weekly time slot. Where slots overlap, the higher priority plays. */
const readScheduleRule = recordOf({
  id: idOf,
  label: '',
  /** 0 is Sunday. */
  days: listOf(numberOf),
  /** "HH:MM"; the end may be "24:00". */
  start: '',
  end: '',
  playlist_id: orElse(idOf, ''),
  priority: 0,
})
export type SignageScheduleRule = Read<typeof readScheduleRule>

export const readSchedule = recordOf({
  _id: idOf,
  name: '',
  timezone: textOrNull,
  /** Plays while no rule does. */
  default_playlist_id: orElse(idOf, null),
  rules: listOf(readScheduleRule),
})
export type SignageSchedule = Read<typeof readSchedule>

/** Both are null while the default playlist plays. */
export const readSchedulePreview = recordOrDefaults({
  active_playlist_id: orElse(idOf, null),
  active_playlist_name: textOrNull,
})

export const targetKinds = ['all', 'tags', 'groups', 'displays'] as const
export type SignageTargetKind = (typeof targetKinds)[number]

const readTarget = recordOrDefaults({
  kind: orElse(oneOf(targetKinds), 'all'),
  tags: readTexts,
  group_ids: listOf(idOf),
  display_ids: listOf(idOf),
})

export const readCampaign = recordOf({
  _id: idOf,
  name: '',
  playlist_id: orElse(idOf, ''),
  target: readTarget,
  /** Null starts at once, or never ends. */
  start_at: timeOrNull,
  end_at: timeOrNull,
  /** The higher wins. */
  priority: 100,
  enabled: true,
  status: orElse(oneOf(['active', 'scheduled', 'ended', 'disabled']), 'active'),
})
export type SignageCampaign = Read<typeof readCampaign>
export type CampaignBody = Omit<SignageCampaign, '_id' | 'status'>

/** The target versions of the two channels, and the versions that the players report. */
export const readRollout = recordOrDefaults({
  stable_version: textOrNull,
  canary_version: textOrNull,
  total_displays: 0,
  canary_displays: 0,
  version_distribution: listOf(recordOf({ version: textOf, count: 0 })),
})
export type SignageRollout = Read<typeof readRollout>
export type RolloutTargets = Pick<SignageRollout, 'stable_version' | 'canary_version'>

export const readHealth = recordOrDefaults({
  total: 0,
  online: 0,
  offline: 0,
  outdated: 0,
  unassigned: 0,
  offline_displays: listOf(recordOrDefaults({ name: '' })),
})
export type SignageHealth = Read<typeof readHealth>

export const readPlayReport = recordOrDefaults({
  total_plays: 0,
  total_seconds: 0,
  by_asset: listOf(recordOf({ asset_id: idOf, title: '', type: readMediaType, thumb_url: optional(textOf), plays: 0, total_seconds: 0 })),
})
export type SignageProofOfPlay = Read<typeof readPlayReport>

/** One showing of one item. */
export interface SignagePlayEvent {
  asset_id: string
  playlist_id: string | null
  /** When it started. */
  played_at: string
  duration_shown_sec: number
}

export interface SignageHeartbeat {
  current_asset_id: string | null
  current_playlist_id: string | null
  app_version: string | null
  /** In physical pixels. */
  screen_w: number
  screen_h: number
  resolved_revision: string | null
}

const readPlayerItem = recordOf({
  asset_id: idOf,
  type: readMediaType,
  url: textOf,
  dwell_sec: 0,
  duration_sec: numberOrNull,
})
export type SignagePlayerItem = Read<typeof readPlayerItem>

const readPlayerFields = recordOf({
  /** Compared for equality only. */
  revision: orElse(idOf, ''),
  playlist_id: orElse(idOf, null),
  display: orElse(recordOf({ name: '', orientation: optional(oneOf(orientations)) }), null),
  items: listOf(readPlayerItem),
})
export type SignagePlayerPlaylist = Read<typeof readPlayerFields>

/** What a device plays, as the server resolved it. An answer without a list of items is none. */
export const readPlayerPlaylist = (value: unknown): SignagePlayerPlaylist | undefined =>
  Array.isArray(fieldsOf(value).items) ? readPlayerFields(value) : undefined

export const readItems = <Entry>(read: (value: unknown) => Entry | undefined) => fieldOf('items', listOf(read))
