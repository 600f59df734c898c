/*
 * Draws a slide as a heading over a numbered list, with an optional lead above the list and an
 * optional callout and link buttons below it. The bullets enter one after another, each 0.09 later
 * than the one before, and the callout's delay is worked out from their number.
 */
import { SlideCallout, SlideKicker, type SlideLayoutProps, SlideLinkButtons } from './pieces'
import { Rising } from './Rising'

export function SlidePointsLayout({ slide, onNavigate }: SlideLayoutProps) {
  // A slide without bullets gets an empty list. The texts serve as React keys, so they must differ
  // within a slide.
  const { title, lead, bullets = [], callout, links } = slide
  // One step past the last bullet: with three bullets they start at 0.16, 0.25 and 0.34, this is
  // 0.43, and the callout follows at 0.55.
  const lastBullet = 0.16 + 0.09 * bullets.length
  return (
    <div className="my-auto max-w-[1120px]">
      <Rising after={0}>
        <SlideKicker slide={slide} />
        <h1 className="mt-3 font-extrabold text-[54px] text-white leading-[1.2] tracking-[-0.03em]">{title}</h1>
      </Rising>
      {lead && (
        <Rising after={0.1}>
          <p className="mt-4 text-[24px] text-pretty text-slate-300 leading-[1.5]">{lead}</p>
        </Rising>
      )}
      <ol className="mt-8 space-y-5">
        {bullets.map((bullet, place) => (
          <li key={bullet}>
            <Rising after={0.16 + 0.09 * place} className="flex gap-5">
              <span className="grid size-11 shrink-0 place-items-center rounded-full border-(--a)/60 border-2 font-bold text-(--a) text-[20px]">
                {place + 1}
              </span>
              <span className="pt-0.5 text-[27px] text-pretty text-slate-100 leading-[1.45]">{bullet}</span>
            </Rising>
          </li>
        ))}
      </ol>
      {callout && (
        <Rising after={lastBullet + 0.12}>
          <SlideCallout className="mt-8 text-(--a) text-[22px] italic">{callout}</SlideCallout>
        </Rising>
      )}
      {links && (
        <Rising after={0.5} className="mt-[30px]">
          <SlideLinkButtons slide={slide} onNavigate={onNavigate} />
        </Rising>
      )}
    </div>
  )
}
