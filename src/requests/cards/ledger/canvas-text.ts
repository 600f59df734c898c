/** Measures in its current font, as a canvas's drawing context does. */
interface Measurer {
  measureText(text: string): { width: number }
}

/** Breaks at line breaks, and between any two characters where a line is full. */
export function wrapCanvasText(context: Measurer, text: string | null | undefined, width: number): string[] {
  return (text ?? '').split(/\r\n?|\n/).flatMap((paragraph) => {
    const lines: string[] = []
    let line = ''
    for (const character of paragraph) {
      if (line && context.measureText(line + character).width > width) {
        lines.push(line)
        line = ''
      }
      line += character
    }
    return [...lines, line]
  })
}

/** Cuts what is too wide and ends it with "…". The first character always stays. */
export function shortenCanvasText(context: Measurer, text: string, width: number): string {
  if (context.measureText(text).width <= width) return text
  const characters = [...text]
  const shortened = () => `${characters.join('')}…`
  while (characters.length > 1 && context.measureText(shortened()).width > width) characters.pop()
  return shortened()
}
