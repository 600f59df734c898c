/*
 * Holds the props that the slide layouts share and the small parts they are built from: a kicker
 * line, a callout with a bar at its side, and a row of link buttons. The parts keep no state. They
 * colour themselves with the CSS variables `--a` and `--b`, which an element around them must set,
 * as `accentStyle` does.
 */
import { ArrowRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import type { SlideNav } from '~/platform/bridge/namespaces/desktop/members'
import type { Slide } from '~/tools/academy/deck'

/** What every layout gets. All lengths in a layout are those of the design; the frame enlarges them together. */
export interface SlideLayoutProps {
  slide: Slide
  /**
   * Gets the `nav` of the clicked link unchanged.
   */
  onNavigate(nav: SlideNav): void
}

/**
 * Takes the whole slide, so a layout can place it without checking for a kicker first.
 */
export function SlideKicker({ slide: { kicker } }: { slide: Slide }) {
  if (!kicker) return null
  return (
    <p className="flex items-center gap-2.5 font-semibold text-(--a) text-[16px] uppercase leading-6 tracking-[0.08em]">
      <span className="h-[2.5px] w-4 rounded-full bg-linear-to-r from-(--a) to-(--b)" />
      {kicker}
    </p>
  )
}

/**
 * `className` carries what differs between layouts, such as margin, size and text colour. The bar
 * stretches to the height of the text, however many lines that has.
 */
export function SlideCallout({ className, children }: { className?: string; children: ReactNode }) {
  return (
    <p className={classes('flex items-stretch gap-4 font-medium leading-[1.45]', className)}>
      <span className="w-1 shrink-0 rounded-full bg-linear-to-b from-(--a) to-(--b)" />
      <span>{children}</span>
    </p>
  )
}

/**
 * Labels are the React keys, so two links of one slide need different labels.
 */
export function SlideLinkButtons({ slide: { links = [] }, onNavigate }: SlideLayoutProps) {
  if (links.length === 0) return null
  return (
    <div className="flex flex-wrap gap-3">
      {links.map(({ label, nav }) => (
        <button
          key={label}
          type="button"
          onClick={() => onNavigate(nav)}
          className="flex h-11 items-center gap-2.5 rounded-full border border-(--a)/45 bg-(--a)/12 px-5 font-semibold text-[17px] text-white transition-colors hover:bg-(--a)/25 focus-visible:outline-white"
        >
          {label}
          <ArrowRight className="size-4.5 text-(--a)" />
        </button>
      ))}
    </div>
  )
}
