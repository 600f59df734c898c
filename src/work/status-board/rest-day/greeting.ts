import { holidayName } from '~/foundation/dates/holidays'
import { formatMonthDay, weekdayLabels } from '~/foundation/dates/labels'
import type { RestDayInfo } from '~/platform/bridge/tool-records/status-board'
import { calendarDate } from '../seoul-day'

const restMessages = [
  '잠시 일은 내려두고, 오늘은 온전히 나를 위한 하루 보내세요.',
  '충분히 쉬는 것도 중요한 일이에요. 오늘은 마음 편히 쉬어요.',
  '재충전도 업무의 일부예요. 푹 쉬고 다시 만나요.',
  '알림은 잠시 미뤄두어도 괜찮아요. 오늘 하루 느긋하게 보내세요.',
  '고생 많았어요. 오늘은 좋아하는 것들로 하루를 채워보세요.',
]

/** The same date has the same message on every device. */
function pickRestMessage(date: string): string {
  const hash = date.split('').reduce((sum, unit) => (sum * 31 + unit.charCodeAt(0)) >>> 0, 0)
  return restMessages[hash % restMessages.length] ?? ''
}

/** "3월 7일 토요일" */
function restWeekdayLabel(date: string): string {
  const day = calendarDate(date)
  return `${formatMonthDay(day)} ${weekdayLabels[day.getDay()]}요일`
}

/** The words of a day off: the server's where it has any, else our own. */
export function greetingOf(date: string, myName: string | null, rest: RestDayInfo | null) {
  const serverMessage = rest?.message?.text.trim()
  // A tag in the form of an address is no name to greet somebody by.
  const address = myName && !myName.includes('@') ? `${myName}님, ` : ''
  return {
    dateLine: rest?.weekday_label || restWeekdayLabel(date),
    holiday: rest?.holiday ?? holidayName(date),
    heading: `${address}오늘은 쉬어가세요`,
    message: serverMessage || pickRestMessage(date),
    isServerMessage: Boolean(serverMessage),
  }
}
