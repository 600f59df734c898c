import { type ReactNode, useDeferredValue } from 'react'

const cardsPerBlock = 48

/** The page's scrolling main column. */
export function BoardColumn({ children }: { children: ReactNode }) {
  return <div className="relative h-full space-y-3 overflow-y-auto px-5 py-4 narrow:px-4">{children}</div>
}

/** Balanced columns, more of them in a wider window; fewer where the app's zoom would leave a card under 200 px. */
export function CardColumns({ children }: { children: ReactNode }) {
  return (
    <div className="gap-3 [column-count:1] [column-width:200px] *:mb-3 *:break-inside-avoid sm:[column-count:2] lg:[column-count:3] 2xl:[column-count:4]">
      {children}
    </div>
  )
}

/**
 * Balancing columns lays out every card in them, so a large company's cards stand in blocks: the first is painted at once,
 * the others are rendered after it, and laid out only when they come near the view.
 */
export function CardBlocks({ cards }: { cards: ReactNode[] }) {
  const isFirstPainted = useDeferredValue(true, false)
  const blockCount = isFirstPainted ? Math.ceil(cards.length / cardsPerBlock) : 1
  return (
    <div>
      {[...Array(blockCount).keys()].map((block) => (
        // The padding is room for a card's ring, which the block would clip.
        <div key={block} className={block > 0 ? '-m-1 p-1 [contain-intrinsic-height:auto_2400px] [content-visibility:auto]' : undefined}>
          <CardColumns>{cards.slice(block * cardsPerBlock, (block + 1) * cardsPerBlock)}</CardColumns>
        </div>
      ))}
    </div>
  )
}
