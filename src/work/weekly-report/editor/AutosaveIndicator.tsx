/*
 * Tells whether a save is running or, when none is, how long ago the last one was.
 */
import { useTimeText } from '~/foundation/format/use-time-text'
import { Spinner } from '~/foundation/kit/states/Spinner'

function savedText(savedAt: number | undefined): string {
  if (savedAt === undefined) return '자동 저장 대기'
  // Whole seconds, rounded down: 59 seconds still read as seconds, 125 as 2 minutes.
  const seconds = Math.floor((Date.now() - savedAt) / 1000)
  if (seconds < 5) return '저장됨 · 방금'
  return seconds < 60 ? `저장됨 · ${seconds}초 전` : `저장됨 · ${Math.floor(seconds / 60)}분 전`
}

export function AutosaveIndicator({ isSaving, savedAt }: { isSaving: boolean; savedAt: number | undefined }) {
  const saved = useTimeText(() => savedText(savedAt))
  return (
    <span className="flex items-center gap-1.5">
      {isSaving && <Spinner size={12} />}
      {isSaving ? '저장 중…' : saved}
    </span>
  )
}
