import { Film, FolderSearch, Play, Trash2, X } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import { usePolling } from '~/foundation/async/polling'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { formatBytes } from '~/foundation/format/bytes'
import { formatDateTimeLong } from '~/foundation/format/time'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { DetailSection } from '~/foundation/kit/page/DetailPanel'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { cameraService, type RecordingFile } from '../../cameras/camera-service'

const whileRecordingMs = 5000
const otherwiseMs = 30_000
/** A recording's file is there soon after it has begun. */
const firstFileMs = 1200

/** "1.5KB", "5.00GB" */
const formatRecordingSize = (bytes: number) => formatBytes(bytes, { decimals: [1, 1, 2], zero: '0B' })

interface RecordingsPanelProps {
  cameraName: string
  /** How many of the camera's streams are being recorded. */
  recordingCount: number
}

export function RecordingsPanel({ cameraName, recordingCount }: RecordingsPanelProps) {
  const files = useLoad({ cameraName, recordingCount }, () => cameraService.listRecordings(cameraName), { keepPrevious: true })
  const [played, setPlayed] = useState<{ name: string; url: string } | null>(null)
  usePolling(files.refresh, recordingCount > 0 ? whileRecordingMs : otherwiseMs)

  const refresh = useEffectEvent(files.refresh)
  useEffect(() => {
    if (recordingCount === 0) return
    const timer = setTimeout(() => void refresh(), firstFileMs)
    return () => clearTimeout(timer)
  }, [recordingCount])

  const play = useAction(async ({ name, path }: RecordingFile) => setPlayed({ name, url: await cameraService.recordingUrl(path) }), {
    errorTitle: '재생 실패',
  })
  const remove = useAction(
    async ({ path }: RecordingFile) => {
      await cameraService.deleteRecording(path)
      await files.refresh()
    },
    { errorTitle: '삭제 실패', overlapping: true },
  )

  return (
    <DetailSection
      title={`녹화 파일 (${files.data?.length ?? 0})`}
      action={<RefreshButton size="small" loading={files.isLoading} onClick={() => void files.reload()} />}
    >
      <Loaded load={files}>
        {(list) =>
          list.length === 0 ? (
            <p className="text-muted">이 카메라의 녹화 파일이 없습니다. 위 스트림 [녹화] 또는 영상 윈도우의 [녹화] button 으로 시작.</p>
          ) : (
            <ul aria-label="녹화 파일">
              {list.map((file) => (
                <li key={file.path} className="-mx-2 flex items-center gap-2 rounded-6 px-2 py-1 hover:bg-sunken">
                  <Film size={16} className="shrink-0 text-faint" />
                  <span title={file.name} className="min-w-0 flex-1 truncate font-mono text-small">
                    {file.name}
                  </span>
                  <span className="shrink-0 text-muted text-small">
                    {formatRecordingSize(file.size)} · {formatDateTimeLong(file.mtime)}
                  </span>
                  <IconButton size="small" label="재생" onClick={() => void play.run(file)}>
                    <Play />
                  </IconButton>
                  <IconButton
                    size="small"
                    label="Finder/Explorer 에서 보기"
                    onClick={() => void cameraService.revealRecording(file.path).catch(() => undefined)}
                  >
                    <FolderSearch />
                  </IconButton>
                  <ConfirmPopover
                    title="파일 삭제"
                    description={`'${file.name}' 영구 삭제 (복구 불가).`}
                    onConfirm={() => remove.run(file)}
                  >
                    <IconButton size="small" label="삭제">
                      <Trash2 />
                    </IconButton>
                  </ConfirmPopover>
                </li>
              ))}
            </ul>
          )
        }
      </Loaded>
      {played && (
        <section aria-label={played.name} className="mt-3 overflow-hidden rounded-8 border border-line">
          <div className="flex items-center gap-2 py-1 pr-1 pl-3">
            <p className="min-w-0 flex-1 truncate font-mono text-small">{played.name}</p>
            <IconButton size="small" label="닫기" onClick={() => setPlayed(null)}>
              <X />
            </IconButton>
          </div>
          {/* biome-ignore lint/a11y/useMediaCaption: nobody speaks in a camera's picture */}
          <video key={played.url} src={played.url} controls autoPlay className="max-h-100 w-full bg-black" />
        </section>
      )}
    </DetailSection>
  )
}
