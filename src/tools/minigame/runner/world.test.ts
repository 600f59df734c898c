/*
 * Pins down the runner's rules without a canvas: the length and height of jumps, ducking, hits,
 * when birds appear, the gaps, and day and night. The worlds come from one fixed seed and are
 * stepped by hand, with single fields overwritten to reach a state quickly.
 */
import { expect, test } from 'vitest'
import { seededRandom } from '../kit/random'
import {
  createRunnerWorld,
  duck,
  hits,
  isNight,
  jump,
  type Obstacle,
  type RunnerEvents,
  type RunnerWorld,
  standingTop,
  stepRunner,
} from './world'

const quiet: RunnerEvents = { onMilestone() {}, onCrash() {} }
const width = 560

/**
 * The same generator builds the world and feeds its steps, as in the game.
 */
function running(more: Partial<RunnerWorld> = {}) {
  const random = seededRandom(7)
  const world = Object.assign(createRunnerWorld(width, random), more)
  return { world, step: (events = quiet) => stepRunner(world, random, events) }
}

test.each([
  ['short', false, 34, 89],
  ['long', true, 50, 145],
])('a %s press makes its own jump', (_, isHeld, steps, height) => {
  const { world, step } = running()
  jump(world)
  // Must come after jump, which sets the flag to true itself.
  world.isJumpHeld = isHeld
  let count = 0
  let top = standingTop
  while (world.isAirborne) {
    step()
    count++
    top = Math.min(top, world.y)
  }
  expect(count).toBe(steps)
  expect(Math.round(standingTop - top)).toBe(height)
})

test('down hastens the fall in the air and ducks on the ground, and a jump ends that', () => {
  const { world } = running()
  jump(world)
  duck(world)
  // The rise of -10.2 turns at once into a fall of 9.
  expect(world).toMatchObject({ velocity: 9, isDucking: false })
  world.isAirborne = false
  duck(world)
  expect(world.isDucking).toBe(true)
  expect(jump(world)).toBe(true)
  expect(world.isDucking).toBe(false)
  expect(jump(world)).toBe(false)
})

test.each([
  [80, 'standing', false],
  [98, 'standing', true],
  [98, 'ducking', false],
  [118, 'ducking', true],
])('a bird at %s and a %s runner: hit is %s', (level, pose, isHit) => {
  const { world } = running({ isDucking: pose === 'ducking' })
  // The box reaches from level - 12 to level + 4, and hits takes 4 more off each side: at 98 that
  // leaves 90 to 98.
  const bird: Obstacle = { kind: 'bird', x: 30, y: level - 12, w: 44, h: 16, size: 1, frame: 0 }
  expect(hits(world, bird)).toBe(isHit)
})

test('the first obstacle comes with the first step, birds only to those who have come far', () => {
  const birdsFrom = (distance: number) => {
    const { world, step } = running({ distance })
    const birds = new Set<number>()
    step()
    expect(world.obstacles).toHaveLength(1)
    for (let n = 0; n < 300; n++) {
      // An empty field and no gap make each of the 300 steps bring a new obstacle, at nearly the
      // same distance.
      world.obstacles = []
      world.distance = distance
      world.gap = 0
      step()
      for (const { kind, y } of world.obstacles) if (kind === 'bird') birds.add(y + 12)
    }
    return [...birds].sort((a, b) => a - b)
  }
  expect(birdsFrom(400 / 0.025)).toEqual([])
  expect(birdsFrom(500 / 0.025)).toEqual([80, 98])
  expect(birdsFrom(950 / 0.025)).toEqual([80, 98, 118])
})

test('every gap can be jumped, and night falls at 700', () => {
  const { world, step } = running()
  const milestones: number[] = []
  // The runner does not jump here, and crashes go to a handler that does nothing, so the run goes
  // on to 1401 points.
  while (world.distance < 1401 / 0.025) {
    const isDay = Math.floor((world.distance * 0.025) / 700) !== 1
    expect(isNight(world)).toBe(!isDay)
    step({ ...quiet, onMilestone: (score) => void milestones.push(score) })
    const [near, far] = world.obstacles.slice(-2)
    // The way of a short jump at this speed.
    if (near && far) expect(far.x - near.x - near.w).toBeGreaterThan(32 * world.speed)
  }
  // One for each hundred from 100 to 1400.
  expect(milestones).toHaveLength(14)
})
