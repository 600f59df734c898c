/*
 * Draws one asset of the library as a card with its thumbnail, kind, title and details. It keeps
 * no state and leaves editing and archiving to its callbacks.
 */
import { Archive, Pencil } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { formatAssetSize, formatSeconds } from '../formats'
import { SignageMediaThumb } from '../pieces/SignageMediaThumb'
import type { SignageAsset } from '../records'

interface AssetCardProps {
  asset: SignageAsset
  /**
   * Blocks only the archive button; editing stays possible meanwhile.
   */
  isBusy: boolean
  onEdit(): void
  onArchive(): void
}

/** "1.2 MB · 1분 5초", "340 KB · 기본 8초" */
function assetDetail({ size, type, duration_sec, default_dwell_sec }: SignageAsset): string {
  // The time of an image is printed as it is and not through formatSeconds, so 90 reads "90초" and
  // not "1분 30초".
  if (type === 'image') return `${formatAssetSize(size)} · 기본 ${default_dwell_sec}초`
  // A video whose length could not be read has null here and shows its size alone; a length of 0
  // is treated alike.
  return duration_sec ? `${formatAssetSize(size)} · ${formatSeconds(duration_sec)}` : formatAssetSize(size)
}

export function AssetCard({ asset, isBusy, onEdit, onArchive }: AssetCardProps) {
  // The buttons lie on top of the thumbnail, so they need a nearly opaque ground to be seen on it.
  const tools = 'bg-sheet/95 shadow-1 enabled:hover:bg-sheet'
  return (
    <article aria-label={asset.title} className="has-row-controls relative overflow-hidden rounded-8 border border-line">
      <SignageMediaThumb {...asset} className="aspect-video w-full" />
      <Tag className="absolute top-2 left-2" tone={asset.type === 'video' ? 'violet' : 'slate'}>
        {asset.type === 'video' ? '동영상' : '이미지'}
      </Tag>
      <div className="row-control absolute top-1.5 right-1.5 flex gap-1">
        <IconButton size="small" label="편집" className={tools} onClick={onEdit}>
          <Pencil />
        </IconButton>
        <IconButton size="small" label="보관" className={tools} disabled={isBusy} onClick={onArchive}>
          <Archive />
        </IconButton>
      </div>
      <div className="px-3 py-2">
        <h3 {...tooltip(asset.title)} className="truncate font-medium text-ink">
          {asset.title}
        </h3>
        <p className="truncate text-muted text-small">{assetDetail(asset)}</p>
      </div>
    </article>
  )
}
