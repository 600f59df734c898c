import type { KeyboardEvent as ReactKeyboardEvent } from 'react'
import { isComposing } from '../layers/keys'

type Press = KeyboardEvent | ReactKeyboardEvent

/** Enter, but not the one that ends an input method's composition. */
export const isEnter = (press: Press): boolean => press.key === 'Enter' && !isComposing('nativeEvent' in press ? press.nativeEvent : press)

/** Ctrl+Enter or Cmd+Enter, which sends a text of several lines. */
export const isCommandEnter = (press: Press): boolean => isEnter(press) && (press.ctrlKey || press.metaKey)
