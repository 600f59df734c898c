import { previewItems } from '../playlists/items'
import type { PreviewItem } from '../playlists/PlaylistPreview'
import type { SignageSchedule } from '../records'
import { signageApi } from '../service'

export interface NowPlaying {
  items: PreviewItem[]
  title: string
}

/** What the saved schedule plays at this moment, or in words why there is nothing to see. First tells which rule it is that plays. */
export async function previewNow(
  { _id, default_playlist_id }: SignageSchedule,
  onActive: (label: string) => void,
): Promise<NowPlaying | string> {
  const { active_playlist_id, active_playlist_name } = await signageApi.previewSchedule(_id)
  onActive(active_playlist_name ? `지금 활성: ${active_playlist_name}` : '지금은 기본 편성')
  const id = active_playlist_id ?? default_playlist_id
  if (!id) return '지금 재생할 편성이 없습니다 (활성 규칙·기본 편성 모두 없음)'
  const playlist = await signageApi.getPlaylist(id)
  const items = previewItems(playlist.items)
  return items.length > 0 ? { items, title: `지금 재생 — ${playlist.name}` } : `'${playlist.name}' 에 재생할 콘텐츠가 없습니다`
}
