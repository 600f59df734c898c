/**
 * Paints the layers behind a slide: two corner glows, a grid that fades out towards the bottom,
 * and faint noise over both. The glows take --a and --b from an ancestor, which must also be
 * positioned, since all layers are absolute. The noise tile is stitched at its edges, so it
 * repeats without seams.
 */
const noiseSize = 140

/** Without it the soft glows show bands. */
const deckNoiseTexture = `url("data:image/svg+xml,${encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg" width="${noiseSize}" height="${noiseSize}"><filter id="n"><feTurbulence type="fractalNoise" baseFrequency="0.9" numOctaves="2" stitchTiles="stitch"/></filter><rect width="100%" height="100%" filter="url(#n)"/></svg>`,
)}")`

/**
 * Each gradient draws one line along an edge of its tile; the background size of 64 pixels set
 * below repeats them into a grid.
 */
const grid =
  'linear-gradient(rgb(255 255 255 / 5%) 1px, transparent 1px), linear-gradient(90deg, rgb(255 255 255 / 5%) 1px, transparent 1px)'

export function SlideBackdrop() {
  return (
    <div aria-hidden="true" className="absolute inset-0">
      <div
        className="absolute inset-0"
        style={{
          background: `radial-gradient(circle at 0 0, color-mix(in srgb, var(--a) 24%, transparent), transparent 46%),
            radial-gradient(circle at 100% 100%, color-mix(in srgb, var(--b) 22%, transparent), transparent 48%)`,
        }}
      />
      <div
        className="absolute inset-0"
        style={{ backgroundImage: grid, backgroundSize: '64px 64px', maskImage: 'linear-gradient(black, transparent 85%)' }}
      />
      <div className="absolute inset-0 opacity-6 mix-blend-overlay" style={{ backgroundImage: deckNoiseTexture }} />
    </div>
  )
}
