import { Circle, Hash, Play, Square } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { maskStreamCredentials } from '../../cameras/stream-urls'
import { type CameraStreamProfile, streamProtocolLabels } from '../store/records'

interface StreamCardProps {
  stream: CameraStreamProfile
  isPlaying: boolean
  isStarting: boolean
  isRecording: boolean
  onPlay(): void
  onStop(): void
  onToggleRecording(): void
  onShare(): void
}

/** One way to see the camera. */
export function StreamCard({ stream, isPlaying, isStarting, isRecording, ...actions }: StreamCardProps) {
  const { label, protocol, codec_hint, width, height, fps, url } = stream
  const address = maskStreamCredentials(url)
  return (
    <div className="rounded-8 border border-line p-3">
      <div className="flex flex-wrap items-center gap-2">
        <StatusDot tone={isPlaying ? 'emerald' : 'slate'} emphasis={isPlaying ? 'pulsing' : 'pale'} />
        <h4 className="font-semibold text-ink">{label}</h4>
        <Tag tone="indigo">{streamProtocolLabels[protocol]}</Tag>
        {codec_hint && <Tag>{codec_hint.toUpperCase()}</Tag>}
        <span className="text-muted text-small">
          {width && height && `${width}×${height} `}
          {fps && `${fps}fps`}
        </span>
        <div className="ml-auto flex items-center gap-1.5">
          <Button
            size="small"
            variant="plain"
            icon={<Hash size={14} />}
            {...tooltip('채널에 카메라 카드로 등록')}
            onClick={actions.onShare}
          >
            채널
          </Button>
          {isRecording ? (
            <Button
              size="small"
              variant="danger"
              icon={<Circle size={12} className="fill-current motion-safe:animate-pulse" />}
              {...tooltip('녹화 중지')}
              onClick={actions.onToggleRecording}
            >
              녹화 중
            </Button>
          ) : (
            <Button
              size="small"
              variant="plain"
              icon={<Circle size={12} className="fill-rose-600 text-rose-600" />}
              {...tooltip('녹화 시작 (10분 segment)')}
              onClick={actions.onToggleRecording}
            >
              녹화
            </Button>
          )}
          {isPlaying ? (
            <Button size="small" icon={<Square size={12} className="fill-current" />} onClick={actions.onStop}>
              중지
            </Button>
          ) : (
            <Button size="small" icon={<Play size={12} className="fill-current" />} busy={isStarting} onClick={actions.onPlay}>
              재생
            </Button>
          )}
        </div>
      </div>
      <p {...tooltip(address)} className="mt-2 truncate font-mono text-muted text-small">
        {address}
      </p>
    </div>
  )
}
