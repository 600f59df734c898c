/*
 * Shows one camera with its title and actions, its note if there is one, a card for each stream
 * and a panel for recordings. It keeps no state: what is playing and what is being recorded comes
 * in for all cameras, and is matched here to the streams of this one. Playback is matched by the
 * ids of camera and stream, a recording by a key made from both. Presses go back to the parent,
 * with the stream where one is meant.
 */
import { FolderOpen, Pencil, Trash2 } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Tag } from '~/foundation/kit/marks/Tag'
import { DetailPanel, DetailSection } from '~/foundation/kit/page/DetailPanel'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { cameraService } from '../../cameras/camera-service'
import { type RunningRecordings, recordingKey } from '../playing/running-recordings'
import type { PlaybackSession } from '../playing/use-playback'
import type { CameraRecord, CameraStreamProfile } from '../store/records'
import { RecordingsPanel } from './RecordingsPanel'
import { StreamCard } from './StreamCard'

interface CameraDetailViewProps {
  camera: CameraRecord
  /**
   * The one session there is, which may belong to another camera.
   */
  playing: PlaybackSession | null
  /** A stream is on its way to the screen. */
  isStarting: boolean
  /**
   * Keyed by recordingKey. The cards take the mere presence of a key as a running recording.
   */
  recordings: RunningRecordings
  onPlay(stream: CameraStreamProfile): void
  /**
   * Needs no stream, because there is at most one session to stop.
   */
  onStop(): void
  onToggleRecording(stream: CameraStreamProfile): void
  onEdit(): void
  /**
   * The promise is handed on to ConfirmPopover through onConfirm.
   */
  onDelete(): Promise<unknown>
  onShare(stream: CameraStreamProfile): void
}

/**
 * The callbacks are gathered in `actions`, and the cards wrap those that need a stream in
 * functions that supply it.
 */
export function CameraDetailView({ camera, playing, isStarting, recordings, ...actions }: CameraDetailViewProps) {
  const { name, vendor, location, note, streams } = camera
  // With no session the left side is undefined and matches no id, so null needs no check of its
  // own. A true result also means that `playing` is there, which the cards rely on when they read
  // its stream_id.
  const isPlaying = playing?.camera_id === camera.id
  // Goes through the streams of this camera, since the recordings may include those of others. If
  // the first and third of three streams have an entry, the count is 2; an entry for a stream that
  // the camera no longer has is not counted.
  const recordingCount = streams.filter((stream) => recordings[recordingKey(camera, stream)]).length
  return (
    <DetailPanel
      label={name}
      title={
        <div className="flex items-center gap-2">
          <h2 className="truncate">{name}</h2>
          {vendor && <Tag>{vendor}</Tag>}
          {isPlaying && (
            <Tag tone="emerald">
              <StatusDot tone="emerald" emphasis="pulsing" />
              재생 중
            </Tag>
          )}
          <p className="truncate font-normal text-muted text-small">
            · {location && `${location} · `}
            {streams.length}개 stream
          </p>
        </div>
      }
      actions={
        <>
          <Button
            variant="plain"
            icon={<FolderOpen size={14} />}
            {...tooltip('녹화 폴더 열기')}
            onClick={() => void cameraService.openRecordingsFolder().catch(() => undefined)}
          >
            녹화함
          </Button>
          <Button variant="plain" icon={<Pencil size={14} />} onClick={actions.onEdit}>
            편집
          </Button>
          <ConfirmPopover
            title={`${name} 삭제`}
            description={`${streams.length}개 스트림 + 메모가 사라집니다. 동기화 본도 제거됨.`}
            confirmLabel="삭제"
            onConfirm={actions.onDelete}
          >
            <Button variant="plain-danger" icon={<Trash2 size={14} />}>
              삭제
            </Button>
          </ConfirmPopover>
        </>
      }
    >
      {note && (
        <DetailSection>
          <blockquote className="whitespace-pre-wrap border-line-strong border-l-2 pl-3 text-soft">{note}</blockquote>
        </DetailSection>
      )}
      <DetailSection title="스트림 프로파일">
        <ul aria-label="스트림 프로파일" className="space-y-3">
          {streams.map((stream) => (
            <li key={stream.id}>
              <StreamCard
                stream={stream}
                isPlaying={isPlaying && playing.stream_id === stream.id}
                isStarting={isStarting}
                isRecording={recordingKey(camera, stream) in recordings}
                onPlay={() => actions.onPlay(stream)}
                onStop={actions.onStop}
                onToggleRecording={() => actions.onToggleRecording(stream)}
                onShare={() => actions.onShare(stream)}
              />
            </li>
          ))}
        </ul>
      </DetailSection>
      <RecordingsPanel cameraName={name} recordingCount={recordingCount} />
    </DetailPanel>
  )
}
