/*
 * Draws a still picture of the shooter as an SVG, with the sprites and colors of the game itself,
 * so a change to either shows here too. The places are fixed in a view box of 120 by 54 units and
 * have nothing to do with the game's field.
 */
import { SpriteShape } from '../kit/SpriteShape'
import { colors } from './drawing'
import { invaderA, invaderB, scout, ship } from './sprites'

export function ShooterThumbnail() {
  return (
    <svg viewBox="0 0 120 54" aria-hidden="true" className="block w-full">
      <rect width="120" height="54" fill={colors.field} />
      <path d="M12 10h1v1h-1zM30 34h1v1h-1zM52 6h1v1h-1zM78 28h1v1h-1zM98 40h1v1h-1zM110 14h1v1h-1z" fill={colors.star} />
      <SpriteShape sprite={invaderA} x={26} y={9} scale={1.2} fill={colors.invader} />
      <SpriteShape sprite={invaderB} x={82} y={12} scale={1.2} fill={colors.invader} />
      <SpriteShape sprite={scout} x={56} y={6} scale={1.2} fill={colors.scout} />
      <rect x="59.5" y="26" width="1.4" height="5" fill={colors.bullet} />
      <SpriteShape sprite={ship} x={53.6} y={38} scale={1.2} fill={colors.ship} />
    </svg>
  )
}
