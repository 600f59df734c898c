/*
 * Shows saved captures as a grid of buttons with picture, time and size, and hands the record of
 * the clicked one to onOpen. It loads and keeps nothing itself. An entry without a thumbnail is
 * marked as a missing file but can still be clicked, so whoever handles onOpen must expect a
 * record whose picture can't be read.
 */
import { ImageOff, Scan } from 'lucide-react'
import { formatDateTimeShort } from '~/foundation/format/time'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { type GalleryEntry, sizeText } from './captures'
import type { CaptureRecord } from './store'

interface CaptureGalleryProps {
  /**
   * Shown in the order given, without sorting. The record ids serve as React keys and have to be
   * unique.
   */
  captures: readonly GalleryEntry[]
  /**
   * Gets the record without its thumbnail, so the receiver reads the full picture by itself.
   */
  onOpen(record: CaptureRecord): void
}

export function CaptureGallery({ captures, onOpen }: CaptureGalleryProps) {
  // Stands in for the grid, and points to the mode buttons that the screen has above it.
  if (captures.length === 0) {
    return <EmptyState icon={<Scan size={20} />} title="저장된 캡쳐가 없습니다." description="위에서 캡쳐 모드를 선택하세요." />
  }
  return (
    <ul aria-label="갤러리" className="grid grid-cols-[repeat(auto-fill,minmax(210px,1fr))] gap-3">
      {captures.map(({ record, thumbnail }) => (
        <li key={record.id}>
          <button
            type="button"
            onClick={() => onOpen(record)}
            className="w-full overflow-hidden rounded-8 border border-line-strong text-left transition-colors hover:bg-hover"
          >
            <span className="relative grid aspect-16/10 place-items-center bg-sunken">
              {thumbnail ? (
                <img
                  src={thumbnail}
                  alt={record.source_label ?? record.mode}
                  decoding="async"
                  className="absolute inset-0 size-full object-contain"
                />
              ) : (
                <span className="flex flex-col items-center gap-1 text-muted text-small">
                  <ImageOff size={18} />
                  파일 누락
                </span>
              )}
            </span>
            <span className="flex items-center justify-between gap-2 border-line border-t px-2.5 py-2 text-small">
              <span className="truncate text-ink">{formatDateTimeShort(record.created_at)}</span>
              <span className="shrink-0 text-muted">{sizeText(record)}</span>
            </span>
          </button>
        </li>
      ))}
    </ul>
  )
}
