import { cloneElement, type ReactElement } from 'react'
import { tooltip } from './tooltip-layer'

interface TooltipProps {
  /** Nothing shows without a text. */
  text: string | undefined
  /** One element that passes on the attributes it doesn't know. */
  children: ReactElement<object>
}

/** Shows a text beside its child while the pointer rests on it or the keyboard is there. Costs one attribute until then. */
export function Tooltip({ text, children }: TooltipProps) {
  return cloneElement(children, tooltip(text))
}
