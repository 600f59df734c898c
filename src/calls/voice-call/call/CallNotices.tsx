/*
 * Stacks the notices of a call, each drawn from its own part of the shared call state and absent
 * when that part is empty. The container hides itself when nothing is rendered in it, so the
 * components must return null rather than an empty element. Dismissing a notice or unblocking
 * playback writes back to the same state, which then removes it.
 */
import { Volume2 } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { useCall } from './session/call-state'

/** What there is to know besides the people: who records, and what went wrong. */
export function CallNotices() {
  // The button merely clears this flag; no audio is played from here.
  const isPlaybackBlocked = useCall((state) => state.isPlaybackBlocked)
  const mediaError = useCall((state) => state.mediaError)
  return (
    <div className="flex shrink-0 flex-col items-center gap-2 px-3 empty:hidden *:last:mb-2">
      <RecordingBadge />
      <RecordingNotice />
      <LostRecordings />
      {mediaError && (
        <NoticeStrip level="error" className="w-full">
          {mediaError}
        </NoticeStrip>
      )}
      {isPlaybackBlocked && (
        <Button
          variant="primary"
          icon={<Volume2 size={14} />}
          className="[-webkit-app-region:no-drag]"
          onClick={() => useCall.setState({ isPlaybackBlocked: false })}
        >
          탭하여 통화 음성 재생
        </Button>
      )}
    </div>
  )
}

function RecordingBadge() {
  const isRecording = useCall((state) => state.isRecording)
  const otherRecorder = useCall((state) => state.otherRecorder)
  // The user's own recording takes precedence: when both sides record, the badge says "녹음 중"
  // without naming the other.
  if (!isRecording && !otherRecorder) return null
  return (
    <p role="status" className="flex max-w-full items-center gap-1.5 rounded-full bg-well px-3 py-1 text-ink text-small">
      <StatusDot tone="rose" emphasis="pulsing" />
      <span className="truncate">{isRecording ? '녹음 중' : `${otherRecorder}님이 녹음 중`}</span>
    </p>
  )
}

/**
 * Two values lead to a notice, "saving" to a spinner and "limit" to a warning; for others nothing
 * is shown.
 */
function RecordingNotice() {
  const notice = useCall((state) => state.recordingNotice)
  if (notice === 'saving') {
    return (
      <p role="status" className="flex items-center gap-2 py-1 text-soft">
        <Spinner /> 녹음 저장 중…
      </p>
    )
  }
  if (notice !== 'limit') return null
  return (
    <NoticeStrip level="warn" className="w-full">
      녹음 용량 한도에 도달해 중단되었습니다.
    </NoticeStrip>
  )
}

function LostRecordings() {
  // A list, since several recordings can fail to be saved in one call, each with its own row and
  // its own retry.
  const lost = useCall((state) => state.lostRecordings)
  return lost.map((recording, place) => {
    // Compares by identity, so that two losses with the same reason stay distinct and only the
    // chosen one goes.
    const dismiss = () => useCall.setState({ lostRecordings: lost.filter((other) => other !== recording) })
    return (
      <NoticeStrip
        key={place}
        level="error"
        className="w-full [-webkit-app-region:no-drag]"
        action={
          <>
            <Button
              variant="plain-danger"
              size="small"
              onClick={() => {
                // The row goes at once, without waiting for the outcome of the new attempt.
                recording.saveAgain()
                dismiss()
              }}
            >
              다시 시도
            </Button>
            <Button variant="plain-danger" size="small" onClick={dismiss}>
              닫기
            </Button>
          </>
        }
      >
        녹음 저장 실패: {recording.reason}
      </NoticeStrip>
    )
  })
}
