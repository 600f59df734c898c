import { Section, Specimen } from '../Specimen'

const surfaces = [
  'frame',
  'sheet',
  'sunken',
  'well',
  'hover',
  'press',
  'line',
  'line-strong',
  'accent',
  'accent-tint',
  'accent-line',
  'avatar',
]
const inks = ['ink', 'body', 'soft', 'muted', 'faint', 'accent-ink']
const families = ['indigo', 'emerald', 'amber', 'rose', 'sky', 'violet', 'slate']
const shades = [50, 100, 200, 500, 600, 700]
const sizes = ['micro', 'tag', 'caption', 'small', 'base', 'reading', 'title', 'heading', 'figure', 'display']

/** Names are those of the classes: bg-frame, text-muted, text-small, shadow-2 … */
export function LookSection() {
  return (
    <Section id="look" title="Look">
      <Specimen name="Colours" from="look/theme.css" note="bg-…, text-…, border-…. faint is for icons, never for text.">
        <div className="grid grid-cols-4 gap-2">
          {surfaces.map((name) => (
            <div key={name} className="text-caption text-muted">
              <div className="h-8 rounded-6 border border-line" style={{ background: `var(--color-${name})` }} />
              {name}
            </div>
          ))}
        </div>
        <div className="mt-3 flex flex-wrap gap-x-4">
          {inks.map((name) => (
            <span key={name} className="font-medium" style={{ color: `var(--color-${name})` }}>
              {name}
            </span>
          ))}
        </div>
      </Specimen>
      <Specimen name="Families" from="look/theme.css" note="Only for a state, and always with a word or an icon.">
        <div className="grid grid-cols-[auto_repeat(6,1fr)] items-center gap-1 text-caption text-muted">
          <span />
          {shades.map((shade) => (
            <span key={shade} className="text-center">
              {shade}
            </span>
          ))}
          {families.map((family) => (
            <Shades key={family} family={family} />
          ))}
        </div>
      </Specimen>
      <Specimen name="Type" from="look/theme.css" note="text-…, each with its line height and weight. Messages are reading.">
        {sizes.map((size) => (
          <div key={size} className="flex items-baseline gap-3">
            <span className="w-14 shrink-0 text-caption text-muted">{size}</span>
            <span className="truncate text-ink" style={sizeStyle(size)}>
              성수 플래그십 오픈 1,284
            </span>
          </div>
        ))}
      </Specimen>
      <Specimen
        name="Shapes and layers"
        from="look/theme.css"
        note="rounded-4 … rounded-16, shadow-1 … shadow-4; z-panel, z-modal, z-toast, z-floating."
      >
        <div className="flex flex-wrap gap-4">
          {[4, 6, 8, 12, 16].map((radius) => (
            <div
              key={radius}
              className="grid size-14 place-items-center border border-line-strong text-muted"
              style={{ borderRadius: radius }}
            >
              {radius}
            </div>
          ))}
        </div>
        <div className="mt-5 flex flex-wrap gap-6 pb-6">
          {[1, 2, 3, 4].map((level) => (
            <div
              key={level}
              className="grid size-16 place-items-center rounded-12 bg-sheet text-muted"
              style={{ boxShadow: `var(--shadow-${level})` }}
            >
              {level}
            </div>
          ))}
        </div>
      </Specimen>
    </Section>
  )
}

function Shades({ family }: { family: string }) {
  return (
    <>
      <span className="pr-2">{family}</span>
      {shades.map((shade) => (
        <div key={shade} className="h-7 rounded-4" style={{ background: `var(--color-${family}-${shade})` }} />
      ))}
    </>
  )
}

function sizeStyle(size: string) {
  return {
    fontSize: `var(--text-${size})`,
    lineHeight: `var(--text-${size}--line-height)`,
    fontWeight: `var(--text-${size}--font-weight)`,
    letterSpacing: `var(--text-${size}--letter-spacing)`,
  }
}
