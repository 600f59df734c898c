import { useId } from 'react'
import { classes } from '../classes'

interface ColorChoiceProps<Color extends string> {
  label: string
  /** `name` is what a screen reader says, `css` the colour where the value itself is none. */
  colors: readonly { value: Color; name: string; css?: string }[]
  value: Color
  onChange(color: NoInfer<Color>): void
  /** Lays out the row. */
  className?: string
}

/** One of a few colours, as dots in a row; the chosen one is ringed. */
export function ColorChoice<Color extends string>({ label, colors, value, onChange, className }: ColorChoiceProps<Color>) {
  const group = useId()
  return (
    <fieldset aria-label={label} className={classes('flex min-w-0', className)}>
      {colors.map((color) => (
        <input
          key={color.value}
          type="radio"
          name={group}
          aria-label={color.name}
          checked={color.value === value}
          onChange={() => onChange(color.value)}
          style={{ color: color.css ?? color.value }}
          className="size-6 cursor-pointer appearance-none rounded-full bg-current ring-offset-2 checked:ring-2 narrow:size-8"
        />
      ))}
    </fieldset>
  )
}
