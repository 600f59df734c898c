/*
 * Shows the images as numbered tiles that can be reordered, turned and removed. The order of the
 * array is the order of the pages, and the component keeps no copy of it: each change makes a new
 * array and hands it to `onChange`, and the tiles move once the parent passes it back. The only
 * state of its own is which tile is being dragged, which links the start of a drag to its drop.
 */
import { ChevronLeft, ChevronRight, ImageOff, RotateCw, X } from 'lucide-react'
import { useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { moveImage, type PdfImageEntry, turnImage } from './images'

interface PageTilesProps {
  images: PdfImageEntry[]
  /**
   * Looked up by image id, not by place, so a picture stays with its image when the order changes.
   * An id without an entry is still awaited.
   */
  previews: Record<string, string>
  onChange(images: PdfImageEntry[]): void
}

/** The pages in their order. A tile is dragged to another's place, or moved by its buttons. */
export function PageTiles({ images, previews, onChange }: PageTilesProps) {
  // A zero-based place, so the first tile is 0 and has to be compared with undefined, not tested
  // for truth. Undefined means that no tile is being dragged, and then the tiles accept no drop.
  const [dragged, setDragged] = useState<number>()
  // Shared by dropping and the arrow buttons. The arrows are disabled at the two ends, so `to`
  // always stays within the list.
  const move = (from: number, to: number) => onChange(moveImage(images, from, to))
  return (
    <ol aria-label="페이지" className="grid grid-cols-[repeat(auto-fill,minmax(160px,1fr))] gap-3">
      {images.map((image, place) => (
        <li
          key={image.id}
          draggable
          onDragStart={(event) => {
            // Some browsers have needed a payload before they start a drag. The drop doesn't read
            // it and goes by the state instead.
            event.dataTransfer.setData('text/plain', image.name)
            setDragged(place)
          }}
          onDragEnd={() => setDragged(undefined)}
          onDragOver={(event) => dragged !== undefined && event.preventDefault()}
          onDrop={(event) => {
            // Keeps the browser from handling the dropped text in its own way, such as opening it.
            event.preventDefault()
            // Dropping the tile numbered 1 on the one numbered 3 calls move(0, 2), as the numbers
            // shown are one higher than the places.
            if (dragged !== undefined) move(dragged, place)
            setDragged(undefined)
          }}
          className={classes(
            'has-row-controls relative cursor-grab overflow-hidden rounded-8 border border-line-strong',
            dragged === place && 'opacity-50',
          )}
        >
          <div className="relative grid aspect-4/3 place-items-center overflow-hidden bg-sunken text-faint">
            <Preview src={previews[image.id]} rotate={image.rotate} />
          </div>
          <span className="absolute top-1.5 left-1.5 min-w-5 rounded-full bg-ink px-1.5 py-0.5 text-center font-semibold text-caption text-white">
            {place + 1}
          </span>
          <div className="row-control absolute top-1.5 right-1.5 flex rounded-6 bg-sheet">
            <IconButton size="small" label="제거" onClick={() => onChange(images.toSpliced(place, 1))}>
              <X />
            </IconButton>
          </div>
          <p className="truncate px-2.5 pt-1.5 text-ink text-small">{image.name}</p>
          <div className="flex px-1 pb-1">
            <IconButton label="앞으로" disabled={place === 0} onClick={() => move(place, place - 1)}>
              <ChevronLeft />
            </IconButton>
            <IconButton label="뒤로" disabled={place === images.length - 1} onClick={() => move(place, place + 1)}>
              <ChevronRight />
            </IconButton>
            <IconButton label="회전" className="ml-auto" onClick={() => onChange(turnImage(images, image.id))}>
              <RotateCw />
            </IconButton>
          </div>
        </li>
      ))}
    </ol>
  )
}

/**
 * Undefined means the preview is still to come, an empty value that there is none to show. For a
 * quarter turn in a 160 by 120 frame the picture gets a box 120 wide and 160 high, which covers
 * exactly 160 by 120 once turned.
 */
function Preview({ src, rotate }: { src: string | undefined; rotate: number }) {
  if (src === undefined) return <Spinner />
  if (!src) return <ImageOff size={20} />
  // On its side the picture is fitted into the frame with width and height exchanged.
  const size = rotate % 180 ? 'h-[133.3%] w-3/4' : 'size-full'
  // Not draggable itself, since browsers drag images by default and that would take the place of
  // dragging the tile.
  return (
    <img
      src={src}
      alt=""
      draggable={false}
      className={classes('absolute top-1/2 left-1/2 -translate-1/2 object-contain', size)}
      style={{ rotate: `${rotate}deg` }}
    />
  )
}
