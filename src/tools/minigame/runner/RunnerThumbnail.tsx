/*
 * Draws a still picture of the runner game as an SVG hidden from screen readers, using the sprites
 * and day colours of the game itself, so a change to those shows here too.
 */
import { SpriteShape } from '../kit/SpriteShape'
import { dayColors } from './drawing'
import { cactusSmall, cloud, dinoRunA } from './sprites'

export function RunnerThumbnail() {
  return (
    <svg viewBox="0 0 120 54" aria-hidden="true" className="block w-full">
      <rect width="120" height="54" fill={dayColors.background} />
      <SpriteShape sprite={cloud} x={54} y={8} scale={0.9} fill={dayColors.cloud} />
      <rect y="44" width="120" height="1" fill={dayColors.ground} />
      <path d="M10 47h4v1h-4zM52 48h6v1h-6zM104 47h3v1h-3z" fill={dayColors.ground} />
      <SpriteShape sprite={dinoRunA} x={20} y={20} scale={1} fill={dayColors.figure} />
      <SpriteShape sprite={cactusSmall} x={84} y={26} scale={1} fill={dayColors.figure} />
    </svg>
  )
}
