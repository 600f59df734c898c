/*
 * Draws one picture as a button that opens it, or as a checkbox while pictures are being chosen,
 * with a download button beside it outside of choosing. The image loads from the thumbnail if
 * there is one, and fades in over the sender's preview, which is the button's background. What a
 * click leads to is left to the callbacks in the props; only loading and the open menu are kept
 * here.
 */
import { Download } from 'lucide-react'
import { useState } from 'react'
import { formatFileSize } from '~/foundation/format/bytes'
import { classes } from '~/foundation/kit/classes'
import { Menu } from '~/foundation/kit/popups/Menu'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { AnnotationOverlay } from '~/messaging/annotations/AnnotationOverlay'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { tileSize } from './tile-size'
import { useShownFile } from './unshown-files'
import { useHostCopy } from './use-host-copy'

interface AttachmentImageTileProps {
  picture: AttachmentRecord
  src: string
  thumbSrc: string | undefined
  /** Covers its cell; otherwise the picture keeps its proportions. */
  filled: boolean
  selectMode: boolean
  selected: boolean
  onOpen(): void
  onToggleSelected(): void
  onSaveStored(): void
  onSaveAnnotated(): void
}

export function AttachmentImageTile(props: AttachmentImageTileProps) {
  const { picture, filled, selectMode, selected, onOpen, onToggleSelected } = props
  const { name, width = 0, height = 0, annotations = [] } = picture
  // A tile that fills its cell needs no size. Alone, a picture of 1200 by 800 gets 260 by 173,
  // which holds its place before it loads; without a usable size, such as a width of 0, the loaded
  // image sets its own within the limits of its class.
  const size = filled ? undefined : tileSize(picture)
  // False outside of choosing, and spreading false adds no attributes, so the element stays a
  // plain button.
  const choice = selectMode && { role: 'checkbox', 'aria-checked': selected }
  return (
    <div className={classes('has-row-controls relative', filled ? 'size-full' : 'w-fit max-w-full')}>
      <button
        type="button"
        {...choice}
        {...tooltip(`${name} · ${formatFileSize(picture.size)}`)}
        aria-label={name}
        onClick={selectMode ? onToggleSelected : onOpen}
        className={classes(
          'relative block max-w-full overflow-hidden bg-center bg-cover bg-well focus-visible:-outline-offset-2',
          filled ? 'size-full' : 'rounded-8',
          !filled && selected && 'ring-2 ring-accent ring-offset-2',
        )}
        style={{ ...(size && { width: size.width, aspectRatio: `${size.width} / ${size.height}` }), ...placeholder(picture) }}
      >
        <Picture {...props} className={filled || size ? 'size-full object-cover' : 'max-h-90 max-w-full'} />
        {!filled && <AnnotationOverlay shapes={annotations} width={width} height={height} />}
        {selectMode && <span className={classes('checkbox absolute top-2 left-2', selected && 'checkbox-checked')} />}
      </button>
      {!selectMode && <DownloadButton {...props} />}
    </div>
  )
}

/** The sender's tiny preview; only pictures in the text itself, since anything else would be loaded from elsewhere. */
function placeholder({ blurDataUri }: AttachmentRecord) {
  // JSON.stringify puts the address in quotes, so that a bracket or space in it does not end the
  // url() early.
  return blurDataUri?.startsWith('data:image/') ? { backgroundImage: `url(${JSON.stringify(blurDataUri)})` } : undefined
}

function Picture({ picture, src, thumbSrc, className }: AttachmentImageTileProps & { className: string }) {
  // Kept here and not on the img, so it stays true when a new key replaces the element after a
  // failure.
  const [loaded, setLoaded] = useState(false)
  const { url, mime, thumbUrl } = picture
  const address = thumbSrc ?? src
  // Address, media type and url must speak of the same variant: all three of the thumbnail, or all
  // three of the original.
  const copy = useHostCopy(thumbSrc ? (thumbUrl ?? url) : url, thumbSrc ? 'image/webp' : mime, address)
  // Failures are noted under the original's url, even when it was the thumbnail that failed. A
  // changed `loading` is a new key, which mounts a fresh img that loads again.
  const { loading, onFailure } = useShownFile(url)
  return (
    <img
      key={loading}
      src={copy ?? address}
      alt=""
      draggable={false}
      onLoad={() => setLoaded(true)}
      onError={({ currentTarget }) => void onFailure(currentTarget.src)}
      className={classes('block transition-opacity duration-200', !loaded && 'opacity-0', className)}
    />
  )
}

function DownloadButton({ picture, onSaveStored, onSaveAnnotated }: AttachmentImageTileProps) {
  // The anchor is also the open state: null means closed, and a second click sets it back to null.
  const [menuAnchor, setMenuAnchor] = useState<Element | null>(null)
  const annotated = Boolean(picture.annotations?.length)
  return (
    <>
      <button
        type="button"
        aria-label="다운로드"
        aria-haspopup={annotated ? 'menu' : undefined}
        {...tooltip('다운로드')}
        onClick={({ currentTarget }) => (annotated ? setMenuAnchor(menuAnchor ? null : currentTarget) : onSaveStored())}
        className={classes(
          'absolute top-1.5 right-1.5 grid size-6 place-items-center rounded-6 bg-ink/60 text-white transition-opacity hover:bg-ink/80 pointer-coarse:hidden',
          !menuAnchor && 'row-control',
        )}
      >
        <Download size={16} />
      </button>
      {menuAnchor && (
        <Menu
          anchor={menuAnchor}
          placement="bottom-end"
          onClose={() => setMenuAnchor(null)}
          items={[
            { label: '원본 (어노테이트 제외)', onSelect: onSaveStored },
            { label: '어노테이트 포함 (PNG)', onSelect: onSaveAnnotated },
          ]}
        />
      )}
    </>
  )
}
