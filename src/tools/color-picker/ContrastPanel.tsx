/*
 * Shows how well the current colour reads as text on a background that the user types. The
 * background text belongs to the parent and comes back through onBackground; here it is resolved
 * to an RGB colour, from which the ratio, the sample and the second swatch are all taken.
 */
import { classes } from '~/foundation/kit/classes'
import { TextField } from '~/foundation/kit/fields/TextField'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { formatHexColor, type RgbColor } from './colours/colour'
import { checkWcagContrast } from './colours/contrast'
import { paintedColor } from './colours/painted'

interface ContrastPanelProps {
  hex: string
  color: RgbColor
  /** As typed: any colour that a style sheet knows. */
  background: string
  onBackground(text: string): void
}

export function ContrastPanel({ hex, color, background, onBackground }: ContrastPanelProps) {
  // The field keeps the typed text, while everything drawn uses this resolved colour, so the
  // sample and the ratio describe the same pair.
  const behind = paintedColor(background)
  // By the thresholds in the hints, a ratio of 5 passes AA (4.5), AA L (3) and AAA L (4.5) but not
  // AAA (7). The flags are taken as given and not worked out again from the ratio, which is
  // rounded to two places for display.
  const { ratio, aa, aaa, aaLarge, aaaLarge } = checkWcagContrast(color, behind)
  return (
    <section aria-label="WCAG 대비비" className="space-y-3 rounded-8 border border-line p-3">
      <h2 className="font-semibold text-ink">WCAG 대비비</h2>
      <div className="flex flex-wrap items-center gap-x-6 gap-y-2">
        <span className="flex items-center gap-2 text-small text-soft">
          <Swatch color={hex} />
          FG (현재)
        </span>
        <div className="flex items-center gap-2 text-small text-soft">
          <span aria-hidden="true">BG</span>
          <TextField
            aria-label="BG"
            spellCheck={false}
            value={background}
            onChange={(event) => onBackground(event.target.value)}
            className="w-28 font-mono"
          />
          <Swatch color={formatHexColor(behind)} />
        </div>
      </div>
      <p className="rounded-6 border border-line px-3 py-2 text-reading" style={{ color: hex, background: formatHexColor(behind) }}>
        일반 텍스트 sample (Abc 가나다 1234)
      </p>
      <div className="flex flex-wrap items-center gap-2">
        <span className="mr-2 text-figure text-ink">{ratio.toFixed(2)} : 1</span>
        <WcagBadge level="AA" hint="일반 4.5" passes={aa} />
        <WcagBadge level="AAA" hint="일반 7" passes={aaa} />
        <WcagBadge level="AA L" hint="큰 글자 3" passes={aaLarge} />
        <WcagBadge level="AAA L" hint="큰 글자 4.5" passes={aaaLarge} />
      </div>
    </section>
  )
}

const Swatch = ({ color }: { color: string }) => (
  <span className="size-7 shrink-0 rounded-6 border border-ink/15" style={{ background: color }} />
)

/**
 * The mark in front of the level tells the result without relying on colour, and the tooltip gives
 * the required ratio.
 */
function WcagBadge({ level, hint, passes }: { level: string; hint: string; passes: boolean }) {
  return (
    <span
      {...tooltip(hint)}
      className={classes(
        'rounded-full px-2 py-0.5 font-semibold text-caption',
        passes ? 'bg-emerald-50 text-emerald-700' : 'bg-rose-50 text-rose-700',
      )}
    >
      {passes ? '✓' : '✗'} {level}
    </span>
  )
}
