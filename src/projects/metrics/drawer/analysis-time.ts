/*
 * Turns the moments of an analysis into display text; a null moment becomes a dash instead of a
 * date.
 */
import { formatDateNumeric, formatExactTime } from '~/foundation/format/time'

type Moment = string | number | null

/** "2026. 3. 5." */
export const analysisDay = (moment: Moment) => (moment === null ? '—' : formatDateNumeric(new Date(moment)))

/** "2026. 3. 5. 오후 2:07:09" */
export const analysisTime = (moment: Moment) => (moment === null ? '—' : formatExactTime(new Date(moment)))
