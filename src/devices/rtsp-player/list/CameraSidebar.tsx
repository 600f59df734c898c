import { Camera, Cctv, Grid2x2, Grid3x3, Plus, Radar } from 'lucide-react'
import { Loaded } from '~/foundation/async/Loaded'
import type { Load } from '~/foundation/async/use-load'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { CameraRecord } from '../store/records'

interface CameraSidebarProps {
  cameras: Load<CameraRecord[]>
  selectedId: string | undefined
  playingCameraId: string | undefined
  isSearching: boolean
  onSelect(id: string): void
  onAdd(): void
  onOpenGrid(columns: number): void
  onSearch(): void
}

export function CameraSidebar({ cameras, selectedId, playingCameraId, isSearching, ...actions }: CameraSidebarProps) {
  const isEmpty = !cameras.data?.length
  return (
    <>
      <header className="flex h-11 shrink-0 items-center gap-0.5 border-line border-b pr-2 pl-4">
        <h2 className="mr-auto font-semibold text-ink text-reading">카메라</h2>
        <IconButton label="2×2 분할 화면 — 첫 4 카메라" disabled={isEmpty} onClick={() => actions.onOpenGrid(2)}>
          <Grid2x2 />
        </IconButton>
        <IconButton label="3×3 분할 화면 — 첫 9 카메라" disabled={isEmpty} onClick={() => actions.onOpenGrid(3)}>
          <Grid3x3 />
        </IconButton>
        <IconButton label="ONVIF 카메라 자동 검색" disabled={isSearching} aria-busy={isSearching} onClick={() => actions.onSearch()}>
          {isSearching ? <Spinner /> : <Radar />}
        </IconButton>
        <IconButton label="카메라 추가" onClick={() => actions.onAdd()}>
          <Plus />
        </IconButton>
      </header>
      <div className="min-h-0 flex-1 overflow-y-auto py-1.5">
        <Loaded load={cameras}>
          {(list) =>
            list.length === 0 ? (
              <EmptyState icon={<Camera size={20} />} title="[+] 로 첫 카메라 추가" />
            ) : (
              <ul aria-label="카메라">
                {list.map((camera) => (
                  <RowBoundary key={camera.id} as="li" record={camera}>
                    <li>
                      <CameraRow
                        camera={camera}
                        isSelected={camera.id === selectedId}
                        isPlaying={camera.id === playingCameraId}
                        onSelect={() => actions.onSelect(camera.id)}
                      />
                    </li>
                  </RowBoundary>
                ))}
              </ul>
            )
          }
        </Loaded>
      </div>
    </>
  )
}

interface CameraRowProps {
  camera: CameraRecord
  isSelected: boolean
  isPlaying: boolean
  onSelect(): void
}

function CameraRow({ camera, isSelected, isPlaying, onSelect }: CameraRowProps) {
  const { name, vendor, location, streams } = camera
  const thumbnail = streams.find((stream) => stream.thumbnail)?.thumbnail
  return (
    <ListRow
      twoLines
      active={isSelected}
      aria-current={isSelected || undefined}
      onClick={onSelect}
      className="px-2!"
      startElement={
        <span className="grid h-9 w-12 shrink-0 place-items-center overflow-hidden rounded-6 bg-well text-faint">
          {thumbnail ? <img src={thumbnail} alt="" className="size-full object-cover" /> : <Cctv size={16} />}
        </span>
      }
      title={name || '(이름 없음)'}
      metaElements={[[vendor, location].filter(Boolean).join(' · ') || `${streams.length}개 stream`]}
      endElement={isPlaying && <StatusDot tone="emerald" emphasis="pulsing" label="재생 중" />}
    />
  )
}
