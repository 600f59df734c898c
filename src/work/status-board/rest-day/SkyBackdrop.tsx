/*
 * Paints the sky of a weather kind as layers over a gradient. `skyOf` says which layers a kind
 * has, and the components here turn its fields into elements, whose classes and data attributes
 * are the hooks for `sky.css`. Clouds, haze and fog all come from one noise filter, fed with
 * different numbers.
 */
import { useId } from 'react'
import { classes } from '~/foundation/kit/classes'
import { type Sky, skyOf } from './skies'
import './sky.css'

/** The moving sky behind its positioned container. While it is covered, only its gradient stays. */
export function SkyBackdrop({ kind, isCovered }: { kind: string; isCovered: boolean }) {
  // A deck is two cloud layers, the far one 0.12 lighter and capped at 1: a `deckGrey` of 0.66
  // gives 0.78 behind 0.66. The test against undefined lets a grey of 0 still draw a deck.
  const { stops, sun, deckGrey, falling, hasFog, hasLightning } = skyOf(kind)
  // `|| undefined` drops `data-covered` while the sky is open. A plain false would be written out
  // as "false" and still match a selector for the attribute's presence.
  return (
    <div
      aria-hidden="true"
      data-sky={kind}
      data-covered={isCovered || undefined}
      className="sky"
      style={{ background: `linear-gradient(${stops})` }}
    >
      {sun && <Sunshine sun={sun} />}
      {deckGrey !== undefined && (
        <>
          <NoiseCloudLayer
            frequency="0.004 0.011"
            seed={7}
            grey={Math.min(1, deckGrey + 0.12)}
            alpha={[1.5, -0.5]}
            blur={0.5}
            placement="sky-deck-far"
          />
          <NoiseCloudLayer frequency="0.0075 0.018" seed={23} grey={deckGrey} alpha={[1.7, -0.75]} blur={0.3} placement="sky-deck-near" />
        </>
      )}
      {hasFog && (
        <>
          <NoiseCloudLayer frequency="0.009 0.009" octaves={5} seed={41} grey={0.93} alpha={[1.2, -0.35]} blur={3} placement="sky-fog" />
          <div className="sky-ground-haze" />
        </>
      )}
      {falling && <Precipitation falling={falling} />}
      {hasLightning && <div className="sky-flash" />}
      <div className="sky-light" />
    </div>
  )
}

function Sunshine({ sun }: { sun: Sky['sun'] }) {
  return (
    <>
      <div className="sky-sun-glow" />
      <div className="sky-sun-rays" />
      {sun === 'clear' && <div className="sky-sun-disc" />}
      <NoiseCloudLayer
        frequency="0.006 0.014"
        seed={11}
        grey={0.99}
        alpha={[1.6, -1.15]}
        blur={0.4}
        placement={sun === 'clear' ? 'sky-haze sky-haze-high' : 'sky-haze'}
      />
    </>
  )
}

/**
 * Snow gets a third depth, in the middle. Each depth is a single box, keyed by its name, so the
 * names in a list must differ.
 */
function Precipitation({ falling }: { falling: Sky['falling'] }) {
  const depths = falling === 'snow' ? ['near', 'middle', 'far'] : ['near', 'far']
  return depths.map((depth) => <div key={depth} className="sky-falling" data-falling={falling} data-depth={depth} />)
}

interface NoiseCloudLayerProps {
  frequency: string
  octaves?: number
  seed: number
  /** From 0, black, to 1. */
  grey: number
  /** How the noise becomes opacity. */
  alpha: [scale: number, offset: number]
  blur?: number
  /** The classes that place and move it. */
  placement: string
}

/** The filter is dear and is painted once: only the box around it moves. */
function NoiseCloudLayer({ frequency, octaves = 4, seed, grey, alpha: [scale, offset], blur = 0, placement }: NoiseCloudLayerProps) {
  // Ties the rectangle to its own filter: several layers share a page, and a repeated id would
  // give them the wrong one.
  const id = useId()
  // A row of the colour matrix that ignores the noise and yields `grey`, used for red, green and
  // blue. The last row makes opacity of the noise's alpha: with [1.5, -0.5], noise of 0.5 gives
  // 0.25, and a third or less is fully transparent.
  const channel = `0 0 0 0 ${grey}`
  return (
    <div className={classes('sky-clouds', placement)}>
      <svg aria-hidden="true" viewBox="0 0 1200 800" preserveAspectRatio="none" className="size-full">
        <filter id={id} x="-15%" y="-15%" width="130%" height="130%" colorInterpolationFilters="sRGB">
          <feTurbulence type="fractalNoise" baseFrequency={frequency} numOctaves={octaves} seed={seed} stitchTiles="stitch" />
          <feColorMatrix values={`${channel} ${channel} ${channel} 0 0 0 ${scale} ${offset}`} />
          <feGaussianBlur stdDeviation={blur} />
        </filter>
        <rect width="1200" height="800" filter={`url(#${id})`} />
      </svg>
    </div>
  )
}
