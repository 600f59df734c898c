/** Measures with the font that is set. */
type Measure = Pick<CanvasRenderingContext2D, 'measureText'>

/** The lines of a text in a box of this width. Words that are too long for it are broken; without a width the text is one line. */
export function wrapTextLines(surface: Measure, text: string, maxWidth: number): string[] {
  if (maxWidth <= 0) return [text]
  const fits = (line: string) => surface.measureText(line).width <= maxWidth
  return text.split('\n').flatMap((paragraph) => (paragraph ? wrapParagraph(paragraph, fits) : ['']))
}

function wrapParagraph(paragraph: string, fits: (line: string) => boolean): string[] {
  const lines: string[] = []
  let line = ''
  const endLine = () => {
    if (line.trim()) lines.push(line.trimEnd())
  }
  for (const token of paragraph.match(/\s+|\S+/g) ?? []) {
    if (fits(line + token)) {
      line += token
      continue
    }
    endLine()
    if (fits(token)) {
      line = token.trimStart()
      continue
    }
    line = ''
    for (const sign of token) {
      if (line && !fits(line + sign)) {
        lines.push(line)
        line = ''
      }
      line += sign
    }
  }
  endLine()
  return lines
}
