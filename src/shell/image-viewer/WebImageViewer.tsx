/*
 * Turns an image request into a modal dialog with a picture, its name and buttons to save and
 * close. The request is first reduced to a list of pictures and a starting index; the index then
 * lives in state together with the request it belongs to. Buttons and arrow keys change it through
 * the same function, and the picture, name, counter and download follow from it. Closing is left
 * to the owner through the callback.
 */
import { ChevronLeft, ChevronRight, Download, X } from 'lucide-react'
import { type ComponentProps, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { saveFromAddress } from '~/foundation/files/download-file'
import { classes } from '~/foundation/kit/classes'
import { useShortcuts } from '~/foundation/kit/layers/keys'
import { Layer } from '~/foundation/kit/layers/Layer'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { ImageWindowRequest } from '~/platform/bridge/core'
import { viewerItems } from './viewer-items'

interface WebImageViewerProps {
  /**
   * Compared by identity: another object starts over at its own first picture, even when its
   * contents are equal.
   */
  request: ImageWindowRequest
  onClose(): void
}

/** One picture over the whole page, or several to leaf through. */
export function WebImageViewer({ request, onClose }: WebImageViewerProps) {
  const { items, first } = viewerItems(request)
  // The request is kept beside the index so that an index left over from an earlier request can be
  // recognised during rendering.
  const [shown, setShown] = useState({ request, index: first })
  // A request that arrives while another is open begins at its own first picture.
  if (shown.request !== request) setShown({ request, index: first })
  // May be undefined for one pass: with index 2 still held from three pictures, a new request with
  // two has nothing there until the corrected state is rendered. Hence the optional reads of it
  // below.
  const item = items[shown.index]
  // An empty name falls back to the title too, which a check for null alone would not do.
  const name = item?.name || request.title
  const isGallery = items.length > 1
  const download = useAction(saveFromAddress, { errorText: '다운로드 실패: ' })
  // The length is added before the remainder is taken, since -1 % 3 is -1 in JavaScript. With
  // three pictures, a step back from 0 gives (0 - 1 + 3) % 3 = 2, and a step on from 2 gives 6 % 3
  // = 0.
  const leaf = (step: 1 | -1) => setShown({ request, index: (shown.index + step + items.length) % items.length })

  // The focus is on none of the buttons, where the keys for leafing would be out of place.
  return (
    <Layer kind="modal" focus="box" onClose={onClose}>
      <div
        role="dialog"
        aria-modal="true"
        aria-label={name || '이미지'}
        tabIndex={-1}
        className="fixed inset-0 flex animate-fade-in flex-col bg-ink/85 text-white outline-none backdrop-blur-md"
      >
        <header className="mt-safe-top flex shrink-0 items-center gap-2 py-1 pr-[max(8px,env(safe-area-inset-right))] pl-4">
          <p className="min-w-0 truncate text-title" {...tooltip(name)}>
            {name}
          </p>
          {isGallery && (
            <span className="shrink-0 text-white/70">
              {shown.index + 1} / {items.length}
            </span>
          )}
          <ViewerButton className="ml-auto" label="다운로드" onClick={() => item && void download.run(item.src, item.name || 'image')}>
            <Download size={20} />
          </ViewerButton>
          <ViewerButton label="닫기" {...tooltip('닫기 (Esc)')} onClick={onClose}>
            <X size={20} />
          </ViewerButton>
        </header>
        <div className="relative min-h-0 flex-1 p-2 pb-[max(8px,env(safe-area-inset-bottom))]">
          <img src={item?.src} alt={name} draggable={false} className="size-full select-none object-contain" />
          {isGallery && (
            <>
              <ArrowKeys onLeaf={leaf} />
              <ViewerButton className="absolute top-1/2 left-2 -translate-y-1/2 bg-ink/50" label="이전 이미지" onClick={() => leaf(-1)}>
                <ChevronLeft size={24} />
              </ViewerButton>
              <ViewerButton className="absolute top-1/2 right-2 -translate-y-1/2 bg-ink/50" label="다음 이미지" onClick={() => leaf(1)}>
                <ChevronRight size={24} />
              </ViewerButton>
            </>
          )}
        </div>
      </div>
    </Layer>
  )
}

/**
 * A component of its own because a hook can't be called conditionally: it is rendered just for
 * galleries, so a single picture leaves the arrow keys alone.
 */
function ArrowKeys({ onLeaf }: { onLeaf(step: 1 | -1): void }) {
  useShortcuts(({ key }) => {
    if (key === 'ArrowLeft') onLeaf(-1)
    if (key === 'ArrowRight') onLeaf(1)
  })
  return null
}

/** Large enough for a finger, and light on the dark ground. */
function ViewerButton({ label, className, ...button }: ComponentProps<'button'> & { label: string }) {
  // The order of the spreads matters: a tooltip passed by the caller replaces the one made from
  // the label, as the close button does to mention Esc.
  return (
    <button
      type="button"
      aria-label={label}
      {...tooltip(label)}
      {...button}
      className={classes('grid size-11 shrink-0 place-items-center rounded-full transition-colors hover:bg-white/15', className)}
    />
  )
}
