/*
 * Shows a call's transcript in a modal and follows it until the work on it ends. useTranscript
 * loads it by id and polls while it is pending or processing; loadTranscript turns a missing one
 * into an error, so that TranscriptText is given an error, nothing yet, or a transcript.
 * TranscriptText then picks a single view, and the order of its checks matters. The footer with
 * the provider and the start of the call's id waits until the work has ended.
 */
import { FileText, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { usePolling } from '~/foundation/async/polling'
import { useLoad } from '~/foundation/async/use-load'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { Loading } from '~/foundation/kit/states/Loading'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { CallTranscript } from '~/platform/bridge/tool-records/call-recordings'
import { formatTranscriptOffset } from '../call-formats'
import { getTranscript, isAudioOnlyRecording } from './service'

interface TranscriptViewerProps {
  callId: string
  /**
   * Null when there is no transcript to ask for; a fixed message then takes the place of any load
   * error.
   */
  transcriptId: string | null
  peerName: string
  onClose(): void
}

const pollMs = 2000

const isUnderWay = ({ status }: CallTranscript) => status === 'pending' || status === 'processing'

/** What was said in a call; it appears by itself once it is written. */
export function TranscriptViewer({ callId, transcriptId, peerName, onClose }: TranscriptViewerProps) {
  const { data: transcript, error } = useTranscript(transcriptId)
  // A failed transcript counts as finished too, so the footer appears for it as well.
  const isFinished = transcript !== undefined && !isUnderWay(transcript)
  return (
    <Modal
      open
      size={520}
      icon={<FileText size={18} />}
      title={`${peerName} · 통화 전사`}
      onClose={onClose}
      footer={
        isFinished && (
          <p className="flex w-full justify-between gap-3 text-muted text-small">
            <span>
              제공: {transcript.provider}
              {transcript.language && ` · ${transcript.language}`}
            </span>
            <span className="font-mono">{callId.slice(0, 8)}</span>
          </p>
        )
      }
    >
      <TranscriptText transcript={transcript} error={transcriptId ? error : '이 통화에는 전사 정보가 없습니다.'} />
    </Modal>
  )
}

/** Asks again until the transcript is finished, or cannot be had. */
function useTranscript(id: string | null) {
  // An empty id counts as none, in line with the truthiness test that picks the message above.
  const transcript = useLoad(id || null, loadTranscript, { reportsRefreshFailure: true })
  const { data, error, refresh } = transcript
  // An error ends the polling even if the last known status is still 'processing'.
  usePolling(refresh, data && error === undefined && isUnderWay(data) ? pollMs : null)
  return transcript
}

async function loadTranscript(id: string): Promise<CallTranscript> {
  const transcript = await getTranscript(id)
  // Undefined means "still loading" to TranscriptText, so without this throw a missing transcript
  // would show as loading without end.
  if (!transcript) throw new Error('전사를 찾을 수 없습니다.')
  return transcript
}

function TranscriptText({ transcript, error }: { transcript: CallTranscript | undefined; error: string | undefined }) {
  // Comes first because an earlier transcript can still be held beside the error of a later poll.
  if (error !== undefined) {
    return <Notice icon={<TriangleAlert size={20} className="text-amber-600" />} title={error} />
  }
  if (!transcript) return <Loading />
  if (isUnderWay(transcript)) {
    return <Notice icon={<Spinner size={20} />} title="전사 처리 중…" text="완료되면 자동으로 표시됩니다." />
  }
  // Must stand before the check for 'failed': an audio-only recording has that status too and
  // would otherwise be shown as a failed transcription.
  if (isAudioOnlyRecording(transcript)) {
    return <Notice title="녹음만 저장되었습니다." text="음성 텍스트 변환(전사) 기능은 준비 중입니다." />
  }
  if (transcript.status === 'failed') {
    return <Notice title={<span className="text-rose-700">전사에 실패했습니다.</span>} text={transcript.error} />
  }
  const { segments, text } = transcript
  // Timed segments are preferred, and the plain text serves when there are none. Only when both
  // are empty is no speech reported.
  if (segments.length > 0) {
    return (
      <ol className="space-y-1.5 text-reading">
        {segments.map((segment, place) => (
          <li key={place} className="flex gap-3">
            <span className="w-10 shrink-0 text-right font-mono text-muted text-small leading-5.5">
              {formatTranscriptOffset(segment.start)}
            </span>
            <span className="min-w-0 flex-1">{segment.text}</span>
          </li>
        ))}
      </ol>
    )
  }
  if (text) return <p className="whitespace-pre-wrap text-reading">{text}</p>
  return <Notice title="인식된 음성이 없습니다." />
}

function Notice({ icon, title, text }: { icon?: ReactNode; title: ReactNode; text?: string }) {
  return (
    <div role="status" className="flex flex-col items-center gap-2 py-8 text-center">
      {icon}
      <p className="font-semibold text-ink text-reading">{title}</p>
      {text && <p className="text-muted">{text}</p>}
    </div>
  )
}
