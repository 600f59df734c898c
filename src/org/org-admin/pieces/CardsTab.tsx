/*
 * Lays out a loaded list as a tab: a count, a refresh and an optional create button above a grid
 * of cards. The caller supplies the noun, the icon and the content of a card, while loading and
 * failure are left to TabContent. Clicking a card reports the id of its item.
 */
import { Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Load } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { PageBody } from '~/foundation/kit/page/Page'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { KeyText } from './badges'
import { TabContent } from './TabContent'
import { useFirstFew } from './use-first-few'

interface CardsTabProps<Item> {
  load: Load<Item[]>
  /** What is listed: "팀", "그룹". */
  noun: string
  /**
   * Shown only in the empty state; the cards bring their own icons.
   */
  icon: ReactNode
  /** Absent for those who may not. */
  onCreate?(): void
  onOpen(id: string): void
  /** What one card holds. */
  children(item: Item): ReactNode
}

/** A tab that is a grid of cards, each of which opens its item. */
export function CardsTab<Item extends { id: string }>({ load, noun, icon, onCreate, onOpen, children }: CardsTabProps<Item>) {
  // The count is 0 until data arrives, whereas the empty state waits for a loaded list without
  // items. The noun is put before 이, a particle that fits words ending in a consonant, as 팀 and 그룹
  // do.
  return (
    <PageBody>
      <div className="flex items-center gap-1.5">
        <p className="flex-1 text-muted text-small">{`${load.data?.length ?? 0}개 ${noun}`}</p>
        <RefreshButton loading={load.isLoading} onClick={load.reload} />
        {onCreate && (
          <Button variant="primary" icon={<Plus size={14} />} onClick={onCreate}>
            {noun} 생성
          </Button>
        )}
      </div>
      <TabContent load={load}>
        {(items) =>
          items.length === 0 ? (
            <EmptyState icon={icon} title={`${noun}이 없습니다`} />
          ) : (
            <CardGrid label={`${noun} 목록`} items={items} onOpen={onOpen}>
              {children}
            </CardGrid>
          )
        }
      </TabContent>
    </PageBody>
  )
}

interface CardGridProps<Item> extends Pick<CardsTabProps<Item>, 'onOpen' | 'children'> {
  label: string
  items: readonly Item[]
}

/**
 * Each card is a single button, so what children returns must hold no buttons or links of its own.
 */
function CardGrid<Item extends { id: string }>({ label, items, onOpen, children }: CardGridProps<Item>) {
  // Limits how many cards are rendered: with 40 items and shown at 18, the slice yields the first
  // 18. The count above the grid still gives all 40.
  const shown = useFirstFew(18)
  return (
    <ul aria-label={label} className="grid @4xl:grid-cols-3 @xl:grid-cols-2 grid-cols-1 gap-3">
      {items.slice(0, shown).map((item) => (
        // Cards out of sight are not laid out: those of all units together name every member of the company.
        <li key={item.id} className="[contain-intrinsic-height:auto_120px] [content-visibility:auto]">
          <button
            type="button"
            onClick={() => onOpen(item.id)}
            className="flex size-full flex-col gap-2 rounded-8 border border-line-strong p-3 text-left -outline-offset-2 transition-colors hover:bg-sunken"
          >
            {children(item)}
          </button>
        </li>
      ))}
    </ul>
  )
}

interface CardHeadProps {
  icon: ReactNode
  name: string
  slug: string
  /** Behind the name. */
  children: ReactNode
}

/**
 * Built from spans throughout, since a card is a button and HTML allows no block elements such as
 * div inside one. The name truncates while the children behind it keep their place.
 */
export function CardHead({ icon, name, slug, children }: CardHeadProps) {
  return (
    <span className="flex w-full items-center gap-2.5">
      {icon}
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-1.5">
          <span className="truncate font-semibold text-ink">{name}</span>
          {children}
        </span>
        <KeyText className="block truncate">{slug}</KeyText>
      </span>
    </span>
  )
}
