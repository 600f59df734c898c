/*
 * Fills the screen with a large clock, the date, the name of the display and a line that tells a
 * device awaiting registration from one awaiting content. The time is the component's only state,
 * and a timer renews it each second until the component goes.
 */
import { MonitorPlay } from 'lucide-react'
import { useEffect, useState } from 'react'
import { formatWholeDate } from '~/foundation/dates/labels'
import { formatHalfDayTime } from '~/foundation/format/time'

interface SignageIdleScreenProps {
  name: string
  /** The server does not know this device as a display yet. */
  unpaired: boolean
}

const clockMs = 1000

/** What a screen shows while it has nothing to play. */
export function SignageIdleScreen({ name, unpaired }: SignageIdleScreenProps) {
  const [now, setNow] = useState(() => new Date())
  useEffect(() => {
    // Reads the clock anew instead of adding a second, so a late or skipped tick does not leave
    // the time behind.
    const timer = setInterval(() => setNow(new Date()), clockMs)
    return () => clearInterval(timer)
  }, [])
  return (
    <div className="flex h-full flex-col items-center justify-center gap-[2cqmin] p-[4cqmin] text-center">
      <MonitorPlay aria-hidden="true" strokeWidth={1.25} className="size-[7cqmin] text-white/70" />
      <p className="font-semibold text-[14cqmin] leading-none tracking-[-0.02em]">{formatHalfDayTime(now)}</p>
      <p className="text-[3.4cqmin] text-white/75">{formatWholeDate(now)}</p>
      <p className="mt-[4cqmin] font-semibold text-[4cqmin]">{name}</p>
      <p className="text-[2.4cqmin] text-white/75">
        {unpaired ? '화면 등록 대기 중 — 관리자 설정을 확인하세요' : '편성된 콘텐츠를 기다리는 중입니다'}
      </p>
    </div>
  )
}
