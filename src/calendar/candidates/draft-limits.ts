import { mostOccurrences } from '../recurrence/recurrence-form'

/** The most that a candidate's rule may have, whether the model or the user wrote it. */
export const candidateRuleLimits = { interval: 366, count: mostOccurrences }

export const untitledEvent = '새 일정'
