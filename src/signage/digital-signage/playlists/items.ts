import { mergeList } from '~/foundation/edits/merge'
import type {
  SignageAsset,
  SignagePlaylist,
  SignagePlaylistEntry,
  SignagePlaylistItem,
  SignageTransition,
  StoredPlaylistItem,
} from '../records'
import type { PreviewItem } from './PlaylistPreview'

/** An item as it is being edited; its key tells rows apart that show the same asset. */
export interface WorkingItem extends SignagePlaylistItem {
  key: number
}

export const transitionLabels: Record<SignageTransition, string> = { fade: '페이드', none: '없음', slide: '슬라이드' }

const usualDwell = 8

export const playlistDraftKey = (id: string) => `signage-playlist:${id}`

export const workingItems = (items: readonly SignagePlaylistItem[]): WorkingItem[] => items.map((item, key) => ({ ...item, key }))

export const storedItems = (items: readonly SignagePlaylistItem[]): StoredPlaylistItem[] =>
  items.map(({ asset_id, dwell_sec, transition, enabled }) => ({ asset_id, dwell_sec, transition, enabled }))

/** The newest items with what was changed here. An asset that is shown twice is told apart by its turn. */
export const mergeItems = (opened: readonly WorkingItem[], edited: readonly WorkingItem[], newest: readonly SignagePlaylistItem[]) =>
  workingItems(mergeList<SignagePlaylistItem>(opened, edited, newest, ({ asset_id }) => asset_id))

export function withAssets(items: WorkingItem[], assets: readonly SignageAsset[], { default_transition }: SignagePlaylist): WorkingItem[] {
  const firstKey = Math.max(-1, ...items.map(({ key }) => key)) + 1
  const added = assets.map((asset, place) => ({
    key: firstKey + place,
    asset_id: asset._id,
    dwell_sec: asset.default_dwell_sec || usualDwell,
    transition: default_transition ?? 'fade',
    enabled: true,
    asset,
  }))
  return [...items, ...added]
}

/** The item changes places with its neighbour above (-1) or below (1). */
export function moved(items: readonly WorkingItem[], place: number, step: -1 | 1): WorkingItem[] {
  const neighbour = items[place + step]
  const item = items[place]
  if (!item || !neighbour) return [...items]
  return items.with(place, neighbour).with(place + step, item)
}

/** What is switched on and still there, as the preview plays it. */
export const previewItems = (items: readonly SignagePlaylistItem[]): PreviewItem[] =>
  items.flatMap(({ enabled, dwell_sec, asset }) =>
    enabled && asset ? [{ type: asset.type, url: asset.url, dwell_sec, duration_sec: asset.duration_sec }] : [],
  )

export const countOf = ({ enabled_count, item_count }: SignagePlaylistEntry): number => enabled_count ?? item_count ?? 0
