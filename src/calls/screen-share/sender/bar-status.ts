/*
 * Turns a share's state into the bar's texts: a fixed title per mode, and a status line of
 * audience, picture size and quality that leaves out what is not known yet.
 */
import type { ShareMode, ShareState } from '../sharing/screen-share'

export const sharingTitles: Record<ShareMode, string> = { display: '캐스트 중', broadcast: '발표 중', conversation: '공유 중' }

const watching = (viewers: number) => `${viewers}명 시청 중`

/**
 * For a broadcast the order counts: an error hides the viewer count, and so does a missing level.
 */
function audience(mode: ShareMode, { viewers, level, publishError }: ShareState, target: string): string {
  switch (mode) {
    case 'display':
      return viewers > 0 ? '회의실 표시 중' : '연결 중…'
    case 'conversation':
      return viewers > 0 ? watching(viewers) : `${target} · [보기] 대기`
    case 'broadcast':
      if (publishError) return publishError
      if (!level) return '연결 중…'
      return viewers > 0 ? watching(viewers) : `${target} · 라이브 발표 송출 중`
  }
}

/** Who watches, and what picture they get. */
export function sharingStatus(mode: ShareMode, state: ShareState, target: string): string {
  if (state.isCastOver) return '회의실에 더 이상 표시되지 않습니다'
  const { picture, level } = state
  const size = picture && `${picture.width}×${picture.height}`
  const quality = level && level.label + (level.index > 0 ? '(자동조정)' : '')
  // Two viewers of a conversation share at 1920×1080, with level label "1080p" and index 1, give
  // "2명 시청 중 · 1920×1080 · 1080p(자동조정)".
  return [audience(mode, state, target), size, quality].filter(Boolean).join(' · ')
}
