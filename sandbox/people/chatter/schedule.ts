/*
 * Decides on which working day and at what minute conversations take place. spreadOverDays first
 * sorts a channel's talks into a map from days back to talks, and tellDay then tells one such day
 * on a stage. Talks that carry their own day or minute keep it; the dice help to place the others.
 */
import type { ChannelPlan } from '../channels'
import type { Dice } from '../dice'
import type { Talk } from './talk-file'
import { type Stage, tell } from './telling'

export interface ChannelTalks {
  /** Written for this channel. */
  own: Talk[]
  everyday: Talk[]
  machine: Talk[]
}

/** Puts conversations without a time of their own on working days; those of the channel itself keep their order. */
export function spreadOverDays(plan: ChannelPlan, { own, everyday, machine }: ChannelTalks, dice: Dice): Map<number, Talk[]> {
  const days = new Map<number, Talk[]>()
  const latest = plan.archivedFor ?? 2
  const free = own.filter((talk) => talk.daysBack === undefined)
  const talksOn = (day: number): Talk[] => {
    const talks = days.get(day) ?? []
    days.set(day, talks)
    return talks
  }

  // Larger numbers lie further back, so the first talk is the oldest. With age 30, latest 2 and
  // four talks, the first lands on day 27 (26.5 rounded) and the last on day 6.
  free.forEach((talk, index) => {
    talksOn(Math.round(plan.age - ((index + 0.5) / free.length) * (plan.age - latest))).push(talk)
  })
  for (const talk of own) if (talk.daysBack !== undefined) talksOn(talk.daysBack).push(talk)

  for (const talk of everyday) {
    // Of two days the busier one gets it: some days are full, others silent.
    const [first, second] = [dice.between(latest, plan.age), dice.between(latest, plan.age)].map(talksOn)
    if (!first || !second) continue
    const busier = first.length >= second.length ? first : second
    busier.push(talk)
  }

  if (plan.machine) {
    for (let day = 1; day < plan.age; day += 1) {
      for (let time = 0; time < plan.machine.times; time += 1) talksOn(day).push(dice.pick(machine))
    }
  }
  return days
}

export function tellDay(talks: Talk[], stage: Stage, daysBack: number): void {
  const free = talks.filter((talk) => talk.minute === undefined)
  const gap = 470 / Math.max(1, free.length)
  let until = 9 * 60 + stage.dice.between(5, 40)
  free.forEach((talk, index) => {
    // The running end keeps free talks from overlapping: a long one pushes the next beyond its
    // slot. Talks with a fixed minute are told afterwards and do not shift it.
    const start = Math.max(until, 9 * 60 + index * gap + stage.dice.roll() * gap * 0.7)
    until = tell(talk, stage, daysBack, start) + stage.dice.between(6, 25)
  })
  for (const talk of talks) if (talk.minute !== undefined) tell(talk, stage, daysBack, talk.minute)
}
