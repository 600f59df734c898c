/*
 * Reads a deck id and a starting slide from the window's hash, looks up the deck and presents it
 * slide by slide, or shows an alert when there is no such deck. The current place is the one state
 * that keys, dots and buttons change, and they all go through the same clamped setter. Links on a
 * slide do not move the deck: they are passed over the bridge. Escape, the exit button and the
 * button on the last slide close the window.
 */
import { ChevronLeft, ChevronRight, StickyNote, X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { clamp } from '~/foundation/geometry/clamp'
import { Button } from '~/foundation/kit/buttons/Button'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { classes } from '~/foundation/kit/classes'
import { useEscape, useShortcuts } from '~/foundation/kit/layers/keys'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { SlideNav } from '~/platform/bridge/namespaces/desktop/members'
import type { SlideDeck } from '~/tools/academy/deck'
import { getAcademyDeck } from '~/tools/academy/registry'
import { SlideFrame } from './SlideFrame'
import { readHashParams, startPlace } from './window-parameters'

const close = () => window.close()

/** A deck in a window of its own, whose links lead the main window to what a slide is about. */
export function SlideDeckViewer() {
  // Read once, so a later change of the hash neither switches the deck nor moves the slide.
  const [parameters] = useState(() => readHashParams(location.hash))
  const deckId = parameters.get('deckId') ?? ''
  const deck = getAcademyDeck(deckId)
  const windowTitle = deck ? `발표 — ${deck.title}` : '발표'
  useEffect(() => {
    document.title = windowTitle
  }, [windowTitle])
  useEscape(true, close)

  return (
    <main className="dark-window flex h-full flex-col">
      {deck ? (
        <Presentation deck={deck} start={startPlace(parameters.get('index'), deck.slides.length)} />
      ) : (
        <p role="alert" className="m-auto p-6 text-center text-reading text-soft">
          발표 데크를 찾을 수 없습니다{deckId && ` (${deckId})`}.
        </p>
      )}
    </main>
  )
}

function Presentation({ deck: { title, subtitle, slides }, start }: { deck: SlideDeck; start: number }) {
  // The start counts for the first render only; after that the place belongs to this component.
  const [place, setPlace] = useState(start)
  // Kept while the slides change, so notes that are switched on show again at the next slide that
  // has one.
  const [showsNotes, setShowsNotes] = useState(false)
  const last = slides.length - 1
  const slide = slides[place]
  // On the last of ten slides the right arrow asks for 10 and gets 9, so the keys stop at both
  // ends instead of wrapping round.
  const goTo = (wanted: number) => setPlace(clamp(wanted, 0, last))

  useShortcuts((event) => {
    // Combinations such as Alt with an arrow stay with the browser or the system.
    if (event.ctrlKey || event.metaKey || event.altKey) return
    // Built anew for each key press from the current place. N is missing here because it is
    // matched by its position on the keyboard, which also works while a Korean layout is active.
    const steps: Record<string, number> = {
      ArrowRight: place + 1,
      PageDown: place + 1,
      ' ': place + 1,
      ArrowLeft: place - 1,
      PageUp: place - 1,
      Home: 0,
      End: last,
    }
    const wanted = steps[event.key]
    // Compared with undefined because Home gives 0, which a plain truth test would drop.
    if (wanted !== undefined) {
      event.preventDefault()
      goTo(wanted)
    } else if (event.code === 'KeyN') setShowsNotes(!showsNotes)
  })
  // Where the bridge has no slideNavigate the whole chain is skipped and a link does nothing. A
  // failure is only logged, so the presentation goes on.
  const navigate = (nav: SlideNav) => void api.slideNavigate?.(nav).catch((failure) => console.error('[slides]', failure))

  // Stands after the hooks, which must run in the same order on each render. An empty deck has no
  // slide at any place and shows nothing.
  if (!slide) return null
  return (
    <>
      <SlideFrame
        slide={slide}
        number={place + 1}
        total={slides.length}
        deckLabel={subtitle ?? title}
        showsNote={showsNotes}
        onNavigate={navigate}
      />
      <nav aria-label="발표" className="flex h-14 shrink-0 items-center gap-2 border-line border-t px-4">
        <Button variant="plain" icon={<X size={14} />} {...tooltip('발표 종료 (Esc)')} onClick={close}>
          종료
        </Button>
        {slide.note && (
          <ToggleButton pressed={showsNotes} {...tooltip('발표자 노트 (N)')} onClick={() => setShowsNotes(!showsNotes)}>
            <StickyNote size={14} />
            노트
          </ToggleButton>
        )}
        <ol className="ml-2 flex items-center">
          {slides.map((entry, index) => (
            <li key={entry.id} className="flex">
              <button
                type="button"
                aria-label={`${index + 1}. ${entry.title}`}
                aria-current={index === place ? 'step' : undefined}
                {...tooltip(`${index + 1}. ${entry.title}`)}
                onClick={() => goTo(index)}
                className="px-1 py-2"
              >
                <span
                  className={classes(
                    'block h-[7px] rounded-full transition-[width,background-color] duration-200',
                    index === place ? 'w-[22px] bg-accent-ink' : 'w-[7px] bg-line-strong',
                  )}
                />
              </button>
            </li>
          ))}
        </ol>
        <span className="ml-auto text-muted text-small">
          {place + 1} / {slides.length}
        </span>
        <Button icon={<ChevronLeft size={14} />} disabled={place === 0} onClick={() => goTo(place - 1)}>
          이전
        </Button>
        <Button variant="primary" onClick={place === last ? close : () => goTo(place + 1)}>
          {place === last ? '마치기' : '다음'}
          <ChevronRight size={14} />
        </Button>
      </nav>
    </>
  )
}
