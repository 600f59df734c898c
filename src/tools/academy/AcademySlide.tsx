/*
 * Shows the active slide of a running scenario as a modal dialog and hands the user's choices back
 * to the engine. The snapshot decides what is drawn: without an active slide nothing appears,
 * otherwise SlideCard lays out the slide with its progress. Buttons and keys call the same engine
 * methods, and no position is kept here, so the view moves on when a new snapshot comes in. The
 * one piece of local state is whether the presenter's note is open.
 */
import { ArrowLeft, ArrowRight, GraduationCap, SkipForward, StickyNote, X } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { useShortcuts } from '~/foundation/kit/layers/keys'
import { Layer } from '~/foundation/kit/layers/Layer'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { Slide } from './deck'

interface AcademySlideProps {
  /** Moves between the slides of the running scenario. */
  engine: { next(): void; back(): void; skip(): void; abort(): void }
  /**
   * The two fields are independent. A slide without progress is still shown, but without the bar
   * and the counter, and with going back turned off.
   */
  snapshot: {
    activeSlide?: Slide | null
    /** Which of the scenario's slides it is, from 1. */
    slideProgress?: { index: number; total: number } | null
  }
  /** Of the current step; the slide's own title is not shown. */
  title?: string | null
}

/** The slide of a running scenario, over the whole window. */
export function AcademySlide({ snapshot, ...presenter }: AcademySlideProps) {
  const { activeSlide, slideProgress } = snapshot
  // A null or undefined slide is returned as it is, which React renders as nothing. Missing
  // progress becomes null, so SlideCard has a single empty value to test for.
  return activeSlide && <SlideCard {...presenter} slide={activeSlide} progress={slideProgress ?? null} />
}

interface SlideCardProps extends Pick<AcademySlideProps, 'engine' | 'title'> {
  slide: Slide
  progress: { index: number; total: number } | null
}

function SlideCard({ engine, title, slide, progress }: SlideCardProps) {
  // SlideCard is rendered without a key, so this outlives a change of slide: a presenter who has
  // opened the notes sees the next slide's note at once. It starts closed again after the card was
  // unmounted, as when the active slide was null in between.
  const [showsNote, setShowsNote] = useState(false)
  // The index counts from 1: at 1 of 3 going back is off, at 2 of 3 it is on. The button and the
  // keys both depend on this value, so they agree.
  const canGoBack = progress !== null && progress.index > 1
  // Changes the label of the button and nothing else. At 2 of 2 it reads as finishing, yet the
  // click still calls engine.next(), so what follows the last slide is up to the engine.
  const isLast = progress !== null && progress.index >= progress.total
  // The bar's width is the share of slides reached, so 1 of 4 gives 25%, and Math.max keeps a
  // total of 0 from dividing by zero. Closing the layer and the footer's first button both abort
  // the scenario.
  return (
    <Layer kind="modal" focus="box" onClose={() => engine.abort()}>
      <SlideKeys onNext={() => engine.next()} onBack={canGoBack ? () => engine.back() : undefined} />
      <div className="fixed inset-0 grid animate-fade-in place-items-center bg-backdrop p-4 backdrop-blur-[2px]">
        <article
          role="dialog"
          aria-modal="true"
          aria-label={title ?? slide.title}
          tabIndex={-1}
          className="flex max-h-vh-86 w-full max-w-170 flex-col overflow-clip rounded-12 bg-sheet shadow-4 outline-none"
        >
          {progress && (
            <div className="h-1 shrink-0 bg-well">
              <div
                className="h-full bg-accent transition-[width] duration-300"
                style={{ width: `${(100 * progress.index) / Math.max(1, progress.total)}%` }}
              />
            </div>
          )}
          <header className="flex shrink-0 items-center gap-2 px-6 pt-5 text-small narrow:px-4">
            <GraduationCap size={16} className="text-accent" />
            <span className="font-semibold text-accent-ink">{slide.kicker || 'Parlora 아카데미'}</span>
            {progress && (
              <span className="ml-auto text-muted">
                {progress.index} / {progress.total}
              </span>
            )}
          </header>
          <div className="min-h-0 flex-1 space-y-4 overflow-y-auto px-6 pt-2 pb-6 text-reading narrow:px-4">
            {title && <h2 className="text-figure text-ink">{title}</h2>}
            <SlideText slide={slide} />
            {showsNote && slide.note && (
              <aside className="rounded-8 border border-amber-200 bg-amber-50 px-4 py-3">
                <h3 className="font-semibold text-amber-800 text-small">발표자 노트</h3>
                <p className="mt-1">{slide.note}</p>
              </aside>
            )}
          </div>
          <footer className="flex min-h-14 shrink-0 items-center gap-1 border-line border-t px-4 py-2">
            <Button variant="plain" icon={<X size={14} />} {...tooltip('종료 (Esc)')} onClick={() => engine.abort()}>
              종료
            </Button>
            {slide.note && (
              <ToggleButton pressed={showsNote} {...tooltip('발표자 노트')} onClick={() => setShowsNote(!showsNote)}>
                <StickyNote size={14} />
                노트
              </ToggleButton>
            )}
            <IconButton label="이 슬라이드 건너뛰기" onClick={() => engine.skip()}>
              <SkipForward />
            </IconButton>
            <Button className="ml-auto" icon={<ArrowLeft size={14} />} disabled={!canGoBack} onClick={() => engine.back()}>
              이전
            </Button>
            <Button variant="primary" className="ml-1" onClick={() => engine.next()}>
              {isLast ? '마치기' : '다음'}
              <ArrowRight size={14} />
            </Button>
          </footer>
        </article>
      </div>
    </Layer>
  )
}

/**
 * Draws whichever of these fields are filled, in a fixed order. Unlike slideLayout, it does not
 * choose between bullets and items: a slide with both shows both. The icon is printed as text, so
 * it has to be a glyph here. Bullets and labels serve as React keys and must differ within a
 * slide.
 */
function SlideText({ slide: { lead, bullets = [], items = [], callout } }: { slide: Slide }) {
  return (
    <>
      {lead && <p>{lead}</p>}
      {bullets.length > 0 && (
        <ul className="list-disc space-y-1.5 pl-5 marker:text-accent">
          {bullets.map((bullet) => (
            <li key={bullet}>{bullet}</li>
          ))}
        </ul>
      )}
      {items.length > 0 && (
        <ul className="space-y-2">
          {items.map(({ icon, label, desc }) => (
            <li key={label} className="flex gap-3 rounded-8 border border-line px-3 py-2.5">
              <span aria-hidden="true" className="text-figure">
                {icon}
              </span>
              <span>
                <b className="block font-semibold text-ink">{label}</b>
                {desc && <span className="block text-base text-soft">{desc}</span>}
              </span>
            </li>
          ))}
        </ul>
      )}
      {callout && <p className="rounded-r-8 border-accent border-l-3 bg-accent-tint px-4 py-2.5 font-medium text-ink">{callout}</p>}
    </>
  )
}

/** Rendered inside the layer, whose keys they are. Escape is the layer's own. */
function SlideKeys({ onNext, onBack }: { onNext(): void; onBack?(): void }) {
  useShortcuts((event) => {
    // On the first slide onBack is undefined, so ArrowLeft and PageUp find nothing here, just like
    // a key that is not listed.
    const go = { ArrowRight: onNext, PageDown: onNext, ArrowLeft: onBack, PageUp: onBack }[event.key]
    if (!go) return
    // Comes after the check, so that other keys keep their usual effect. Without it the arrow and
    // page keys could also scroll the slide's text.
    event.preventDefault()
    go()
  })
  return null
}
