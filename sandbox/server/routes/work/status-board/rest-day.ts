/*
 * Makes up what the board shows about a day as a day off: whether it is one, its holiday name, a
 * weather and a piece of advice. The dice are made from the date, and the month sets the range of
 * temperatures, which in turn decides whether snow is possible. A weather ordered through the
 * switch replaces only the choice of the icon; temperatures are still thrown.
 */
import { holidayName, isRestDay } from '~/foundation/dates/holidays'
import type { RestDayInfo, RestDayWeather } from '~/platform/bridge/tool-records/status-board'
import { createDice } from '../../../../people/dice'
import { defineSwitch } from '../../../trouble/switch'
import { perWorld } from '../../../world/per-world'
import type { World } from '../../../world/world'

/** The weather of every day from now on, by its icon; null for none at all. */
export const setWeather = defineSwitch<{ icon: string | null }>('status-board/weather')

/**
 * `icon` has three states: missing leaves the weather to the dice, null means no weather, and a
 * string orders that forecast.
 */
export const orderedWeatherOf = perWorld((): { icon?: string | null } => ({}))

const forecasts = [
  { icon: 'sun', label: '맑음', precip_prob: 0, advice: '볕이 좋은 날이에요. 가까운 곳이라도 걸어 보세요.' },
  { icon: 'cloud-sun', label: '구름 조금', precip_prob: 10, advice: '나들이하기 알맞은 하늘이에요.' },
  { icon: 'cloud', label: '흐림', precip_prob: 20, advice: '늦잠 자기 좋은 날이에요.' },
  { icon: 'cloud-fog', label: '안개', precip_prob: 10, advice: '안개가 걷힐 때까지 천천히 시작해요.' },
  { icon: 'cloud-drizzle', label: '이슬비', precip_prob: 50, advice: '따뜻한 차 한 잔이 어울리는 날이에요.' },
  { icon: 'cloud-rain', label: '비', precip_prob: 80, advice: '빗소리 들으며 미뤄 둔 책을 펼쳐 보세요.' },
  { icon: 'cloud-lightning', label: '뇌우', precip_prob: 90, advice: '오늘은 집이 가장 좋은 여행지예요.' },
  { icon: 'cloud-snow', label: '눈', precip_prob: 70, advice: '길이 미끄러워요. 창밖 구경도 좋은 휴식이에요.' },
]

/** Seoul's usual highs, from January on. */
const monthlyHighs = [2, 5, 11, 18, 23, 27, 29, 30, 26, 20, 12, 4]

/** There is no weather service: each day has a made-up weather of its own, which fits its season. */
export function restDayOf(world: World, day: string): RestDayInfo {
  const dice = createDice(`weather ${day}`)
  // For "2026-03-05" the slice is "03", so index 2 gives 11, and the throw moves it to somewhere
  // from 9 to 13.
  const high = (monthlyHighs[Number(day.slice(5, 7)) - 1] ?? 0) + dice.between(-2, 2)
  // The default applies only when `icon` is missing, so null stays null, finds no forecast and
  // leaves both weather and message null. Snow needs a high below 5: January, at most 4, always
  // allows it, while March, at least 9, never does.
  const { icon = dice.pick(forecasts.filter((one) => one.icon !== 'cloud-snow' || high < 5)).icon } = orderedWeatherOf(world)
  const forecast = forecasts.find((one) => one.icon === icon)
  const weather: RestDayWeather | null = forecast
    ? {
        icon: forecast.icon,
        label: forecast.label,
        precip_prob: forecast.precip_prob,
        temp_high: high,
        temp_low: high - dice.between(6, 10),
      }
    : null
  return {
    is_rest: isRestDay(day),
    holiday: holidayName(day),
    weekday_label: '',
    weather,
    message: forecast ? { text: forecast.advice } : null,
  }
}
