/*
 * Draws the screen of a day off: sky, greeting and weather, with the picks in a sheet that scrolls
 * over them. The words come from `greetingOf`, and the weather's `icon` chooses both the backdrop
 * and the mark beside the temperature. Scrolling sets the one piece of state, which tells the
 * backdrop when the sheet has covered the sky.
 */
import { BriefcaseBusiness, Sparkles } from 'lucide-react'
import { useRef, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { RestDayInfo, RestDayWeather } from '~/platform/bridge/tool-records/status-board'
import { RestPicksSection } from '../picks/RestPicksSection'
import { greetingOf } from './greeting'
import { SkyBackdrop } from './SkyBackdrop'
import { skyOf } from './skies'

/** In percent; a smaller chance is not worth a word. */
const notablePrecipitation = 30

interface RestDayScreenProps {
  date: string
  myName: string | null
  /**
   * Null leaves the date line, the holiday and the message to the device's own words, and shows no
   * weather.
   */
  rest: RestDayInfo | null
  onShowWork(): void
}

/** The greeting of a day off stays in place under the sky, while the colleagues' picks scroll up over it. */
export function RestDayScreen({ date, myName, rest, onShowWork }: RestDayScreenProps) {
  const { dateLine, holiday, heading, message, isServerMessage } = greetingOf(date, myName, rest)
  const weather = rest?.weather
  // Its `offsetTop` is the height of the greeting above it, because the scroller is positioned and
  // so is the sheet's offset parent. With a greeting of 400 pixels, a scroll of 401 counts as
  // covered and one of 400 does not.
  const sheet = useRef<HTMLDivElement>(null)
  const [isSkyCovered, setSkyCovered] = useState(false)
  return (
    <div className="relative h-full">
      <SkyBackdrop kind={weather ? weather.icon : 'none'} isCovered={isSkyCovered} />
      <div
        className="scrollbar-none relative h-full overflow-y-auto will-change-scroll"
        onScroll={({ currentTarget }) => setSkyCovered(currentTarget.scrollTop > (sheet.current?.offsetTop ?? 0))}
      >
        <div className="sticky top-0 flex flex-col items-center px-6 pt-14 pb-12 text-center text-ink narrow:py-8">
          <p className="font-medium text-reading">
            {dateLine}
            {holiday && ' · '}
            {holiday && <span className="font-semibold text-amber-800">{holiday}</span>}
          </p>
          {weather && <Weather weather={weather} />}
          <h2 className="mt-5 text-display narrow:text-figure">{heading}</h2>
          {isServerMessage && (
            <p className="mt-3 flex items-center gap-1 text-caption">
              <Sparkles size={12} />
              오늘의 한마디
            </p>
          )}
          <p className="mt-1.5 max-w-120 text-reading">{message}</p>
          <Button
            className="mt-6"
            icon={<BriefcaseBusiness size={14} />}
            {...tooltip('기록을 남기지 않아도 괜찮아요')}
            onClick={onShowWork}
          >
            근무가 있어요
          </Button>
        </div>
        <div ref={sheet} className="relative mx-auto min-h-[calc(50*var(--vh))] max-w-260 rounded-t-16 bg-sheet/96 p-6 narrow:p-4">
          <RestPicksSection />
        </div>
      </div>
    </div>
  )
}

/**
 * A missing high shows as "–°", while a missing low or chance of rain leaves its part out. The low
 * is tested against null and not for truth, so that 0° still appears. A chance of 30 is shown, one
 * of 29 is not.
 */
function Weather({ weather }: { weather: RestDayWeather }) {
  const { Mark } = skyOf(weather.icon)
  const { temp_high, temp_low, label, precip_prob } = weather
  return (
    <div className="mt-4 flex items-center gap-3">
      <Mark size={44} strokeWidth={1.25} />
      <p>
        <span className="font-light text-[56px] leading-none tracking-tight">{temp_high ?? '–'}°</span>
        {temp_low !== null && <span className="text-heading">/ {temp_low}°</span>}
      </p>
      <div className="text-left">
        <p className="font-medium text-reading">{label}</p>
        {precip_prob !== null && precip_prob >= notablePrecipitation && <p className="text-small">강수 {precip_prob}%</p>}
      </div>
    </div>
  )
}
