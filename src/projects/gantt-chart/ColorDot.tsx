import { tooltip } from '~/foundation/kit/popups/tooltip-layer'

/** The colour that the server gave an item or a portal. */
export function ColorDot({ color, hint }: { color: string; hint?: string }) {
  return <span {...tooltip(hint)} className="size-2 shrink-0 rounded-full" style={{ backgroundColor: color }} />
}
