import { makeCanvas, surfaceOf } from './canvas'

const pageFont = '"Pretendard Variable"'
const korean = /[\u1100-\u11ff\u3130-\u318f\uac00-\ud7af]/

function pixelsOf(letter: string): string {
  const surface = surfaceOf(makeCanvas(32, 32))
  surface.font = '24px sans-serif'
  surface.fillText(letter, 2, 26)
  return surface.getImageData(0, 0, 32, 32).data.join()
}

/** Without a font for them a machine draws the same box for all letters. */
const drawsKorean = () => pixelsOf('각') !== pixelsOf('힘')

let hasKoreanFont: boolean | undefined

/** The fonts to draw the text with: where the machine has none for Korean, the page's own stands in, and is there. */
export async function fontsFor(text: string, family: string): Promise<string> {
  if (!korean.test(text)) return family
  hasKoreanFont ??= drawsKorean()
  if (hasKoreanFont) return family
  // It comes in parts, of which only those are fetched that the text needs.
  await document.fonts.load(`16px ${pageFont}`, text).catch(() => undefined)
  return `${family}, ${pageFont}`
}
