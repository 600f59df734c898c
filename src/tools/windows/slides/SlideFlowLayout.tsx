/*
 * Lays a slide out as a row of numbered stages joined by arrows, with heading and lead above,
 * callout and links below. The parts rise one after another, and the delays of the lower parts are
 * worked out from the number of stages. An active stage differs from the others in its colours
 * alone. Clicks on the links go out through the handler that the frame passes in.
 */
import { ArrowRight } from 'lucide-react'
import { Fragment } from 'react'
import { classes } from '~/foundation/kit/classes'
import type { SlideStage } from '~/tools/academy/deck'
import { deckIcons } from '~/tools/academy/icons'
import { SlideCallout, SlideKicker, type SlideLayoutProps, SlideLinkButtons } from './pieces'
import { Rising } from './Rising'

/**
 * The stages share the width equally, whatever their text, and an arrow stands before each stage
 * but the first, so four stages have three arrows.
 */
export function SlideFlowLayout({ slide, onNavigate }: SlideLayoutProps) {
  // A slide without stages gets an empty list. Stage names serve as React keys, so they must
  // differ within a slide.
  const { title, lead, stages = [], callout, links } = slide
  // In seconds. Three stages start at 0.16, 0.28 and 0.4; this gives 0.5, so the callout follows
  // at 0.6 and the links at 0.7. Cards are 0.12 apart but only 0.1 is added for each, so the
  // callout stays behind the last card for up to twelve stages.
  const lastStage = 0.2 + 0.1 * stages.length
  return (
    <div className="my-auto">
      <Rising after={0}>
        <SlideKicker slide={slide} />
        <h1 className="mt-3 font-extrabold text-[48px] text-white leading-[1.2] tracking-[-0.03em]">{title}</h1>
      </Rising>
      {lead && (
        <Rising after={0.08}>
          <p className="mt-4 text-[21px] text-pretty text-slate-300 leading-[1.5]">{lead}</p>
        </Rising>
      )}
      <ol className="mt-10 flex items-stretch gap-3">
        {stages.map((stage, place) => (
          <Fragment key={stage.name}>
            {place > 0 && <ArrowRight aria-hidden="true" className="size-6 self-center text-slate-500" />}
            <li className="min-w-0 flex-1 basis-0">
              <Rising after={0.16 + 0.12 * place} className="h-full">
                <SlideStageCard stage={stage} number={place + 1} />
              </Rising>
            </li>
          </Fragment>
        ))}
      </ol>
      {callout && (
        <Rising after={lastStage + 0.1}>
          <SlideCallout className="mt-10 text-[19px] text-white">{callout}</SlideCallout>
        </Rising>
      )}
      {links && (
        <Rising after={lastStage + 0.2} className="mt-[30px]">
          <SlideLinkButtons slide={slide} onNavigate={onNavigate} />
        </Rising>
      )}
    </div>
  )
}

function SlideStageCard({ stage: { icon, name, tag, desc, active = false }, number }: { stage: SlideStage; number: number }) {
  // A stage without an icon and an icon name that the map does not know both end as undefined, and
  // the badge then shows the stage number.
  const Glyph = icon === undefined ? undefined : deckIcons.get(icon)
  return (
    <div
      className={classes(
        'h-full rounded-[18px] border p-6',
        active ? 'border-(--a)/60 bg-(--a)/12 shadow-[0_0_44px_-8px_var(--b)]' : 'border-white/10 bg-white/4',
      )}
    >
      <div className="flex items-center gap-3">
        <span
          className={classes(
            'grid size-11 shrink-0 place-items-center rounded-[12px] font-bold text-[18px]',
            active ? 'bg-linear-to-br from-(--a) to-(--b) text-slate-950' : 'bg-white/8 text-slate-200',
          )}
        >
          {Glyph ? <Glyph className="size-5.5" /> : number}
        </span>
        <span className="min-w-0">
          <span className={classes('block font-semibold text-[13px] tracking-[0.1em]', active ? 'text-(--a)' : 'text-slate-400')}>
            STEP {number}
          </span>
          {tag && (
            <span
              className={classes(
                'mt-1 inline-block rounded-full px-2.5 py-0.5 font-semibold text-[12.5px] leading-4',
                active ? 'bg-(--a)/20 text-(--a)' : 'bg-white/8 text-slate-300',
              )}
            >
              {tag}
            </span>
          )}
        </span>
      </div>
      <h2 className="mt-5 font-bold text-[23px] text-white leading-[1.3]">{name}</h2>
      {desc && <p className="mt-2 text-[15.5px] text-pretty text-slate-300 leading-[1.55]">{desc}</p>}
    </div>
  )
}
