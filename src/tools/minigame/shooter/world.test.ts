/*
 * Plays the world step by step without canvas or loop, with a seeded generator and spied events.
 * Each test sets up only the part of the world it needs, and the numbers are worked out from the
 * speeds and limits of the rules.
 */
import { expect, test, vi } from 'vitest'
import { seededRandom } from '../kit/random'
import { createShooterWorld, type Enemy, type ShooterWorld, stepShooter } from './world'

const width = 360

function playing(more: Partial<ShooterWorld> = {}) {
  const random = seededRandom(7)
  // The long wait keeps new enemies out of the tests that bring their own.
  const world = Object.assign(createShooterWorld(width, random), { untilSpawn: 1000, ...more })
  const events = { onStats: vi.fn(), onShoot: vi.fn(), onKill: vi.fn(), onHit: vi.fn(), onGameOver: vi.fn() }
  const step = (count = 1) => {
    for (let n = 0; n < count; n++) stepShooter(world, random, events)
  }
  return { world, events, step }
}

/**
 * It does not fall, so its place after a step is the place given here.
 */
const invader = (x: number, y: number): Enemy => ({ kind: 'invader', x, y, w: 33, h: 24, vy: 0, frame: 0 })

test('held fire shoots at once and then every thirteenth step', () => {
  const { events, step } = playing({ isFiring: true })
  // The shots fall on steps 1, 14 and 27.
  step(27)
  expect(events.onShoot).toHaveBeenCalledTimes(3)
})

test('the ship follows keys and pointer at their speeds and stays in the field', () => {
  const { world, step } = playing({ shipX: 100, direction: 1 })
  step()
  expect(world.shipX).toBeCloseTo(105.4)
  // The pointer wins over the direction still set to 1; it pulls by 8.64 where the key moved 5.4.
  world.targetX = 0
  step()
  expect(world.shipX).toBeCloseTo(96.76)
  step(100)
  expect(world.shipX).toBe(2)
  world.targetX = 1000
  step(100)
  expect(world.shipX).toBe(width - 35)
})

test.each([
  ['inside', 110, true],
  ['on the edge', 100, false],
])('a bullet whose corner is %s', (_, x, isHit) => {
  // The bullet rises from 59 to 50 before it is tested, between 40 and 64. Two enemies on one spot
  // show that it takes only one of them.
  const { world, events, step } = playing({ bullets: [{ x, y: 59 }], enemies: [invader(100, 40), invader(100, 40)] })
  step()
  expect(world.enemies).toHaveLength(isHit ? 1 : 2)
  expect(world.score).toBe(isHit ? 10 : 0)
  expect(events.onKill).toHaveBeenCalledTimes(isHit ? 1 : 0)
})

test('an enemy that gets through or rams the ship costs a life, and the last one ends the step', () => {
  const { world, events, step } = playing({ shipX: 100, enemies: [invader(300, 321), invader(110, 280)] })
  step()
  expect(world).toMatchObject({ lives: 1, enemies: [] })
  expect(events.onGameOver).not.toHaveBeenCalled()
  // The first enemy takes the last life, so the bullet under the second never scores and the third
  // reports no second end.
  world.enemies = [invader(300, 321), invader(200, 40), invader(10, 321)]
  world.bullets = [{ x: 210, y: 59 }]
  step()
  expect(events.onGameOver.mock.calls).toEqual([[0]])
  expect(world).toMatchObject({ lives: 0, score: 0 })
})

test('enemies come after half a second, then ever faster, and scouts only to good shots', () => {
  const comingIn = (score: number, steps: number) => {
    const { world, step } = playing({ untilSpawn: 30, score })
    const seen = new Map<Enemy, number>()
    for (let n = 1; n <= steps; n++) {
      // Enemies keep getting through during the long run; without fresh lives the game would end.
      world.lives = 3
      step()
      for (const enemy of world.enemies) if (!seen.has(enemy)) seen.set(enemy, n)
    }
    return { times: [...seen.values()], kinds: new Set([...seen.keys()].map(({ kind }) => kind)) }
  }
  const { times, kinds } = comingIn(200, 4000)
  // The second wait is 64 - 0.012 * 30 = 63.64, which takes 64 whole steps to run out.
  expect(times.slice(0, 2)).toEqual([30, 94])
  expect((times.at(-1) ?? 0) - (times.at(-2) ?? 0)).toBe(26)
  // Exactly 200 points are not enough for scouts; 210 are.
  expect([...kinds]).toEqual(['invader'])
  expect(comingIn(210, 4000).kinds.size).toBe(2)
})
