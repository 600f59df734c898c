/*
 * Holds the rules of the shooter as plain data and functions that change it in place. A step moves
 * the ship, fires, moves the bullets, brings in and moves enemies, and only then settles losses
 * and hits, telling each event as it happens. All chance comes from the generator passed in, so
 * the same seed and controls give the same game. Losing the last life ends the step on the spot.
 */
import type { Random } from '../kit/random'
import { type PixelSprite, spriteSize } from '../kit/sprite'
import { invaderA, scout, ship } from './sprites'

/*
 * The field is 320 units high; y grows downwards, and speeds are per step of a sixtieth of a second.
 */

export const fieldHeight = 320
export const spriteScale = 3
export const bulletSize = { w: 3, h: 8 }
export const explosionSteps = 14

const sizeOf = (sprite: PixelSprite) => spriteSize(sprite, spriteScale)
const shipSize = sizeOf(ship)
export const shipY = fieldHeight - shipSize.h - 14

const keySpeed = 5.4
/**
 * 8.64 units a step, so the pointer is followed faster than the keys move.
 */
const pointerSpeed = 1.6 * keySpeed
export const bulletSpeed = 9
const cooldownSteps = 13
const flashSteps = 12
const scoutsFrom = 200

const kinds = {
  invader: { ...sizeOf(invaderA), points: 10, haste: 1, explosion: '#86efac' },
  scout: { ...sizeOf(scout), points: 20, haste: 1.7, explosion: '#fda4af' },
}

interface Spot {
  x: number
  y: number
}

export interface Enemy extends Spot {
  kind: keyof typeof kinds
  w: number
  h: number
  /** What it falls in a step, as fast as the game was when it came. */
  vy: number
  frame: number
}

interface Explosion extends Spot {
  /** Its age in steps. */
  t: number
  color: string
}

interface Star extends Spot {
  size: number
  speed: number
}

export interface ShooterEvents {
  onStats(score: number, lives: number): void
  onShoot(): void
  onKill(): void
  onHit(): void
  onGameOver(score: number): void
}

export interface ShooterWorld {
  width: number
  shipX: number
  direction: -1 | 0 | 1
  /** The pointer's place, which the ship follows. */
  targetX: number | null
  isFiring: boolean
  cooldown: number
  steps: number
  untilSpawn: number
  score: number
  lives: number
  flash: number
  bullets: Spot[]
  enemies: Enemy[]
  explosions: Explosion[]
  stars: Star[]
}

export function createShooterWorld(width: number, random: Random): ShooterWorld {
  return {
    width,
    shipX: (width - shipSize.w) / 2,
    direction: 0,
    targetX: null,
    isFiring: false,
    cooldown: 0,
    steps: 0,
    untilSpawn: 30,
    score: 0,
    lives: 3,
    flash: 0,
    bullets: [],
    enemies: [],
    explosions: [],
    stars: Array.from({ length: 46 }, () => ({
      x: random() * width,
      y: random() * fieldHeight,
      size: random() < 0.2 ? 2 : 1,
      speed: 0.3 + 0.7 * random(),
    })),
  }
}

/**
 * Keeps 2 units free on either side; with a ship 33 wide in a field of 360, its left edge stays
 * between 2 and 325.
 */
export const heldInField = (shipX: number, width: number): number => Math.max(2, Math.min(shipX, width - shipSize.w - 2))

/** What the ship moves in a step. */
export function shipMotion({ shipX, targetX, direction, width }: ShooterWorld): number {
  // Aims the middle of the ship at the target. From 100, a target of 120 needs 3.5 and is reached
  // in one step; 200 would need 83.5 and is cut to 8.64.
  const wanted = targetX === null ? direction * keySpeed : Math.max(-pointerSpeed, Math.min(targetX - shipSize.w / 2 - shipX, pointerSpeed))
  // Gives the movement and not the new place, so that drawing can show a part of it.
  return heldInField(shipX + wanted, width) - shipX
}

function fire(world: ShooterWorld, events: ShooterEvents) {
  // Runs down without fire held too, so tapping shoots no faster than holding.
  if (world.cooldown > 0) world.cooldown -= 1
  if (!world.isFiring || world.cooldown > 0) return
  // The bullet is 3 wide and the ship 33, so an offset of 15 puts it in the middle.
  world.bullets.push({ x: world.shipX + 15, y: shipY - 6 })
  world.cooldown = cooldownSteps
  events.onShoot()
}

