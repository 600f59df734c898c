/*
 * Holds the rules of the runner game as plain functions over one mutable world, with no canvas or
 * clock. stepRunner adds distance, raises the speed, moves runner, ground, sky and obstacles, and
 * then works out score, nightfall, milestones and crashes from the result. jump and duck change
 * the runner between steps, while letting go is left to the caller, who clears the flags. Chance
 * comes from the generator passed in, so equal seeds, widths and input give equal games. A crash
 * is only reported; ending the round is up to the caller.
 */
import type { Random } from '../kit/random'
import { type PixelSprite, spriteSize } from '../kit/sprite'
import { birdUp, cactusLarge, cactusSmall, cloud, dinoDuckA, dinoIdle, moon } from './sprites'

/*
 * The field is 150 units high; y grows downwards, and speeds are per step of a sixtieth of a second.
 */

export const fieldHeight = 150
export const groundY = 132
export const spriteScale = 2
export const runnerX = 24
export const markSpacing = 8

const startSpeed = 5.2
const speedGain = 0.00055
const gravity = 0.62
/**
 * The weaker pull while a jump is held and still rises: 0.372 in place of 0.62.
 */
const heldGravity = 0.6 * gravity
const jumpVelocity = 10.2
const fastFall = 9
const scorePerUnit = 0.025
const scorePerPeriod = 700
const scorePerMilestone = 100
const stepsPerStride = 6

const sizeOf = (sprite: PixelSprite) => spriteSize(sprite, spriteScale)
const standing = sizeOf(dinoIdle)
const ducked = sizeOf(dinoDuckA)
export const standingTop = groundY - standing.h
export const duckedTop = groundY - ducked.h

const cacti = { cactusSmall: sizeOf(cactusSmall), cactusLarge: sizeOf(cactusLarge) }
/**
 * The height of the box is fixed and does not follow the picture.
 */
const bird = { w: sizeOf(birdUp).w, h: 16 }
/** High over a standing runner's head, at the head, and at the knees. */
const birdLevels = [80, 98, 118]
const birdsFrom = 450
const lowBirdsFrom = 900

export interface Obstacle {
  kind: 'cactusSmall' | 'cactusLarge' | 'bird'
  x: number
  y: number
  w: number
  h: number
  /** Cacti stand side by side. */
  size: number
  /** Counts a bird's steps. */
  frame: number
}

interface Spot {
  x: number
  y: number
}

export interface RunnerEvents {
  onMilestone(score: number): void
  onCrash(score: number): void
}

/**
 * Taken from the function, so a field added there is part of the type at once.
 */
export type RunnerWorld = ReturnType<typeof createRunnerWorld>

/**
 * A wide field shows obstacles earlier and so allows more speed: 560 units give 11.76, while 200
 * are raised to 6.2 and 680 held at 13.
 */
const topSpeedOn = (width: number) => Math.min(13, Math.max(6.2, 0.021 * width))

export const scoreOf = ({ distance }: { distance: number }): number => Math.floor(distance * scorePerUnit)

/**
 * Reaches 60 units past the field, which makes 78 slots at a width of 560. A slot holds the height
 * of its mark, or 0 for none.
 */
const groundMarks = (width: number, random: Random): number[] =>
  Array.from({ length: Math.ceil((width + 60) / markSpacing) }, () => {
    if (random() >= 0.12) return 0
    return random() < 0.5 ? 1 : 2
  })

const stars = (width: number, random: Random): Spot[] => Array.from({ length: 12 }, () => ({ x: random() * width, y: 8 + 82 * random() }))

export function createRunnerWorld(width: number, random: Random) {
  // Typed here, since a bare empty array in the object below would be inferred as never[].
  const obstacles: Obstacle[] = []
  return {
    width,
    distance: 0,
    speed: startSpeed,
    y: standingTop,
    velocity: 0,
    isAirborne: false,
    isJumpHeld: false,
    isDucking: false,
    stride: 0,
    obstacles,
    gap: 0.6 * width,
    clouds: [{ x: 0.6 * width, y: 18 + 30 * random() }],
    marks: groundMarks(width, random),
    stars: stars(width, random),
    moonX: 0.8 * width,
    groundOffset: 0,
    lastScore: 0,
  }
}

/** Day and night take turns. */
export const isNightAt = (score: number): boolean => Math.floor(score / scorePerPeriod) % 2 === 1
export const isNight = (world: RunnerWorld): boolean => isNightAt(scoreOf(world))

/** Which of two running frames is shown. */
export const isSecondStride = ({ stride }: RunnerWorld): boolean => Math.floor(stride / stepsPerStride) % 2 === 1

/** The ground grows with the field; all else stays where it is. */
export function widenField(world: RunnerWorld, width: number, random: Random): void {
  world.width = width
  // Marks already there keep their places: from 200 to 560 wide, 33 stay and 45 join. A narrower
  // field takes none away.
  world.marks.push(...groundMarks(width, random).slice(world.marks.length))
}

export function jump(world: RunnerWorld): boolean {
  // Set in the air too, so a new press during the rise weakens the pull again.
  world.isJumpHeld = true
  if (world.isAirborne) return false
  world.isAirborne = true
  world.isDucking = false
  world.velocity = -jumpVelocity
  return true
}

/** In the air it hastens the fall. */
export function duck(world: RunnerWorld): void {
  if (world.isAirborne) world.velocity = Math.max(world.velocity, fastFall)
  else world.isDucking = true
}

