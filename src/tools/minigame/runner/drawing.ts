/*
 * Paints one frame of the runner game from the world's state, back to front: background, stars and
 * moon at night, clouds, ground, obstacles, runner. It changes nothing in the world. Positions are
 * moved on by ahead, a share of a step, so that a frame drawn between two steps shows things where
 * they are heading.
 */
import type { GameStatus } from '../kit/canvas-engine'
import { drawPixelSprite, type PixelSprite } from '../kit/sprite'
import * as sprites from './sprites'
import {
  duckedTop,
  fieldHeight,
  groundY,
  isNight,
  isSecondStride,
  markSpacing,
  type Obstacle,
  type RunnerWorld,
  runnerX,
  spriteScale,
  standingTop,
} from './world'

export const dayColors = { background: '#fbfbfb', figure: '#3a3a3a', ground: '#9a9a9a', cloud: '#c9c9c9' }
const nightColors = { background: '#1d1f24', figure: '#e7e7ea', ground: '#5a5d66', cloud: '#3a3d45' }

const cacti = { cactusSmall: sprites.cactusSmall, cactusLarge: sprites.cactusLarge }

function runnerSprite(world: RunnerWorld, status: GameStatus): PixelSprite {
  if (status === 'crashed') return sprites.dinoDead
  if (status === 'waiting') return sprites.dinoIdle
  if (world.isAirborne) return sprites.dinoRunA
  if (world.isDucking) return isSecondStride(world) ? sprites.dinoDuckB : sprites.dinoDuckA
  return isSecondStride(world) ? sprites.dinoRunB : sprites.dinoRunA
}

/**
 * Stops at the ground: 3 units above the landing height with a velocity of 9, half a step ahead
 * would put the runner 1.5 units too low.
 */
function runnerTop(world: RunnerWorld, ahead: number): number {
  if (world.isAirborne) return Math.min(world.y + ahead * world.velocity, standingTop)
  return world.isDucking ? duckedTop : world.y
}

function drawObstacle(context: CanvasRenderingContext2D, { kind, x, y, w, size, frame }: Obstacle, color: string) {
  if (kind === 'bird') {
    // Frames 0 to 7 show one picture and 8 to 15 the other. Both start 4 units above the bird's
    // box.
    const sprite = Math.floor(frame / 8) % 2 === 1 ? sprites.birdDown : sprites.birdUp
    drawPixelSprite(context, sprite, x, y - 4, spriteScale, color)
    return
  }
  // The width covers the whole group, so w / size is the width of one cactus.
  for (let n = 0; n < size; n++) drawPixelSprite(context, cacti[kind], x + (n * w) / size, y, spriteScale, color)
}

export function drawRunner(context: CanvasRenderingContext2D, world: RunnerWorld, status: GameStatus, ahead: number): void {
  const colors = isNight(world) ? nightColors : dayColors
  // The factors 0.32 and 0.06 used with this must equal those in moveSky, or clouds and moon would
  // jerk as steps go by.
  const moved = ahead * world.speed
  context.fillStyle = colors.background
  context.fillRect(0, 0, world.width + 1, fieldHeight)

  if (isNight(world)) {
    context.fillStyle = colors.figure
    for (const { x, y } of world.stars) context.fillRect(x, y, 2, 2)
    drawPixelSprite(context, sprites.moon, world.moonX - 0.06 * moved, 16, spriteScale, colors.figure)
  }
  for (const { x, y } of world.clouds) drawPixelSprite(context, sprites.cloud, x - 0.32 * moved, y, spriteScale, colors.cloud)

  context.fillStyle = colors.ground
  context.fillRect(0, groundY, world.width + 1, 2)
  world.marks.forEach((height, slot) => {
    if (height) context.fillRect(markSpacing * slot - world.groundOffset - moved, groundY + 3, 2, height)
  })

  // The shifted x goes into a copy, so drawing does not move the obstacle that hits will test.
  for (const obstacle of world.obstacles) drawObstacle(context, { ...obstacle, x: obstacle.x - moved }, colors.figure)

  drawPixelSprite(context, runnerSprite(world, status), runnerX, runnerTop(world, ahead), spriteScale, colors.figure)
}
