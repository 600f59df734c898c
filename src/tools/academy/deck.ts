import type { SlideNav } from '~/platform/bridge/namespaces/desktop/members'

/** A presentation about how the messenger is meant to be used. */
export interface SlideDeck {
  id: string
  title: string
  /** Also stands on every slide. */
  subtitle?: string
  slides: readonly Slide[]
}

/** Its fields decide what it looks like, see `slideLayout`. */
export interface Slide {
  id: string
  /** The section it belongs to, above the title. */
  kicker?: string
  /** May hold line breaks. */
  title: string
  lead?: string
  bullets?: readonly string[]
  items?: readonly SlideItem[]
  /** A process, from left to right. */
  stages?: readonly SlideStage[]
  /** The sentence to take home. */
  callout?: string
  /** For the presenter, who calls it up. */
  note?: string
  links?: readonly SlideLink[]
}

export interface SlideItem {
  /** A key of `deckIcons`. The slides of a scenario have a glyph of their own there, such as an emoji. */
  icon: string
  label: string
  desc?: string
  nav?: SlideNav
}

export interface SlideStage {
  icon?: string
  name: string
  tag?: string
  desc?: string
  /** The one that the slide is about. */
  active?: boolean
}

interface SlideLink {
  label: string
  nav: SlideNav
}

type SlideLayout = 'flow' | 'grid' | 'points' | 'hero'

export function slideLayout({ stages, items, bullets }: Slide): SlideLayout {
  if (stages?.length) return 'flow'
  if (items?.length) return 'grid'
  return bullets?.length ? 'points' : 'hero'
}
