/*
 * Holds the parts a recommended pick is drawn from: its photo, area, byline and like button. Each
 * takes its data from props, and the photo and the like button have two sizes, for the card and
 * the detail. The only state is which photo has finished loading; a like is merely reported to the
 * caller, and the new count comes back with the item.
 */
import { Heart, MapPin } from 'lucide-react'
import { useState } from 'react'
import { useTimeText } from '~/foundation/format/use-time-text'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useMediaAddress } from '~/foundation/server/media-url'
import type { RestPick } from '~/platform/bridge/tool-records/rest-picks'
import { formatPickAge, restPickCategoryLabels } from './labels'

/* What a pick's card and its detail both show. */

const cover = 'absolute inset-0 size-full rounded-[inherit] object-cover'

/** A card never loads the full photo. The blur is a picture too, not a style, so that no text of a colleague's gets into CSS. */
export function PickPhoto({ item, size }: { item: RestPick; size: 'card' | 'detail' }) {
  const addressOf = useMediaAddress()
  // Keeps the address of the loaded photo, not a flag. When the item changes to another photo, the
  // two differ, so the new one starts transparent without a reset.
  const [loaded, setLoaded] = useState<string>()
  const { label, Mark, markColor, fill } = restPickCategoryLabels[item.category]
  const isCard = size === 'card'
  const photo = isCard ? (item.image_thumb_url ?? item.image_url) : item.image_url
  // The layers follow source order: category mark on its fill, blur, photo, then the label.
  // Whatever has not loaded leaves the layer beneath in view, and a pick without a photo shows the
  // mark.
  return (
    <div
      className={classes('relative grid shrink-0 place-items-center', isCard ? 'aspect-16/10 rounded-t-[7px]' : 'aspect-video')}
      style={{ background: fill }}
    >
      <Mark size={isCard ? 32 : 56} className={markColor} />
      {photo && item.image_blur && <img src={addressOf(item.image_blur)} alt="" loading="lazy" className={cover} />}
      {photo && (
        <img
          src={addressOf(photo)}
          alt=""
          loading="lazy"
          decoding="async"
          className={classes(cover, 'transition-opacity duration-300', loaded !== photo && 'opacity-0')}
          onLoad={() => setLoaded(photo)}
        />
      )}
      <Tag colors="border-line bg-sheet text-soft" className="absolute top-2.5 left-2.5 py-0.5">
        <Mark size={12} />
        {label}
      </Tag>
    </div>
  )
}

/**
 * Without an area nothing is drawn, so no pin stands alone.
 */
export function PickArea({ area }: { area: string }) {
  if (!area) return null
  return (
    <span className="flex max-w-2/5 shrink-0 items-center gap-0.5 text-muted text-small">
      <MapPin size={12} />
      <span className="truncate-clip">{area}</span>
    </span>
  )
}

export function PickByline({ item }: { item: RestPick }) {
  const age = useTimeText(() => formatPickAge(item.created_at))
  return (
    <p className="flex min-w-0 items-center gap-1.5 text-muted text-small">
      <AuthorInitial name={item.author_name} />
      <span className="truncate-clip text-soft">{item.author_name}</span>
      <span className="shrink-0">· {age}</span>
    </p>
  )
}

function AuthorInitial({ name }: { name: string }) {
  // Array.from splits by code point, so a leading emoji made of a surrogate pair is not cut in
  // half as name[0] would do. A blank name gives '?'.
  const initial = Array.from(name.trim())[0] ?? '?'
  return (
    <span aria-hidden="true" className="grid size-5 shrink-0 place-items-center rounded-full bg-avatar text-avatar-ink text-micro">
      {initial.toUpperCase()}
    </span>
  )
}

/**
 * Colour, heart and number all come from the item, so the button changes only when a new item
 * arrives. The label for screen readers says what the bare number counts, while the tooltip names
 * what a click will do.
 */
export function RestPickLikeButton({ item, size, onToggle }: { item: RestPick; size: 'sm' | 'md'; onToggle(pick: RestPick): void }) {
  return (
    <Button
      variant={item.my_like ? 'plain-danger' : 'plain'}
      size={size === 'sm' ? 'small' : 'normal'}
      className="relative -mr-1.5"
      aria-label={`좋아요 ${item.like_count}`}
      aria-pressed={item.my_like}
      {...tooltip(item.my_like ? '좋아요 취소' : '좋아요')}
      icon={<Heart size={size === 'sm' ? 14 : 18} className={item.my_like ? 'fill-rose-500 text-rose-500' : undefined} />}
      onClick={() => onToggle(item)}
    >
      {item.like_count}
    </Button>
  )
}
