/*
 * Gathers the draggable versions of the list's pieces in one object, to be loaded and swapped in
 * together.
 */
import type { DragPieces } from '~/channels/sections/drag-pieces'
import { SortableChannelRow } from '~/channels/sidebar-kit/SortableChannelRow'
import { DragArea } from './DragArea'
import { DropZone } from './DropZone'
import { SortableSection } from './SortableSection'

export const dragPieces: DragPieces = { DragArea, DropZone, SectionBlock: SortableSection, ChannelRow: SortableChannelRow }
