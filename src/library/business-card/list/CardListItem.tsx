/*
 * Draws one contact as a two-line row with a thumbnail, a title, at most one fact and a tag for a
 * photo not yet read. Which words appear is decided by the functions of `card-list`; the row only
 * places them and passes the whole card to `onSelect` on a click.
 */
import { IdCard } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { Tag } from '~/foundation/kit/marks/Tag'
import { useMediaAddress } from '~/foundation/server/media-url'
import { type BusinessCard, initialOf } from '../storage/card'
import { isUnrecognised, rowFactOf, rowTitleOf } from './card-list'

interface CardListItemProps {
  card: BusinessCard
  active: boolean
  onSelect(card: BusinessCard): void
}

export function CardListItem({ card, active, onSelect }: CardListItemProps) {
  // An empty string when the card has nothing to tell, in which case the row gets an empty list
  // and not an empty span.
  const fact = rowFactOf(card)
  // `active || undefined` leaves the `aria-current` attribute out of the rows that are not
  // selected.
  return (
    <ListRow
      twoLines
      active={active}
      aria-current={active || undefined}
      onClick={() => onSelect(card)}
      startElement={<Thumbnail card={card} />}
      title={<span className={classes('font-medium', !active && 'text-ink')}>{rowTitleOf(card)}</span>}
      metaElements={
        fact
          ? [
              <span key="fact" title={fact}>
                {fact}
              </span>,
            ]
          : []
      }
      endElement={isUnrecognised(card) && <Tag tone="amber">미인식</Tag>}
    />
  )
}

function Thumbnail({ card }: { card: BusinessCard }) {
  const addressOf = useMediaAddress()
  // The picture comes first, then the initial, then the icon if `initialOf` gives null or
  // undefined. The whole thumbnail is hidden from screen readers, so the title alone has to name
  // the card. Lazy loading spares a long list from fetching all its pictures at once.
  return (
    <span
      aria-hidden="true"
      className="grid h-7 w-10 shrink-0 place-items-center overflow-hidden rounded-4 border border-line bg-well font-semibold text-small text-soft"
    >
      {card.image_url ? (
        <img
          src={addressOf(card.image_url)}
          alt={card.name ?? 'card'}
          loading="lazy"
          decoding="async"
          className="h-6.5 w-full object-cover"
        />
      ) : (
        (initialOf(card) ?? <IdCard size={16} />)
      )}
    </span>
  )
}
