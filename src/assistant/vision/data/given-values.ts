import { clamp } from '~/foundation/geometry/clamp'
import { numberOf, oneOf } from '~/platform/bridge/json-fields'
import { type VisionPriority, type VisionStatus, visionPriorities, visionStatuses } from './vocabulary'

/* Agents and files may bring anything. What the roadmap can't use is refused with a reason, and the item stays as it was. */

function oneGiven<const Choice extends string>(name: string, choices: readonly Choice[], given: unknown): Choice {
  const choice = oneOf(choices)(given)
  if (!choice) throw new Error(`${name} must be one of ${choices.join(', ')}, not ${JSON.stringify(given)}`)
  return choice
}

export const givenStatus = (given: unknown): VisionStatus => oneGiven('status', visionStatuses, given)
export const givenPriority = (given: unknown): VisionPriority => oneGiven('priority', visionPriorities, given)

/** A whole number from 0 to 100. What is given may be a text, as command lines send it. */
export function givenProgress(given: unknown): number {
  const progress = numberOf(typeof given === 'string' && given.trim() ? Number(given) : given)
  if (progress === undefined) throw new Error(`progress must be a number, not ${JSON.stringify(given)}`)
  return clamp(Math.round(progress), 0, 100)
}
