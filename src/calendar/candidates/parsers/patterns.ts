/** 0 is Sunday. */
export const koreanWeekdayNames = ['일요일', '월요일', '화요일', '수요일', '목요일', '금요일', '토요일']

export const weekdayPattern = /[일월화수목금토]요일/

/**
 * Joins the sources only; flags of the given patterns would be lost.
 */
const anyOf = (...patterns: RegExp[]) => new RegExp(patterns.map(({ source }) => source).join('|'))

const clockTime = /\d{1,2}\s*시|\d{1,2}:\d{2}/
const monthAndDay = /\d{1,2}\s*[/.월]\s*\d{1,2}/

/** Worth waking the model for. */
export const scheduleHintPattern = anyOf(
  /오늘|내일|모레|(이번|다음)\s*주/,
  weekdayPattern,
  /\d{1,2}[/.월-]\s*\d{1,2}/,
  clockTime,
  /회의|미팅|약속|방문|면담|콜|일정|마감|데모|발표|보고|인터뷰/,
)
/**
 * Decides only which parser goes first; the rule itself can come from the narrower weekly pattern
 * below.
 */
export const recurrenceHintPattern = /매\s*[일주월년]|반복|[주월해]마다/
export const weeklyPhrasePattern = /매\s*주|주마다/
export const timeOfDayPattern = anyOf(clockTime, /오전|오후/)

const finishedWords = anyOf(
  /(종료|완료|마무리|마침|진행|참석|개최|발표|보고|회의|미팅)\s*(되었|됐|하였|했|마쳤|끝)/,
  /(었|았|였|했|갔|왔|뤘|뒀|마쳤|끝났)습니다/,
)
const planWords = /예정|예약|준비|바랍니다|주세요|부탁|합시다|하자|할까|등록|하기로|기로\s*했/
const futureMarkers = anyOf(/내일|익일|명일|모레|다음\s*주|차주|내주/, weekdayPattern, monthAndDay)
const explicitDate = anyOf(monthAndDay, /\d{4}\s*년/)

/**
 * One sign of a plan or a coming day is enough to keep a text: "회의 마쳤습니다, 내일 다시 하자" is still
 * examined.
 */
export const isPastEventReport = (text: string) => finishedWords.test(text) && !planWords.test(text) && !futureMarkers.test(text)

/**
 * Such a text keeps the model's times, without correction or plausibility check.
 */
export const hasExplicitDate = (text: string) => explicitDate.test(text)

/** How many days from today the text speaks of, if it does. */
export function relativeDayOffset(text: string): number | undefined {
  // The order decides when several days are named: "오늘" wins over "모레", and "모레" over "내일".
  if (/지금|오늘|금일|당일/.test(text)) return 0
  if (text.includes('모레')) return 2
  return /내일|익일|명일/.test(text) ? 1 : undefined
}
