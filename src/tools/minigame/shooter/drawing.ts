/*
 * Paints one frame of the world from back to front: field, stars, bullets, enemies, explosions and
 * ship. It changes nothing in the world; moving things are drawn a part of a step further along,
 * so motion looks smooth between steps.
 */
import { drawPixelSprite } from '../kit/sprite'
import * as sprites from './sprites'
import { bulletSize, bulletSpeed, explosionSteps, fieldHeight, type ShooterWorld, shipMotion, shipY, spriteScale } from './world'

export const colors = {
  field: '#0b0e17',
  star: '#cbd5e1',
  bullet: '#fde047',
  scout: '#fda4af',
  invader: '#86efac',
  ship: '#7dd3fc',
}

export function drawShooter(context: CanvasRenderingContext2D, world: ShooterWorld, ahead: number): void {
  context.fillStyle = colors.field
  context.fillRect(0, 0, world.width + 1, fieldHeight + 1)

  context.fillStyle = colors.star
  for (const { x, y, size, speed } of world.stars) {
    // Speeds from 0.3 to 1 give an opacity from 0.65 to 1, so slower stars look farther away.
    context.globalAlpha = 0.5 + 0.5 * speed
    context.fillRect(x, y + ahead * speed, size, size)
  }
  context.globalAlpha = 1

  context.fillStyle = colors.bullet
  for (const { x, y } of world.bullets) context.fillRect(x, y - ahead * bulletSpeed, bulletSize.w, bulletSize.h)

  for (const { kind, x, y, vy, frame } of world.enemies) {
    // The two shapes take turns every 18 steps: frames 0 to 17 show the first, 18 to 35 the
    // second.
    const invader = Math.floor(frame / 18) % 2 === 1 ? sprites.invaderB : sprites.invaderA
    drawPixelSprite(context, kind === 'scout' ? sprites.scout : invader, x, y + ahead * vy, spriteScale, colors[kind])
  }

  context.lineWidth = 2
  for (const { x, y, t, color } of world.explosions) {
    // At age 7 of 14 the ring is half faded and has a radius of 18.
    context.globalAlpha = 1 - t / explosionSteps
    context.strokeStyle = color
    context.beginPath()
    context.arc(x, y, 4 + 2 * t, 0, 2 * Math.PI)
    context.stroke()
  }
  context.globalAlpha = 1

  // After a hit, flash runs down and the ship is hidden at 11 and 10, 7 and 6, 3 and 2; at 0 it
  // shows.
  const isBlinkedOut = Math.floor(world.flash / 2) % 2 === 1
  if (!isBlinkedOut) drawPixelSprite(context, sprites.ship, world.shipX + ahead * shipMotion(world), shipY, spriteScale, colors.ship)
}
