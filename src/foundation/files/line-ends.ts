const lineEnd = /\r\n|\r|\n/

/** As a text area holds it. */
export const withPlainLineEnds = (text: string): string => text.split(lineEnd).join('\n')

/** How many lines the two have in common at their start. */
function sharedStart(one: readonly string[], other: readonly string[]): number {
  const differing = one.findIndex((line, place) => line !== other[place])
  return differing < 0 ? one.length : differing
}

/** A typed text whose lines end as they did in the stored one; new ones as most there do. */
export function withLineEndsOf(stored: string, typed: string): string {
  const ends = stored.match(new RegExp(lineEnd, 'g')) ?? []
  const usual = ['\r\n', '\r'].find((end) => ends.filter((other) => other === end).length > ends.length / 2) ?? '\n'
  const [before, lines] = [stored.split(lineEnd), typed.split('\n')]
  const start = sharedStart(lines, before)
  const tail = lines.length - sharedStart(lines.toReversed(), before.toReversed())
  const endOf = (place: number) => {
    if (place < start) return ends[place]
    return place >= tail ? ends[place + before.length - lines.length] : usual
  }
  return lines.map((line, place) => (place === lines.length - 1 ? line : line + (endOf(place) ?? usual))).join('')
}
