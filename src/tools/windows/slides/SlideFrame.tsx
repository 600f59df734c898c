/*
 * Draws the frame around a slide, with backdrop, progress bar, header and optional note, and picks
 * the layout that fills the middle. The section measures the room there is, and the content inside
 * it is zoomed to match. Accent colours are set on the section by slide number, and the parts
 * inside take them up as CSS variables.
 */
import { useState } from 'react'
import { twoDigits } from '~/foundation/dates/local-days'
import { slideLayout } from '~/tools/academy/deck'
import { accentStyle } from './accent'
import { useDeckScale } from './deck-scale'
import type { SlideLayoutProps } from './pieces'
import { SlideBackdrop } from './SlideBackdrop'
import { SlideFlowLayout } from './SlideFlowLayout'
import { SlideGridLayout } from './SlideGridLayout'
import { SlideHeroLayout } from './SlideHeroLayout'
import { SlidePointsLayout } from './SlidePointsLayout'

/**
 * The keys must cover each name slideLayout can return; a new layout needs an entry here.
 */
const layouts = { flow: SlideFlowLayout, grid: SlideGridLayout, points: SlidePointsLayout, hero: SlideHeroLayout }

interface SlideFrameProps extends SlideLayoutProps {
  /** From 1. */
  number: number
  /**
   * May be 0, as the progress bar divides by at least 1. Slide 3 of 12 fills 25 percent.
   */
  total: number
  deckLabel: string
  /**
   * Has an effect only on a slide that has a note.
   */
  showsNote: boolean
}

/** One slide, as large as its place allows. Inside, a pixel is one of the design's, which the browser enlarges with all the rest. */
export function SlideFrame({ slide, number, total, deckLabel, showsNote, onNavigate }: SlideFrameProps) {
  // State and not a ref: setting it renders again once the section exists, so the scale hook
  // receives the element.
  const [box, setBox] = useState<HTMLElement | null>(null)
  // Taken from the section, while the zoom is applied to the div inside it, so the scale does not
  // alter the element it comes from.
  const scale = useDeckScale(box)
  // The layout sits in a div keyed by the slide's id, so a new slide mounts afresh: its parts rise
  // again and scrolling starts at the top. The progress bar lies outside that div and can glide to
  // its new width.
  const Layout = layouts[slideLayout(slide)]
  return (
    <section
      ref={setBox}
      aria-label={`슬라이드 ${number}`}
      className="relative min-h-0 flex-1 overflow-hidden bg-[#080b16]"
      style={accentStyle(number)}
    >
      <div className="size-full" style={{ zoom: scale }}>
        <div className="relative flex size-full flex-col">
          <SlideBackdrop />
          <div className="absolute inset-x-0 top-0 h-[3px] bg-white/8">
            <div
              className="h-full bg-linear-to-r from-(--a) to-(--b) transition-[width] duration-500"
              style={{ width: `${(100 * number) / Math.max(1, total)}%` }}
            />
          </div>
          <header className="relative flex shrink-0 items-center gap-2.5 px-16 pt-7 font-semibold text-[13px] text-slate-400 uppercase leading-5 tracking-[0.14em]">
            <span className="size-2 rounded-full bg-(--a)" />
            {deckLabel}
            <span className="ml-auto">
              {twoDigits(number)} / {twoDigits(total)}
            </span>
          </header>
          <div key={slide.id} data-slide={slide.id} className="relative flex min-h-0 flex-1 flex-col overflow-y-auto px-16 pt-4 pb-6">
            <Layout slide={slide} onNavigate={onNavigate} />
          </div>
          {showsNote && slide.note && (
            <aside className="relative mx-16 mb-6 max-w-[880px] shrink-0 rounded-[12px] border border-amber-200 bg-amber-50 px-5 py-3 text-slate-800">
              <h2 className="font-semibold text-[13px] text-amber-800 leading-5">발표자 노트</h2>
              <p className="text-[17px] leading-[1.5]">{slide.note}</p>
            </aside>
          )}
        </div>
      </div>
    </section>
  )
}
