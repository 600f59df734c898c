/*
 * Lists the user's recordings and carries out what their rows ask for. One load, keyed by a
 * growing limit, supplies the rows; polling, the host's history event and a timer after a retry
 * all refresh that load, and a retry or deletion patches its data once the host has agreed. Search
 * narrows the loaded rows without asking the host. Which recording plays and which transcript is
 * open are held here rather than in the rows, so at most one of each is active.
 */
import { Mic, SearchX } from 'lucide-react'
import { useState } from 'react'
import { copyText } from '~/foundation/actions/clipboard'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { usePolling } from '~/foundation/async/polling'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { Button } from '~/foundation/kit/buttons/Button'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { PageBody } from '~/foundation/kit/page/Page'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { hostPart } from '~/platform/bridge/host-part'
import type { CallRecording } from '~/platform/bridge/tool-records/call-recordings'
import { RecordingRow } from './RecordingRow'
import { recordingTitle, searchRecordings } from './recording-list'
import { getTranscript, listMyRecordings } from './service'
import { TranscriptViewer } from './TranscriptViewer'

const pageOfRecordings = 100
/** Time for the host to begin. */
const reloadAfterMs = 4000
/** A transcription can hang for good, and the window stay open all day. */
const followPendingMs = 30_000

/** The user's recorded calls: to hear, read, keep and delete. */
export function RecordingsBox() {
  // This is the key of the load, so a larger limit reads the list again from its start, 200 rows
  // rather than the next 100.
  const [limit, setLimit] = useState(pageOfRecordings)
  // keepPrevious leaves the shown rows in place while a larger limit loads or after it fails.
  const recordings = useLoad(limit, listRecordings, {
    keepPrevious: true,
    onFailure: (failure) => console.warn('[voice-call] load recordings failed', errorMessage(failure)),
  })
  // Until the first answer there are no rows, and hasMore is false.
  const { rows: all, hasMore } = recordings.data ?? { rows: [], hasMore: false }
  // With null there is no polling. A retry that marks its row as pending switches it on again by
  // itself, and it ends once no loaded row is pending or processing.
  usePolling(recordings.refresh, all.some(isBeingTranscribed) ? followPendingMs : null)
  // A call that was recorded has ended.
  useSubscription(api.voiceCall?.onHistoryChanged, recordings.refresh)
  const [query, setQuery] = useState('')
  const [playingId, setPlayingId] = useState<string>()
  // The record as it stood at the click. The viewer loads the transcript itself, so it needs just
  // the ids and the name from it.
  const [read, setRead] = useState<CallRecording>()

  // Actions are keyed by the recording's id, so that busyKeys can tell which rows to show as busy.
  const keyOf = ({ id }: CallRecording) => id
  const retry = useAction(
    async ({ id }: CallRecording) => {
      // The host goes first: if it refuses, the patch, the toast and the timer below are skipped
      // and the row keeps its status.
      await hostPart('voiceCall').retryTranscript(id)
      recordings.update(({ rows, hasMore }) => ({
        hasMore,
        rows: rows.map((row) => (row.id === id ? { ...row, status: 'pending' } : row)),
      }))
      toast('재전사를 시작했습니다', 'info')
      // Looks once after 4 s, well ahead of the 30 s poll, to replace the assumed 'pending' with
      // what the host reports.
      setTimeout(recordings.refresh, reloadAfterMs)
    },
    { keyOf, errorText: '재전사 실패: ' },
  )
  const remove = useAction(
    async ({ id }: CallRecording) => {
      await hostPart('voiceCall').deleteRecording(id)
      // Takes the row out at once, without waiting for another read of the list.
      recordings.update(({ rows, hasMore }) => ({ hasMore, rows: rows.filter((row) => row.id !== id) }))
      // Another recording may have been started while the host was deleting, so the player closes
      // only if it still belongs to this one.
      setPlayingId((playing) => (playing === id ? undefined : playing))
      toast('녹음을 삭제했습니다', 'success')
    },
    { keyOf, errorText: '삭제 실패: ' },
  )
  // Not counted in the rows' isBusy below, so the menu stays usable while the text is fetched.
  const copy = useAction(copyTranscript, { keyOf, errorText: '복사 실패: ' })

  async function askAndRemove(recording: CallRecording): Promise<void> {
    const agreed = await askConfirmation({
      title: '이 녹음을 삭제할까요?',
      description: '오디오·전사·통화 카드가 함께 삭제됩니다. 자료실에 저장한 녹음도 재생할 수 없게 됩니다.',
      confirmLabel: '삭제',
      variant: 'danger',
    })
    if (agreed) await remove.run(recording)
  }

  // An empty query matches every loaded row, so the list needs no separate path for "no search".
  const found = searchRecordings(all, query)
  // The full-page states serve only as long as there is no data. Later failures appear under the
  // list through LoadFailure, and later loading shows on the button.
  if (recordings.isLoading && !recordings.data) return <Loading />
  if (!recordings.data && recordings.error !== undefined) {
    return <ErrorState title="불러오지 못했습니다" description={recordings.error} onRetry={recordings.reload} />
  }
  return (
    <PageBody>
      <SearchField className="max-w-80 narrow:max-w-none" placeholder="상대·내용 검색" value={query} onSearch={setQuery} />
      {query.trim() && hasMore && <p className="text-muted text-small">최근 녹음 {all.length}개 안에서 찾은 결과입니다.</p>}
      {found.length === 0 ? (
        <div className="grow">
          {all.length === 0 ? (
            <EmptyState icon={<Mic size={20} />} title="아직 녹음이 없습니다." description="통화 중 녹음 버튼으로 시작하세요." />
          ) : (
            <EmptyState icon={<SearchX size={20} />} title="검색 결과가 없습니다." />
          )}
        </div>
      ) : (
        <ul aria-label="녹음" className="-mx-2 flex flex-col">
          {found.map((recording) => (
            <RowBoundary key={recording.id} as="li" record={recording}>
              <RecordingRow
                recording={recording}
                isPlaying={recording.id === playingId}
                isBusy={[retry, remove].some(({ busyKeys }) => busyKeys.includes(recording.id))}
                onPlay={() => setPlayingId(recording.id === playingId ? undefined : recording.id)}
                onRead={() => setRead(recording)}
                onRetry={() => void retry.run(recording)}
                onCopy={() => void copy.run(recording)}
                onDelete={() => void askAndRemove(recording)}
              />
            </RowBoundary>
          ))}
        </ul>
      )}
      <LoadFailure load={recordings} />
      {hasMore && recordings.error === undefined && (
        <Button className="mx-auto" busy={recordings.isLoading} onClick={() => setLimit(limit + pageOfRecordings)}>
          더 보기
        </Button>
      )}
      {read && (
        <TranscriptViewer
          callId={read.call_id}
          transcriptId={read.id}
          peerName={recordingTitle(read).name}
          onClose={() => setRead(undefined)}
        />
      )}
    </PageBody>
  )
}

async function listRecordings(limit: number) {
  const rows = await listMyRecordings({ limit })
  // A filled limit is taken to mean that more may follow. With exactly 100 recordings, limit 100
  // gives true and the button shows; the next load brings 100 of 200, gives false, and the button
  // goes.
  return { rows, hasMore: rows.length >= limit }
}

const isBeingTranscribed = ({ status }: CallRecording) => status === 'pending' || status === 'processing'

async function copyTranscript({ id }: CallRecording): Promise<void> {
  // A missing transcript and an empty text both end in a warning. A clipboard that refuses throws
  // instead, so that the copy action reports it under its own error text.
  const text = (await getTranscript(id))?.text
  if (!text) toast('복사할 전사 텍스트가 없습니다', 'warn')
  else if (await copyText(text)) toast('전사 텍스트를 복사했습니다', 'success')
  else throw new Error('클립보드를 사용할 수 없습니다')
}
