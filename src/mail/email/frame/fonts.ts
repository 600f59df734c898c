import { outgoingFonts } from '../outgoing/fonts'

let pageFonts: FontFace[] | undefined

function fontRulesIn({ cssRules }: CSSStyleSheet | CSSLayerBlockRule): CSSFontFaceRule[] {
  return [...cssRules].flatMap((rule) => {
    if (rule instanceof CSSLayerBlockRule) return fontRulesIn(rule)
    return rule instanceof CSSFontFaceRule ? rule : []
  })
}

function fontsOf(sheet: CSSStyleSheet): FontFace[] {
  const base = sheet.href ?? document.baseURI
  // The rules of another origin can't be read.
  if (new URL(base).origin !== location.origin) return []
  return fontRulesIn(sheet).flatMap((rule) => {
    const value = (name: string) => rule.style.getPropertyValue(name)
    const source = value('src').replace(/url\("?(.+?)"?\)/g, (_, path: string) => `url("${new URL(path, base)}")`)
    const descriptors = {
      weight: value('font-weight') || undefined,
      unicodeRange: value('unicode-range') || undefined,
      display: 'swap',
    } as const
    // Mails from here name fonts of their own, which this device lacks just the same.
    const names = [value('font-family').replaceAll('"', ''), ...outgoingFonts]
    return names.map((name) => new FontFace(name, source, descriptors))
  })
}

/** Letters that no font has are drawn as the same box; Firefox writes the code of each into it. */
function hasKoreanFont(): boolean {
  const size = 16
  const pen = new OffscreenCanvas(size, size).getContext('2d', { willReadFrequently: true })
  if (!pen) return false
  pen.font = `${size}px system-ui, sans-serif`
  pen.textBaseline = 'top'
  const looksSame = (letters: string) => {
    const [first, second] = Array.from(letters, (letter) => {
      pen.clearRect(0, 0, size, size)
      pen.fillText(letter, 0, 0)
      return pen.getImageData(0, 0, size, size).data.join()
    })
    return first === second
  }
  // Two letters that don't exist.
  const unknown = '\u0378\u0379'
  if (looksSame(unknown)) return !looksSame('한글')
  return pen.measureText('한글').width !== pen.measureText(unknown).width
}

/**
 * For a device without a Korean font. The frame's policy lets it load none, but it may use those of the page, which fetches
 * a file only when no system font has the letter. Each takes a part of the letters, which makes the layout of a long mail
 * several times slower, so a device that needs none gets none.
 */
export function lendFonts(page: Document, signal: AbortSignal): void {
  pageFonts ??= hasKoreanFont() ? [] : [...document.styleSheets].flatMap(fontsOf)
  if (pageFonts.length === 0) return
  for (const font of pageFonts) page.fonts.add(font)
  signal.addEventListener('abort', () => page.fonts.clear(), { once: true })
}
