import { clamp } from '~/foundation/geometry/clamp'

const usualMs = 2000
const shortestMs = 500
const longestMs = 60_000

/** What was typed, within what the agent can do; the usual interval for anything but a number. */
export const pollIntervalOf = (text: string): number => clamp(Number(text) || usualMs, shortestMs, longestMs)
