import { Camera, Settings2, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { toast } from '~/foundation/toast/toast'
import { hostCapabilities } from '~/platform/bridge/host'
import { cameraService } from '../../cameras/camera-service'
import { injectStreamCredentials } from '../../cameras/stream-urls'
import { type CameraStreamProfile, type StreamProtocol, streamProtocolLabels, streamProtocols } from '../store/records'
import { CameraTextField } from './CameraTextField'
import { StreamDetailFields } from './StreamDetailFields'

const urlPlaceholders: Record<StreamProtocol, string> = {
  rtsp: 'rtsp://user:pass@host:554/stream',
  rtmp: 'rtmp://host/app/stream',
  'http-mjpeg': 'http://user:pass@host/mjpg/video.cgi',
  hls: 'https://host/stream.m3u8',
  file: '/path/to/video.mp4',
  whep: 'http://<go2rtc>:1984/api/webrtc?src=cam',
  mse: 'http://<go2rtc>:1984/api/stream.mp4?src=cam',
}

interface StreamListEditorProps {
  stream: CameraStreamProfile
  /** The login that stands in the editor now. */
  username: string | undefined
  password: string | undefined
  onChange(changes: Partial<CameraStreamProfile>): void
  /** The last stream can't be removed. */
  onRemove: (() => void) | undefined
}

export function StreamListEditor({ stream, username, password, onChange, onRemove }: StreamListEditorProps) {
  const { label, protocol, url, thumbnail } = stream
  const [isDetailed, setDetailed] = useState(false)
  const capture = useAction(
    async () => {
      if (!url.trim()) return
      const picture = await cameraService.snapshot(injectStreamCredentials(url, username, password))
      if (!picture) return
      onChange({ thumbnail: picture })
      toast('썸네일 캡처됨', 'success')
    },
    { errorTitle: '썸네일 실패' },
  )
  const chooseFile = useAction(async () => {
    const path = await api.openVideoFileDialog()
    if (path) onChange({ url: path })
  })

  return (
    <div className="flex gap-3 rounded-8 border border-line p-3">
      <button
        type="button"
        aria-label="현재 프레임으로 썸네일 캡처"
        {...tooltip('현재 프레임으로 썸네일 캡처')}
        aria-busy={capture.isBusy}
        onClick={() => void capture.run()}
        className="mt-5 grid h-13.5 w-24 shrink-0 place-items-center overflow-hidden rounded-6 bg-well text-faint hover:text-soft"
      >
        {capture.isBusy ? (
          <Spinner />
        ) : thumbnail ? (
          <img src={thumbnail} alt="" className="size-full object-cover" />
        ) : (
          <Camera size={18} />
        )}
      </button>
      <div className="min-w-0 flex-1 space-y-3">
        <div className="flex items-end gap-2">
          <CameraTextField
            className="flex-1"
            caption="label"
            placeholder="Main"
            value={label}
            onChange={(value) => onChange({ label: value })}
          />
          <SelectField
            aria-label="프로토콜"
            value={protocol}
            onChange={(event) => onChange({ protocol: streamProtocols.find((known) => known === event.target.value) })}
          >
            {optionsOf(streamProtocols.map((known) => [known, streamProtocolLabels[known]]))}
          </SelectField>
          <IconButton label="고급 옵션" active={isDetailed} onClick={() => setDetailed(!isDetailed)}>
            <Settings2 />
          </IconButton>
          {onRemove && (
            <ConfirmPopover title="스트림 삭제" description={`'${label}' 스트림 설정을 제거합니다.`} onConfirm={onRemove}>
              <IconButton label="삭제">
                <Trash2 />
              </IconButton>
            </ConfirmPopover>
          )}
        </div>
        <div className="flex items-end gap-2">
          <CameraTextField
            className="flex-1 [&_input]:font-mono"
            caption="URL"
            placeholder={urlPlaceholders[protocol]}
            value={url}
            onChange={(value) => onChange({ url: value })}
          />
          {protocol === 'file' && hostCapabilities.multiWindow && (
            <Button busy={chooseFile.isBusy} onClick={() => void chooseFile.run()}>
              찾기
            </Button>
          )}
        </div>
        {isDetailed && <StreamDetailFields stream={stream} onChange={onChange} />}
      </div>
    </div>
  )
}
