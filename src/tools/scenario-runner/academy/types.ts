import type { SlideNav } from '~/platform/bridge/tool-records/slide-nav'

export interface SlideItem {
  /** A key of the decks' icons; in a scenario's slide the glyph itself. */
  icon: string
  label: string
  desc?: string
  /** Makes the item a link. */
  nav?: SlideNav
}

/** A step of a process. */
export interface SlideStage {
  icon?: string
  name: string
  tag?: string
  desc?: string
  /** The one that the slide is about. */
  active?: boolean
}

export interface SlideLink {
  label: string
  nav: SlideNav
}

/** One slide. `stages`, `items` and `bullets` exclude each other; without any of them the title takes the room. */
export interface Slide {
  id: string
  /** The section, above the title. */
  kicker?: string
  title: string
  lead?: string
  bullets?: string[]
  items?: SlideItem[]
  stages?: SlideStage[]
  /** The closing sentence. */
  callout?: string
  /** For the presenter, who asks for it. */
  note?: string
  links?: SlideLink[]
}

export interface SlideDeck {
  id: string
  title: string
  subtitle?: string
  slides: Slide[]
}