function spawn(world: ShooterWorld, random: Random) {
  world.untilSpawn -= 1
  if (world.untilSpawn > 0) return
  const kind = world.score > scoutsFrom && random() < 0.35 ? 'scout' : 'invader'
  const { w, h, haste } = kinds[kind]
  // Falls faster with time, from 1.4 up to 4.4 after about 4286 steps; a scout's 1.7 comes on top,
  // for 7.48 at most.
  const vy = Math.min(4.4, 1.4 + 0.0007 * world.steps) * haste
  // Starts just above the field and 6 units or more from either side.
  world.enemies.push({ kind, x: 6 + random() * (world.width - w - 12), y: -h, w, h, vy, frame: 0 })
  // The gap shrinks from 64 steps to 26, which is reached after about 3167.
  world.untilSpawn = Math.max(26, 64 - 0.012 * world.steps)
}

/** Answers whether that was the last one. */
function loseLife(world: ShooterWorld, events: ShooterEvents): boolean {
  world.lives -= 1
  world.flash = flashSteps
  events.onHit()
  events.onStats(world.score, world.lives)
  // Told after the stats, so the listener has already heard of 0 lives.
  if (world.lives === 0) events.onGameOver(world.score)
  return world.lives === 0
}

const explode = (world: ShooterWorld, { x, y, w }: Enemy, color: string) => world.explosions.push({ x: x + w / 2, y, t: 0, color })

const isInside = ({ x, y }: Spot, enemy: Enemy) => x > enemy.x && x < enemy.x + enemy.w && y > enemy.y && y < enemy.y + enemy.h

/** A bullet takes one enemy with it. */
function shootDown(world: ShooterWorld, events: ShooterEvents) {
  world.enemies = world.enemies.filter((enemy) => {
    const hit = world.bullets.findIndex((bullet) => isInside(bullet, enemy))
    if (hit === -1) return true
    // Removed at once, or the same bullet would also hit the next enemy in the list.
    world.bullets.splice(hit, 1)
    const { points, explosion } = kinds[enemy.kind]
    world.score += points
    explode(world, enemy, explosion)
    events.onKill()
    events.onStats(world.score, world.lives)
    return false
  })
}

/** Wing tips and nose may be grazed. */
function rams({ x, y, w, h }: Enemy, shipX: number): boolean {
  return x < shipX + shipSize.w - 4 && x + w > shipX + 4 && y < shipY + shipSize.h && y + h > shipY + 4
}

/** Takes out the enemies that cost a life, one by one; answers whether the game is over. */
function loseTo(world: ShooterWorld, isLoss: (enemy: Enemy) => boolean, events: ShooterEvents, explosion?: string): boolean {
  // Runs over a filtered copy, because the list itself loses an enemy in each round.
  for (const enemy of world.enemies.filter(isLoss)) {
    world.enemies.splice(world.enemies.indexOf(enemy), 1)
    if (explosion) explode(world, enemy, explosion)
    if (loseLife(world, events)) return true
  }
  return false
}

export function stepShooter(world: ShooterWorld, random: Random, events: ShooterEvents): void {
  world.steps += 1
  world.shipX += shipMotion(world)
  fire(world, events)
  for (const bullet of world.bullets) bullet.y -= bulletSpeed
  // A bullet is 8 high, so at -10 it is wholly out of sight.
  world.bullets = world.bullets.filter(({ y }) => y > -10)
  spawn(world, random)
  for (const enemy of world.enemies) {
    enemy.y += enemy.vy
    enemy.frame += 1
  }
  // Losses at the bottom come before hits: a bullet cannot save a life for an enemy already
  // through.
  if (loseTo(world, ({ y }) => y > fieldHeight, events)) return
  shootDown(world, events)
  // Ramming comes after the hits, so an enemy shot in this step no longer harms the ship.
  if (loseTo(world, (enemy) => rams(enemy, world.shipX), events, '#fca5a5')) return

  for (const explosion of world.explosions) explosion.t += 1
  world.explosions = world.explosions.filter(({ t }) => t < explosionSteps)
  for (const star of world.stars) {
    star.y += star.speed
    if (star.y <= fieldHeight) continue
    // Comes back at the top in a new column, so the sky does not repeat itself.
    star.y = 0
    star.x = random() * world.width
  }
  if (world.flash > 0) world.flash -= 1
}

/** While nobody plays, only the stars move. */
export function drift(world: ShooterWorld, steps: number): void {
  // Half the speed of play, for several steps at once; the remainder brings a star from 321 back
  // to 1 in its own column.
  for (const star of world.stars) star.y = (star.y + (star.speed / 2) * steps) % fieldHeight
}
