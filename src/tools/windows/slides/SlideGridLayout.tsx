/*
 * Lays a slide's items out as a grid of cards that shares the height left between the heading and
 * the row of callout and links. The number of items decides the columns, the rows and one set of
 * measures, which is handed down to all cards so that they look alike. An item with a target
 * becomes a button that passes the target to the frame's handler; an item without one is a plain
 * box with the same content.
 */
import { ArrowRight, ArrowUpRight } from 'lucide-react'
import type { CSSProperties } from 'react'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { SlideNav } from '~/platform/bridge/namespaces/desktop/members'
import type { SlideItem } from '~/tools/academy/deck'
import { deckIcons } from '~/tools/academy/icons'
import { SlideCallout, SlideKicker, type SlideLayoutProps, SlideLinkButtons } from './pieces'
import { Rising } from './Rising'

/** The more cards, the smaller all of it. From the third row on there is room for the icon only beside the text. */
const cardSizes = [
  { upTo: 4, box: 62, glyph: 31, label: 30, text: 20, lines: 3, inset: 34, gap: 22, action: 16, isStacked: true },
  { upTo: 6, box: 54, glyph: 26, label: 25, text: 17.5, lines: 2, inset: 26, gap: 17, action: 13, isStacked: true },
  { upTo: Number.POSITIVE_INFINITY, box: 46, glyph: 22, label: 20, text: 15.5, lines: 2, inset: 18, gap: 13, action: 13, isStacked: false },
] as const
/**
 * Derived from the table, so a measure added there reaches the cards without a second declaration.
 */
type CardSize = (typeof cardSizes)[number]

export function SlideGridLayout({ slide, onNavigate }: SlideLayoutProps) {
  // Item labels serve as React keys, so they must differ within a slide. The cards start 0.045
  // seconds apart from 0.12 on; the ninth starts at 0.48, just before the row below at 0.5.
  const { title, items = [], callout, links } = slide
  // Four items make 2 columns and 2 rows, five make 3 columns and 2 rows, seven make 3 columns and
  // 3 rows.
  const columns = items.length <= 4 ? 2 : 3
  const rows = Math.ceil(items.length / columns)
  // The first match wins, so the table must stay sorted by upTo. Five items pass over the entry
  // for 4 and take the one for 6, with an icon box of 54 pixels. The last entry fits any number,
  // so the fallback is there for the type checker.
  const size = cardSizes.find(({ upTo }) => items.length <= upTo) ?? cardSizes[2]
  return (
    <>
      <Rising after={0}>
        <SlideKicker slide={slide} />
        <h1 className="mt-2 font-extrabold text-[46px] text-white leading-[1.2] tracking-[-0.03em]">{title}</h1>
      </Rising>
      <ul
        className="mt-5 grid min-h-0 flex-1 gap-4"
        style={{ gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`, gridTemplateRows: `repeat(${rows}, minmax(0, 1fr))` }}
      >
        {items.map((item, place) => (
          <li key={item.label} className="min-h-0">
            <Rising after={0.12 + 0.045 * place} className="h-full">
              <Card item={item} size={size} onNavigate={onNavigate} />
            </Rising>
          </li>
        ))}
      </ul>
      {(callout || links) && (
        <Rising after={0.5} className="mt-4 flex min-h-11 items-center justify-between gap-6">
          {callout && <SlideCallout className="text-(--a) text-[20px]">{callout}</SlideCallout>}
          <div className="ml-auto shrink-0">
            <Rising after={0.55}>
              <SlideLinkButtons slide={slide} onNavigate={onNavigate} />
            </Rising>
          </div>
        </Rising>
      )}
    </>
  )
}

interface CardProps {
  item: SlideItem
  size: CardSize
  onNavigate(nav: SlideNav): void
}

function Card({ item, size, onNavigate }: CardProps) {
  // Held in a constant of its own, so that after the check below TypeScript still knows inside the
  // click handler that it is set.
  const { nav } = item
  const look = classes(
    'relative flex size-full overflow-hidden rounded-[18px] border text-left',
    size.isStacked ? 'flex-col' : 'items-center',
  )
  // Inline because the measures are picked at run time, while Tailwind builds its classes from
  // names it finds written out in the source.
  const style: CSSProperties = { padding: size.inset, gap: size.gap }
  if (!nav) {
    return (
      <div className={classes(look, 'border-white/10 bg-white/4')} style={style}>
        <CardContent item={item} size={size} />
      </div>
    )
  }
  // The whole card is the button, so a click anywhere on it leads to the target.
  return (
    <button
      type="button"
      {...tooltip('실제 카드로 이동해서 보기')}
      onClick={() => onNavigate(nav)}
      className={classes(
        look,
        'border-white/12 bg-white/5 transition-[transform,border-color,background-color,box-shadow] duration-200 focus-visible:outline-white',
        'hover:-translate-y-1 hover:border-(--a)/60 hover:bg-(--a)/12 hover:shadow-[0_14px_34px_-14px_var(--b)]',
      )}
      style={style}
    >
      <CardContent item={item} size={size} />
      <ArrowUpRight className="absolute top-3.5 right-3.5 size-4.5 text-(--a)" />
    </button>
  )
}

/**
 * Built from spans only, since it is also placed inside a button, where HTML allows no block
 * elements such as div or p.
 */
function CardContent({ item: { icon, label, desc, nav }, size }: Pick<CardProps, 'item' | 'size'>) {
  // An icon name the map does not know gives a small dot, so the text keeps its place beside or
  // below the box.
  const Glyph = deckIcons.get(icon)
  // The corners grow with the icon box: 0.28 of 62 gives a radius of 17.36 pixels. A label is cut
  // after one line and a description after the number of lines its size allows, so long text does
  // not stretch a card.
  return (
    <>
      <span
        className={classes('grid shrink-0 place-items-center', nav ? 'bg-(--a)/18 text-(--a)' : 'bg-white/8 text-slate-200')}
        style={{ width: size.box, height: size.box, borderRadius: 0.28 * size.box }}
      >
        {Glyph ? <Glyph style={{ width: size.glyph, height: size.glyph }} /> : <span className="size-2 rounded-full bg-current" />}
      </span>
      <span className={classes('min-w-0', !size.isStacked && 'flex-1')}>
        <span className="block truncate font-bold text-white leading-[1.3]" style={{ fontSize: size.label }}>
          {label}
        </span>
        {desc && (
          <span
            className="mt-0.5 overflow-hidden text-pretty text-slate-300 leading-[1.42] [-webkit-box-orient:vertical] [display:-webkit-box]"
            style={{ fontSize: size.text, WebkitLineClamp: size.lines }}
          >
            {desc}
          </span>
        )}
        {nav && (
          <span className="mt-1.5 flex items-center gap-1 font-semibold text-(--a) leading-[1.3]" style={{ fontSize: size.action }}>
            실제 카드 보기
            <ArrowRight className="size-3.5" />
          </span>
        )}
      </span>
    </>
  )
}
