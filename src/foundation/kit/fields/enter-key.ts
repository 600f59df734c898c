import type { KeyboardEvent } from 'react'
import { isComposing } from '../layers/keys'

/** Enter, but not the one that ends an input method's composition. */
export const isEnter = ({ key, nativeEvent }: KeyboardEvent): boolean => key === 'Enter' && !isComposing(nativeEvent)

/** Ctrl+Enter or Cmd+Enter, which sends a text of several lines. */
export const isCommandEnter = (event: KeyboardEvent): boolean => isEnter(event) && (event.ctrlKey || event.metaKey)
