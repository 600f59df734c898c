/** The most that a candidate's rule may have, whether the model or the user wrote it. */
export const candidateRuleLimits = { interval: 366, count: 730 }

export const untitledEvent = '새 일정'
