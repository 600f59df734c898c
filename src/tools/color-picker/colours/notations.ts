import { formatHsl, formatHsv, formatOklch, formatRgb, type RgbColor, rgbToHsl, rgbToHsv, rgbToOklch } from './colour'

/** The colour in every notation, in the order of the view. */
export const notationsOf = (hex: string, color: RgbColor) => [
  { name: 'HEX', text: hex },
  { name: 'RGB', text: formatRgb(color) },
  { name: 'HSL', text: formatHsl(rgbToHsl(color)) },
  { name: 'HSV', text: formatHsv(rgbToHsv(color)) },
  { name: 'OKLCH', text: formatOklch(rgbToOklch(color)) },
]

/** What a shared colour says of itself. */
export const colorSummary = (hex: string, color: RgbColor) =>
  `${hex}\n${formatRgb(color)} · ${formatHsl(rgbToHsl(color))}\n${formatOklch(rgbToOklch(color))}`
