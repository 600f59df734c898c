import type {
  NewAsset,
  SignageAssignment,
  SignageCampaign,
  SignageOrientation,
  SignagePlaylist,
  SignageSchedule,
  StoredPlaylistItem,
} from '~/signage/digital-signage/records'
import { Refusal } from '../../../refusal'

export interface Asset extends NewAsset {
  _id: string
  thumb_url?: string
  tags: string[]
  /** Out of the library and off the screens, but still named in reports. */
  archived: boolean
}

export type Playlist = Pick<SignagePlaylist, '_id' | 'name'> & { items: StoredPlaylistItem[] }
export type Campaign = Omit<SignageCampaign, 'status'>

export interface Group {
  _id: string
  name: string
  assignment: SignageAssignment
}

/** What a player last told about itself. */
export interface Report {
  at: number
  app_version: string | null
  screen_w: number
  screen_h: number
  current_asset_id: string | null
}

export interface Display {
  _id: string
  device_id: string
  name: string
  location: string
  region: string
  tags: string[]
  /** Null until somebody chooses it at the console; so long the device goes by its own setting. */
  orientation: SignageOrientation | null
  group_id: string | null
  assignment: SignageAssignment
  channel: 'stable' | 'canary'
  pinned_version: string | null
  report: Report
  /** A screen of the company's: it reports every half minute by itself. */
  reportsByItself: boolean
}

/** Showings of one asset on one device; players report them singly, the seed by the day. */
export interface Plays {
  device_id: string
  asset_id: string
  at: number
  seconds: number
  count: number
}

/** A dedicated player that shows its code and waits to be claimed. */
type WaitingDevice = Pick<Display, 'device_id' | 'report'>

/** Each map is in the order in which its records were made. */
export interface Signage {
  assets: Map<string, Asset>
  playlists: Map<string, Playlist>
  schedules: Map<string, SignageSchedule>
  campaigns: Map<string, Campaign>
  groups: Map<string, Group>
  displays: Map<string, Display>
  releases: string[]
  rollout: { stable_version: string | null; canary_version: string | null }
  plays: Plays[]
  waiting: Map<string, WaitingDevice>
}

export const unassigned: SignageAssignment = { kind: 'none', playlist_id: null, schedule_id: null }

/** The record of that id; the refusal says what was looked for. */
export function named<Item>(items: Map<string, Item>, id: unknown, what: string): Item {
  const item = items.get(String(id))
  if (!item) throw new Refusal(404, `${what} 찾을 수 없습니다.`)
  return item
}
