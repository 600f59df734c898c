import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import type { PlacedAttachment } from './file-kinds'

interface AttachmentImageGridProps {
  pictures: PlacedAttachment[]
  /** A filled tile is cropped to cover its cell. */
  renderTile(picture: PlacedAttachment, filled: boolean): ReactNode
}

const maxCells = 4

/** Two beside each other, three with a large one at the left, four in a square; more are counted on the fourth. */
const boxShapes: Record<number, string> = { 2: 'aspect-2/1', 3: 'aspect-4/3 grid-rows-2 *:first:row-span-2' }

/** One picture at its own size, several in a box of their own. */
export function AttachmentImageGrid({ pictures, renderTile }: AttachmentImageGridProps) {
  const [only, second] = pictures
  if (!only) return null
  if (!second) return renderTile(only, false)
  const hidden = pictures.length - maxCells
  return (
    <div
      className={classes(
        'grid w-66 max-w-full grid-cols-2 gap-[3px] overflow-hidden rounded-8',
        boxShapes[pictures.length] ?? 'aspect-square grid-rows-2',
      )}
    >
      {pictures.slice(0, maxCells).map((picture, position) => (
        <div key={picture.index} className="relative min-h-0 min-w-0">
          {renderTile(picture, true)}
          {hidden > 0 && position === maxCells - 1 && (
            <span className="pointer-events-none absolute inset-0 grid place-items-center bg-ink/55 font-semibold text-figure text-white">
              +{hidden}
            </span>
          )}
        </div>
      ))}
    </div>
  )
}
