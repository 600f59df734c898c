/*
 * Steps a period back or forward by one month and shows it in between; the period itself belongs
 * to the parent, which hears of each step through onChange.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { isPeriod, shiftPeriod } from '../periods'

export function MonthStepper({ period, onChange }: { period: string; onChange(period: string): void }) {
  // Both buttons are off for a text that isPeriod refuses, so shiftPeriod is only given a period
  // that passed it.
  const disabled = !isPeriod(period)
  return (
    <div className="flex h-8 items-center rounded-8 border border-line-strong px-1 narrow:h-11">
      <IconButton label="이전 달" size="small" disabled={disabled} onClick={() => onChange(shiftPeriod(period, -1))}>
        <ChevronLeft />
      </IconButton>
      <output aria-label="기간" className="min-w-16 text-center font-medium text-ink text-small">
        {period}
      </output>
      <IconButton label="다음 달" size="small" disabled={disabled} onClick={() => onChange(shiftPeriod(period, 1))}>
        <ChevronRight />
      </IconButton>
    </div>
  )
}
