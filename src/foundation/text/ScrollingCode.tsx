import type { ComponentProps } from 'react'

/** Preformatted text that may be larger than its box. It takes the focus, so that the arrow keys can scroll it. */
export function ScrollingCode(props: ComponentProps<'pre'>) {
  // biome-ignore lint/a11y/noNoninteractiveTabindex: what scrolls must be reachable by keyboard
  return <pre tabIndex={0} {...props} />
}
