const minuteMs = 60_000
const weekdays = ['일요일', '월요일', '화요일', '수요일', '목요일', '금요일', '토요일']

/** What is said today is written for this stretch of the morning, in minutes after midnight. */
const todayFrom = 8 * 60 + 30
const todayUntil = 10 * 60 + 50

export interface OfficeClock {
  now: number
  /** A moment so many working days ago (0 = today); the minute counts from midnight and may have a fraction. */
  at(daysBack: number, minute: number): number
  /** The date so many working days after a moment. */
  workdayAfter(moment: number, days: number): Date
}

function isWeekend(date: Date): boolean {
  return date.getDay() === 0 || date.getDay() === 6
}

function midnight(moment: number, daysLater: number): Date {
  const date = new Date(moment)
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + daysLater)
}

/**
 * The company works on weekdays, in the time zone of this machine. Today and yesterday count as working days whatever
 * day it is, so that there always is something to read from both.
 */
export function createOfficeClock(now: number): OfficeClock {
  const days: number[] = [midnight(now, 0).getTime(), midnight(now, -1).getTime()]
  let looked = 1

  function dayStart(daysBack: number): number {
    for (;;) {
      const known = days[daysBack]
      if (known !== undefined) return known
      looked += 1
      const date = midnight(now, -looked)
      if (!isWeekend(date)) days.push(date.getTime())
    }
  }

  /** Started early in the day, the whole morning moves forward; right after midnight it is squeezed as well. */
  function todaysMinute(minute: number): number {
    const minuteNow = (now - dayStart(0)) / minuteMs
    if (minuteNow >= todayUntil) return minute
    const length = todayUntil - todayFrom
    if (minuteNow >= length) return minute - (todayUntil - minuteNow)
    return ((minute - todayFrom) / length) * minuteNow
  }

  return {
    now,
    at(daysBack, minute) {
      return Math.round(dayStart(daysBack) + (daysBack === 0 ? todaysMinute(minute) : minute) * minuteMs)
    },
    workdayAfter(moment, wanted) {
      let date = midnight(moment, 0)
      for (let left = wanted; left > 0; ) {
        date = midnight(date.getTime(), 1)
        if (!isWeekend(date)) left -= 1
      }
      return date
    },
  }
}

export function weekdayName(date: Date): string {
  return weekdays[date.getDay()] ?? ''
}

export function monthAndDay(date: Date): string {
  return `${date.getMonth() + 1}월 ${date.getDate()}일`
}
