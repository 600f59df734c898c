import { formatHexColor, parseHexColor } from './colours/colour'

declare global {
  /** The browser's own picker, which the types of the web lack. */
  var EyeDropper: (new () => { open(): Promise<{ sRGBHex: string }> }) | undefined
}

export const canPickFromScreen = () => typeof globalThis.EyeDropper === 'function'

/** Has the user point at any colour on the screen. Fails when they think better of it. */
export async function pickScreenColor(): Promise<string> {
  if (!globalThis.EyeDropper) throw new Error('no EyeDropper')
  const { sRGBHex } = await new globalThis.EyeDropper().open()
  const color = parseHexColor(sRGBHex)
  if (!color) throw new Error(`unexpected colour: ${sRGBHex}`)
  return formatHexColor(color)
}
