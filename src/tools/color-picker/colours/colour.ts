/** Gamma-encoded sRGB, each channel a whole number from 0 to 255. */
export interface RgbColor {
  r: number
  g: number
  b: number
}

/** Whole degrees and percentages. */
interface HslColor {
  h: number
  s: number
  l: number
}

interface HsvColor {
  h: number
  s: number
  v: number
}

/** Lightness 0 to 1, chroma, and the hue in degrees below 360; nothing is rounded. */
interface OklchColor {
  l: number
  c: number
  h: number
}

/** "#4f46e5", "4F46E5" or "#abc", with or without blanks around it. */
export function parseHexColor(text: string): RgbColor | undefined {
  const digits = text.trim().replace(/^#/, '')
  if (!/^([\da-f]{3}|[\da-f]{6})$/i.test(digits)) return undefined
  // Short notation is widened by doubling each digit, so "4f4" is parsed as "44ff44". The parsed
  // value therefore always has 24 bits, eight for each channel.
  const value = Number.parseInt(digits.length === 3 ? digits.replace(/./g, '$&$&') : digits, 16)
  // For "4f46e5" the top byte 0x4f gives 79, the middle one 0x46 gives 70 and the lowest 0xe5
  // gives 229.
  return { r: value >> 16, g: (value >> 8) & 255, b: value & 255 }
}

/**
 * Clamps and rounds each channel first, so that it fits in two digits: -3 becomes "00" and 300
 * becomes "ff". The padding keeps small channels from shortening the result, as 5 would give "5"
 * instead of "05".
 */
export function formatHexColor({ r, g, b }: RgbColor): string {
  const digits = [r, g, b].map((channel) =>
    Math.round(Math.min(255, Math.max(0, channel)))
      .toString(16)
      .padStart(2, '0'),
  )
  return `#${digits.join('')}`
}

interface Hexcone {
  min: number
  max: number
  /** In degrees. */
  hue: number
}

/**
 * The part that HSL and HSV share: the extremes of the channels, scaled to 0 to 1, and the hue. A
 * grey leaves early with hue 0, since the hue is divided by the range.
 */
function hexconeOf({ r, g, b }: RgbColor): Hexcone {
  const [red, green, blue] = [r / 255, g / 255, b / 255]
  const max = Math.max(red, green, blue)
  const min = Math.min(red, green, blue)
  const range = max - min
  if (range === 0) return { min, max, hue: 0 }
  // With green below blue the quotient is negative, and the 6 turns it once round the circle. For
  // (255, 0, 1) that gives about 359.8 degrees, which the callers round to 360, not to 0.
  if (max === red) return { min, max, hue: 60 * ((green - blue) / range + (green < blue ? 6 : 0)) }
  return { min, max, hue: 60 * (max === green ? (blue - red) / range + 2 : (red - green) / range + 4) }
}

export function rgbToHsl(color: RgbColor): HslColor {
  const { min, max, hue } = hexconeOf(color)
  const lightness = (max + min) / 2
  // Black and white would divide zero by zero here, hence the test for equal extremes. For (79,
  // 70, 229) the lightness is about 0.59, so the range 0.62 is divided by 2 - 0.90 - 0.27 = 0.83,
  // which gives 75%.
  const saturation = max === min ? 0 : (max - min) / (lightness > 0.5 ? 2 - max - min : max + min)
  return { h: Math.round(hue), s: Math.round(100 * saturation), l: Math.round(100 * lightness) }
}

export function rgbToHsv(color: RgbColor): HsvColor {
  const { min, max, hue } = hexconeOf(color)
  // Black has no maximum to divide by and gets saturation 0. For (79, 70, 229) it is 159 / 229, or
  // 69%.
  return { h: Math.round(hue), s: Math.round(max === 0 ? 0 : (100 * (max - min)) / max), v: Math.round(100 * max) }
}

/** The light of one channel, from 0 to 1. */
export function srgbToLinear(channel: number): number {
  const value = channel / 255
  return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4
}

export function rgbToOklch({ r, g, b }: RgbColor): OklchColor {
  // The matrices below mix amounts of light, so the gamma encoding has to be undone first.
  const [red, green, blue] = [srgbToLinear(r), srgbToLinear(g), srgbToLinear(b)]
  const long = Math.cbrt(0.4122214708 * red + 0.5363325363 * green + 0.0514459929 * blue)
  const medium = Math.cbrt(0.2119034982 * red + 0.6806995451 * green + 0.1073969566 * blue)
  const short = Math.cbrt(0.0883024619 * red + 0.2817188376 * green + 0.6299787005 * blue)
  const toRed = 1.9779984951 * long - 2.428592205 * medium + 0.4505937099 * short
  const toYellow = 0.0259040371 * long + 0.7827717662 * medium - 0.808675766 * short
  // The arc tangent runs from -180 to 180 degrees, so a negative hue is moved up by a full turn
  // below: -83 becomes 277.
  const hue = (180 / Math.PI) * Math.atan2(toYellow, toRed)
  return {
    l: 0.2104542553 * long + 0.793617785 * medium - 0.0040720468 * short,
    c: Math.hypot(toRed, toYellow),
    h: hue < 0 ? hue + 360 : hue,
  }
}

export const formatRgb = ({ r, g, b }: RgbColor) => `rgb(${r}, ${g}, ${b})`
export const formatHsl = ({ h, s, l }: HslColor) => `hsl(${h}, ${s}%, ${l}%)`
export const formatHsv = ({ h, s, v }: HsvColor) => `hsv(${h}, ${s}%, ${v}%)`
/**
 * The fixed decimals keep trailing zeros, as in "0.230". Rounding happens only here, so a hue of
 * 359.96 is written as 360.0.
 */
export const formatOklch = ({ l, c, h }: OklchColor) => `oklch(${(100 * l).toFixed(1)}% ${c.toFixed(3)} ${h.toFixed(1)})`
