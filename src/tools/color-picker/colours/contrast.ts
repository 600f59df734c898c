import { type RgbColor, srgbToLinear } from './colour'

interface ContrastCheck {
  /** From 1 to 21. */
  ratio: number
  aa: boolean
  aaa: boolean
  aaLarge: boolean
  aaaLarge: boolean
}

/** As the WCAG define it, from 0 to 1. */
const relativeLuminance = ({ r, g, b }: RgbColor) => 0.2126 * srgbToLinear(r) + 0.7152 * srgbToLinear(g) + 0.0722 * srgbToLinear(b)

/** Whether dark text stands out on it better than white. */
export const isLightColor = (color: RgbColor) => relativeLuminance(color) > 0.5

function contrastRatio(one: RgbColor, other: RgbColor): number {
  const [darker, lighter] = [relativeLuminance(one), relativeLuminance(other)].sort((a, b) => a - b)
  return ((lighter ?? 0) + 0.05) / ((darker ?? 0) + 0.05)
}

/** The WCAG levels for normal and for large text. */
export function checkWcagContrast(foreground: RgbColor, background: RgbColor): ContrastCheck {
  const ratio = contrastRatio(foreground, background)
  return { ratio, aa: ratio >= 4.5, aaa: ratio >= 7, aaLarge: ratio >= 3, aaaLarge: ratio >= 4.5 }
}
