import { type ComponentProps, type ComponentType, createContext, type ReactNode, startTransition, useEffect, useState } from 'react'
import { ChannelRow, type ChannelRowProps } from '~/channels/sidebar-kit/ChannelRow'
import type { Layout } from './layout'

export interface DropZoneProps {
  zoneId: string
  /** The channels inside, as shown. */
  slugs: readonly string[]
  className?: string
  children: ReactNode
}

export interface SectionBlockProps extends Omit<DropZoneProps, 'zoneId' | 'children'> {
  sectionId: string
  /** Gets what makes the section draggable, for its name. */
  children(dragHandle?: ComponentProps<'button'>): ReactNode
}

/** The pieces of the channel list that take part in drag and drop. */
export interface DragPieces {
  DragArea: ComponentType<{ layout: Layout; children: ReactNode }>
  DropZone: ComponentType<DropZoneProps>
  SectionBlock: ComponentType<SectionBlockProps>
  ChannelRow: ComponentType<ChannelRowProps>
}

/** They stand in until the drag-and-drop kit has arrived, so that the first screen needn't wait for it. */
const stillPieces: DragPieces = {
  DragArea: ({ children }) => children,
  DropZone: ({ className, children }) => <section className={className}>{children}</section>,
  SectionBlock: ({ className, children }) => <section className={className}>{children()}</section>,
  ChannelRow,
}

let arrived: DragPieces | undefined
const arrival = import('./drag').then(({ dragPieces }) => {
  arrived = dragPieces
  return dragPieces
})
// Without the kit the list still works, and channels are moved by their menu.
arrival.catch((failure: unknown) => console.error('[sidebar] drag and drop could not be loaded', failure))

export const DragPiecesContext = createContext(stillPieces)

/** For the list as a whole, which hands them on by the context: they only work together. */
export function useDragPieces(): DragPieces {
  const [pieces, setPieces] = useState(arrived ?? stillPieces)
  useEffect(() => {
    let isMounted = true
    const take = (loaded: DragPieces) => {
      if (isMounted) startTransition(() => setPieces(loaded))
    }
    arrival.then(take, () => undefined)
    return () => {
      isMounted = false
    }
  }, [])
  return pieces
}