function nextObstacle(world: RunnerWorld, random: Random): Obstacle {
  const score = scoreOf(world)
  const x = world.width + 10
  if (score > birdsFrom && random() < 0.22) {
    // Up to 900 points two levels are in play, and a draw of 0.7 picks index 1, level 98. Beyond
    // that the lowest joins, which ducking does not escape.
    const levels = birdLevels.slice(0, score > lowBirdsFrom ? 3 : 2)
    const level = levels[Math.floor(random() * levels.length)] ?? 80
    return { kind: 'bird', x, y: level - 12, ...bird, size: 1, frame: 0 }
  }
  const kind = random() < 0.45 ? 'cactusLarge' : 'cactusSmall'
  const { w, h } = cacti[kind]
  const size = 1 + Math.floor(random() * 3)
  return { kind, x, y: groundY - h, w: w * size, h, size, frame: 0 }
}

/** Wide enough to land and jump again at the present speed. */
function nextGap({ speed, width }: RunnerWorld, random: Random): number {
  // Steps in the air times speed: about 32.9 × 5.2 = 171 at the start, so gaps there run from 205
  // to 405 units before the cap.
  const jumpLength = ((2 * jumpVelocity) / gravity) * speed
  const shortest = 1.2 * jumpLength
  const longest = 1.9 * jumpLength + 80
  // The cap keeps width - gap above zero at this width, so that an empty field gets its next
  // obstacle.
  return Math.min(shortest + random() * (longest - shortest), 0.85 * width)
}

function moveRunner(world: RunnerWorld) {
  if (!world.isAirborne) {
    world.stride += 1
    return
  }
  // Moves first and changes the velocity after. In 34 steps a short jump rises 346.8 units and
  // falls 347.8, so it lands in step 34, and the overshoot of about one unit is cut off below.
  world.y += world.velocity
  world.velocity += world.isJumpHeld && world.velocity < 0 ? heldGravity : gravity
  if (world.y < standingTop) return
  world.y = standingTop
  world.velocity = 0
  world.isAirborne = false
}

/** The marks leave on the left and come back on the right. */
function moveGround(world: RunnerWorld) {
  world.groundOffset += world.speed
  // A loop, since one step can pass more than one slot: 5 + 13 = 18 takes two marks round and
  // leaves an offset of 2.
  while (world.groundOffset >= markSpacing) {
    world.groundOffset -= markSpacing
    world.marks.push(...world.marks.splice(0, 1))
  }
}

function moveSky(world: RunnerWorld, random: Random) {
  for (const drifting of world.clouds) drifting.x -= 0.32 * world.speed
  world.clouds = world.clouds.filter(({ x }) => x + cloud.cols * spriteScale > 0)
  if (world.clouds.length < 3 && random() < 0.01) world.clouds.push({ x: world.width + 10, y: 14 + 36 * random() })
  // By day the moon stays where the last night left it.
  if (!isNight(world)) return
  world.moonX -= 0.06 * world.speed
  if (world.moonX + moon.cols * spriteScale < 0) world.moonX = world.width + 20
}

function moveObstacles(world: RunnerWorld, random: Random) {
  // Without obstacles the right edge counts as 0: at 560 wide the first gap is 336, and 0 < 224
  // brings one in the first step.
  const rightmost = Math.max(0, ...world.obstacles.map(({ x, w }) => x + w))
  if (rightmost < world.width - world.gap) {
    world.obstacles.push(nextObstacle(world, random))
    world.gap = nextGap(world, random)
  }
  for (const obstacle of world.obstacles) {
    obstacle.x -= world.speed
    obstacle.frame += 1
  }
  world.obstacles = world.obstacles.filter(({ x, w }) => x + w > -10)
}

const shrunk = (box: { x: number; y: number; w: number; h: number }, by: number) => ({
  left: box.x + by,
  right: box.x + box.w - by,
  top: box.y + by,
  bottom: box.y + box.h - by,
})

/** Corners of the pictures are empty, so boxes that only just meet do not count. */
export function hits(world: RunnerWorld, obstacle: Obstacle): boolean {
  // No case for ducking in the air is needed, as jump ends ducking and duck does not begin it
  // there.
  const pose = world.isDucking ? { y: duckedTop, ...ducked } : { y: world.y, ...standing }
  const runner = shrunk({ x: runnerX, ...pose }, 6)
  const other = shrunk(obstacle, 4)
  return runner.left < other.right && runner.right > other.left && runner.top < other.bottom && runner.bottom > other.top
}

export function stepRunner(world: RunnerWorld, random: Random, events: RunnerEvents): void {
  world.distance += world.speed
  if (world.speed < topSpeedOn(world.width)) world.speed += speedGain
  moveRunner(world)
  moveGround(world)
  moveSky(world, random)
  moveObstacles(world, random)

  const score = scoreOf(world)
  // Compared with the score of the step before, so new stars are drawn once per nightfall and then
  // stay for the night.
  const isNightfall = isNightAt(score) && !isNightAt(world.lastScore)
  if (isNightfall) world.stars = stars(world.width, random)
  const reached = Math.floor(score / scorePerMilestone)
  // A step adds about 0.33 points at most, so in a run the score reported is the full hundred
  // itself, such as 100 or 200.
  if (score > 0 && reached !== Math.floor(world.lastScore / scorePerMilestone)) events.onMilestone(score)
  world.lastScore = score

  // Comes last, so a milestone reached in the crashing step is reported before the crash. Several
  // hits in one step make one report.
  if (world.obstacles.some((obstacle) => hits(world, obstacle))) events.onCrash(score)
}
