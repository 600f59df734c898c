/*
 * Draws one pick as a card, and a placeholder of roughly the same shape for the time before picks
 * are known. The card keeps no state of its own: opening and liking are handed up as callbacks
 * with the pick, and the change comes back as a new `item`.
 */
import { Skeleton } from '~/foundation/kit/states/Skeleton'
import type { RestPick } from '~/platform/bridge/tool-records/rest-picks'
import { PickArea, PickByline, PickPhoto, RestPickLikeButton } from './PickPieces'

export interface PickActions {
  onOpen(pick: RestPick): void
  /**
   * Takes the pick as it is shown, since the store works out the new like and count from its
   * `my_like` and `like_count`.
   */
  onLike(pick: RestPick): void
}

/**
 * The article is `relative` because the title button's `after:` layer is laid out against it;
 * without that the layer would stretch over some outer box. The button itself must stay
 * unpositioned for the same reason.
 */
export function RestPickCard({ item, onOpen, onLike }: PickActions & { item: RestPick }) {
  return (
    <article
      aria-label={item.title}
      className="relative flex min-w-0 flex-col rounded-8 border border-line-strong bg-sheet hover:bg-sunken"
    >
      <PickPhoto item={item} size="card" />
      <div className="flex flex-1 flex-col gap-1 p-3 pb-2">
        <div className="flex items-center gap-2">
          {/* The button reaches over the whole card. */}
          <button
            type="button"
            onClick={() => onOpen(item)}
            className="truncate-clip text-left font-semibold text-ink text-reading outline-none after:absolute after:inset-0 after:rounded-8 after:outline-accent after:-outline-offset-2 focus-visible:after:outline-2"
          >
            {item.title}
          </button>
          <PickArea area={item.area} />
        </div>
        <p className="line-clamp-2 text-soft">{item.description}</p>
        <div className="mt-auto flex items-center justify-between gap-2 pt-1">
          <PickByline item={item} />
          <RestPickLikeButton item={item} size="sm" onToggle={onLike} />
        </div>
      </div>
    </article>
  )
}

export function RestPickCardSkeleton() {
  return (
    <div className="overflow-clip rounded-8 border border-line">
      <Skeleton className="aspect-16/10" />
      <div className="space-y-2.5 p-3">
        <Skeleton className="h-4 w-1/2 rounded-4" />
        <Skeleton className="h-3 rounded-4" />
        <Skeleton className="h-3 w-2/3 rounded-4" />
      </div>
    </div>
  )
}
