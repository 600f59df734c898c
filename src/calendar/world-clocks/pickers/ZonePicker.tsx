/*
 * Lists time zones with flag, city and the time there, and gives the name of the clicked one to
 * the caller. Typed text goes through searchTimeZones at each render; what happens after a pick is
 * up to the caller.
 */
import { useState } from 'react'
import { timeZoneCityName } from '~/foundation/clocks/time-zones'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { clockFace, searchTimeZones, timeZoneFlag } from '../zones/catalogue'
import { timeInZone } from '../zones/zone-time'

export function ZonePicker({ onPick }: { onPick(zone: string): void }) {
  const [query, setQuery] = useState('')
  // Date.now is passed, not called, so React runs it once, at mounting. All rows then show the
  // same moment, and their times stand still while the picker is open.
  const [openedAt] = useState(Date.now)
  // An empty field gives the usual zones uncut, a query at most 14.
  const zones = searchTimeZones(query)
  return (
    <>
      <SearchField autoFocus placeholder="도시·지역 검색 (예: 서울, 뉴욕, 폴란드, New York)" value={query} onSearch={setQuery} />
      <div className="mt-1 h-52 overflow-y-auto">
        {zones.map((zone) => (
          <ZoneRow key={zone} zone={zone} instant={openedAt} onPick={() => onPick(zone)} />
        ))}
        {zones.length === 0 && <p className="py-8 text-center text-muted">검색 결과가 없습니다</p>}
      </div>
    </>
  )
}

/**
 * A zone that the platform can't format shows 00:00 and no offset; one without a flag gets the
 * clock face, since its flag is an empty string.
 */
function ZoneRow({ zone, instant, onPick }: { zone: string; instant: number; onPick(): void }) {
  const { time, offsetLabel } = timeInZone(zone, instant)
  return (
    <button
      type="button"
      onClick={onPick}
      className="flex h-12 w-full items-center gap-2.5 rounded-6 px-2 text-left transition-colors hover:bg-hover focus-visible:-outline-offset-2"
    >
      <span aria-hidden className="text-[18px]">
        {timeZoneFlag(zone) || clockFace}
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium text-ink">{timeZoneCityName(zone)}</span>
        <span className="block truncate text-muted text-small leading-4">{zone}</span>
      </span>
      <span className="shrink-0 text-right tabular-nums">
        <span className="block font-semibold text-ink">{time}</span>
        <span className="block text-muted text-small leading-4">{offsetLabel}</span>
      </span>
    </button>
  )
}
