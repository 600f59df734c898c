/*
 * Draws a slide as one large title, with a kicker above it and a lead, a callout and link buttons
 * below, where the slide has them. Each part sits in its own `Rising`, and the `after` values grow
 * from 0.05 to 0.4 down the page, in the order of reading. Clicks on links reach `onNavigate`
 * through `SlideLinkButtons`.
 */
import { SlideCallout, type SlideLayoutProps, SlideLinkButtons } from './pieces'
import { Rising } from './Rising'

export function SlideHeroLayout({ slide, onNavigate }: SlideLayoutProps) {
  // The title alone is drawn unconditionally. The delays are fixed: without a lead, the callout
  // still has 0.3.
  const { kicker, title, lead, callout, links } = slide
  return (
    <div className="my-auto max-w-[1080px]">
      {kicker && (
        <Rising after={0.05}>
          <p className="inline-block rounded-full border border-(--a)/40 bg-(--a)/12 px-4 py-1.5 font-semibold text-(--a) text-[17px] leading-6">
            {kicker}
          </p>
        </Rising>
      )}
      <Rising after={0.12}>
        <h1 className="mt-7 whitespace-pre-line text-balance font-extrabold text-[66px] text-white leading-[1.18] tracking-[-0.03em]">
          {title}
        </h1>
      </Rising>
      {lead && (
        <Rising after={0.2}>
          <p className="mt-7 max-w-[940px] text-[27px] text-pretty text-slate-300 leading-[1.55]">{lead}</p>
        </Rising>
      )}
      {callout && (
        <Rising after={0.3}>
          <SlideCallout className="mt-9 text-[22px] text-white">{callout}</SlideCallout>
        </Rising>
      )}
      {links && (
        <Rising after={0.4} className="mt-[30px]">
          <SlideLinkButtons slide={slide} onNavigate={onNavigate} />
        </Rising>
      )}
    </div>
  )
}
