/*
 * Draws the large face of a card, either from its image or from its text fields.
 */
import { Type } from 'lucide-react'
import { useMediaAddress } from '~/foundation/server/media-url'
import { type BusinessCard, initialOf } from '../storage/card'

/** The card's image, or a drawn card for a contact that was entered as text. */
export function CardFace({ card }: { card: BusinessCard }) {
  const addressOf = useMediaAddress()
  // An empty address is falsy, so a text contact falls through to the drawn card.
  if (card.image_url) {
    return <img src={addressOf(card.image_url)} alt={card.name ?? 'card'} className="max-h-full max-w-full rounded-8 border border-line" />
  }
  // Missing parts leave no stray separator: a company and a title without a department give
  // "company · title", and with none of the three the line is left out.
  const affiliation = [card.company, card.department, card.title].filter(Boolean).join(' · ')
  return (
    <div className="flex w-full max-w-90 flex-col items-center gap-1 rounded-12 border border-line bg-sheet p-6 text-center">
      <span className="mb-1 grid size-12 place-items-center rounded-full bg-indigo-50 text-heading text-indigo-700">
        {initialOf(card) ?? '?'}
      </span>
      <p className="text-heading text-ink">{card.name ?? card.name_en ?? '(이름 없음)'}</p>
      {affiliation && <p className="text-soft">{affiliation}</p>}
      <p className="mt-2 flex items-center gap-1 text-muted text-small">
        <Type size={14} />
        텍스트 연락처
      </p>
    </div>
  )
}
