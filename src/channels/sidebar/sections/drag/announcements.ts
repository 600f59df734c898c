import type { Announcements } from '@dnd-kit/core'
import { sectionOfDragId, zoneBucketOf } from '~/channels/sidebar/sections/drop'
import { getSections } from '~/channels/sidebar/sections/section-list'
import { useAppStore } from '~/foundation/store/app-store'

/** The name of a channel, section or zone, by what it is dragged as or dropped on. */
function nameOf(id: string): string {
  const place = zoneBucketOf(id) ?? sectionOfDragId(id)
  if (place === null) return useAppStore.getState().channels.find(({ slug }) => slug === id)?.name ?? ''
  return getSections().find(({ section_id }) => section_id === place)?.name ?? '빈 영역'
}

/** For those who don't see the drag. */
export const announcements: Announcements = {
  onDragStart: ({ active }) => `${nameOf(String(active.id))} 이동을 시작했습니다.`,
  onDragOver: ({ over }) => (over ? `${nameOf(String(over.id))} 위치입니다.` : '놓을 수 없는 위치입니다.'),
  onDragEnd: ({ active }) => `${nameOf(String(active.id))} 이동을 마쳤습니다.`,
  onDragCancel: ({ active }) => `${nameOf(String(active.id))} 이동을 취소했습니다.`,
}
