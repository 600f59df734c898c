import type { RefCallback } from 'react'
import { useElementWidth } from '~/foundation/kit/page/element-width'

/** The list's column beside an open conversation. */
export const projectListWidth = 360

const assumedWidth = 1200

export interface FrameLayout {
  width: number
  /** List and conversation stand side by side. */
  isWide: boolean
  /** Conversation and information are two tabs. */
  isTabbed: boolean
}

/** How a `ConversationFrame` is laid out, by its own width. The ref is for the frame. */
export function useFrameLayout(wideMinWidth: number, narrowMaxWidth: number): [RefCallback<HTMLElement>, FrameLayout] {
  const [frameRef, measured] = useElementWidth()
  const width = measured ?? assumedWidth
  return [frameRef, { width, isWide: width >= wideMinWidth, isTabbed: width < narrowMaxWidth }]
}
