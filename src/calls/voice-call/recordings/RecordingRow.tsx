/*
 * Draws one recorded call as a list item: whom it was with, when, how long, how far its transcript
 * is, and the buttons and menu that act on it. Playing, reading, retrying, copying and deleting
 * are handed up through callbacks, so the list that renders the row carries them out; downloading
 * and saving to the library start here. The row itself holds the menu's anchor and the download's
 * progress, while isPlaying and the rest of the busy state come from outside. An audio-only
 * recording goes without the status chip, the transcript button and the copy entry.
 */
import { Archive, Copy, Download, EllipsisVertical, FileText, Play, RotateCw, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { saveToLibrary } from '~/foundation/actions/save-to-library'
import { useAction } from '~/foundation/async/use-action'
import { AudioPlayer } from '~/foundation/audio/AudioPlayer'
import { saveFromAddress } from '~/foundation/files/download-file'
import { useTimeText } from '~/foundation/format/use-time-text'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Menu } from '~/foundation/kit/popups/Menu'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { useMediaAddress } from '~/foundation/server/media-url'
import type { CallRecording } from '~/platform/bridge/tool-records/call-recordings'
import { callRelativeTime, formatCallDuration } from '../call-formats'
import { LetterAvatar } from '../LetterAvatar'
import { canTranscribeAgain, recordingTitle } from './recording-list'
import { isAudioOnlyRecording } from './service'
import { TranscriptStatusChip } from './TranscriptStatusChip'

interface RecordingRowProps {
  recording: CallRecording
  isPlaying: boolean
  /**
   * Work the list is doing on this recording, a retry or a deletion; the row adds its own download
   * to it.
   */
  isBusy: boolean
  onPlay(): void
  onRead(): void
  onRetry(): void
  onCopy(): void
  onDelete(): void
}

export function RecordingRow(props: RecordingRowProps) {
  const { recording, isPlaying, onPlay, onRead } = props
  // The element the menu hangs from doubles as its open state: null means closed, so no separate
  // flag can disagree with it.
  const [menuAnchor, setMenuAnchor] = useState<HTMLElement | null>(null)
  // The hook gives back a resolver, called here at once. The player and the download take the
  // resolved address, while the library entry keeps audio_url as it is stored.
  const address = useMediaAddress()(recording.audio_url)
  const time = useTimeText(() => callRelativeTime(recording.created_at))
  const { name, others } = recordingTitle(recording)
  const fileName = `${name}_${time}.webm`
  const isAudioOnly = isAudioOnlyRecording(recording)
  // The file's name changes with the time.
  const download = useAction(saveFromAddress, { keyOf: (from) => from, errorText: '다운로드 실패: ' })
  // Either kind of work disables the menu button and puts a spinner in it; playing and reading
  // stay possible meanwhile.
  const isBusy = props.isBusy || download.isBusy
  return (
    <li className="rounded-6 px-2 hover:bg-hover">
      <div className="flex h-14 items-center gap-3">
        <LetterAvatar name={name} />
        <div className="min-w-0 flex-1">
          <p className="truncate font-medium text-ink narrow:text-[15px]">
            {name}
            {others}
          </p>
          <p className="flex items-center gap-1 whitespace-nowrap text-muted text-small">
            {time}
            {recording.duration_sec !== undefined && <span>· {formatCallDuration(recording.duration_sec)}</span>}
            {!isAudioOnly && <TranscriptStatusChip status={recording.status} />}
          </p>
        </div>
        <div className="flex shrink-0 items-center gap-0.5">
          <IconButton label="재생" active={isPlaying} onClick={onPlay}>
            <Play />
          </IconButton>
          {!isAudioOnly && (
            <IconButton label="전사 보기" onClick={onRead}>
              <FileText />
            </IconButton>
          )}
          <IconButton
            label="더보기"
            aria-haspopup="menu"
            aria-expanded={menuAnchor !== null}
            disabled={isBusy}
            onClick={({ currentTarget }) => setMenuAnchor(menuAnchor ? null : currentTarget)}
          >
            {isBusy ? <Spinner size={16} /> : <EllipsisVertical />}
          </IconButton>
        </div>
      </div>
      {isPlaying && (
        <div className="pb-2.5 pl-11 narrow:pl-0">
          <AudioPlayer src={address} fileName={fileName} />
        </div>
      )}
      {menuAnchor && (
        <Menu
          label="더보기"
          placement="bottom-end"
          anchor={menuAnchor}
          onClose={() => setMenuAnchor(null)}
          items={[
            canTranscribeAgain(recording) && { label: '재전사', icon: <RotateCw />, onSelect: props.onRetry },
            !isAudioOnly && { label: '텍스트 복사', icon: <Copy />, onSelect: props.onCopy },
            { label: '다운로드', icon: <Download />, onSelect: () => void download.run(address, fileName) },
            { label: '자료실에 저장', icon: <Archive />, onSelect: () => void keepInLibrary(recording, name) },
            { label: '삭제', icon: <Trash2 />, danger: true, onSelect: props.onDelete },
          ]}
        />
      )}
    </li>
  )
}

/**
 * The entry refers to the same audio_url with owned: false. That ties in with the question asked
 * before a deletion, which warns that a recording saved to the library can no longer be played
 * afterwards.
 */
const keepInLibrary = ({ id, audio_url, duration_sec }: CallRecording, name: string) =>
  saveToLibrary({
    kind: 'recording',
    title: `${name} 녹음`,
    file: { url: audio_url, mime: 'audio/webm', duration_sec, owned: false },
    source: { plugin: 'voice-call', ref_id: id, ref_kind: 'transcript' },
  })
