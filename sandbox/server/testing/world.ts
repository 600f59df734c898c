import { onTestFinished } from 'vitest'
import type { Company } from '../../people/types'
import { createClock } from '../world/clock'
import { createWorld } from '../world/world'

/** A world without a server around it, for as long as the test runs. Nobody hears what it pushes. */
export async function worldOf(company: Company, now = Date.now()) {
  const clock = createClock()
  await clock.set(now)
  onTestFinished(clock.stop)
  const unheard = () => {}
  const world = createWorld(company, {
    now: clock.now,
    at: clock.at,
    onEnd: onTestFinished,
    push: unheard,
    countsChanged: unheard,
    messageRead: unheard,
  })
  return { world, advanceClock: (ms: number) => clock.set(clock.now() + ms) }
}
