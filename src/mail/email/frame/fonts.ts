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
  return fontRulesIn(sheet).map((rule) => {
    const value = (name: string) => rule.style.getPropertyValue(name)
    const source = value('src').replace(/url\("?(.+?)"?\)/g, (_, path: string) => `url("${new URL(path, base)}")`)
    const descriptors = {
      weight: value('font-weight') || undefined,
      unicodeRange: value('unicode-range') || undefined,
      display: 'swap',
    } as const
    return new FontFace(value('font-family').replaceAll('"', ''), source, descriptors)
  })
}

/**
 * For a device without a Korean font. The frame's policy lets it load none, but it may use those of the page, which fetches
 * a file only when no system font has the letter.
 */
export function lendFonts(page: Document, signal: AbortSignal): void {
  pageFonts ??= [...document.styleSheets].flatMap(fontsOf)
  for (const font of pageFonts) page.fonts.add(font)
  signal.addEventListener('abort', () => page.fonts.clear(), { once: true })
}
