/*
 * Shows a strip to somebody who works on a day off, titled with the holiday's name or, for a date
 * without one, with the word for weekend. The button back to rest is there in any case, the one
 * for logging depends on `canLog`.
 */
import { holidayName } from '~/foundation/dates/holidays'
import { Button } from '~/foundation/kit/buttons/Button'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'

interface RestDayWorkNoticeProps {
  date: string
  canLog: boolean
  onLog(): void
  /** Back to the rest-day screen. */
  onCollapse(): void
}

export function RestDayWorkNotice({ date, canLog, onLog, onCollapse }: RestDayWorkNoticeProps) {
  return (
    <NoticeStrip
      title={`${holidayName(date) ?? '주말'}인데 근무 중이시네요`}
      action={
        <>
          {canLog && (
            <Button variant="primary" size="small" onClick={onLog}>
              업무 기록
            </Button>
          )}
          <Button size="small" onClick={onCollapse}>
            쉬러 가기
          </Button>
        </>
      }
    >
      필요한 만큼만 기록하고, 무리하지 마세요.
    </NoticeStrip>
  )
}
