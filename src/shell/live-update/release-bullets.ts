/** Notes written in one go, as their single points: a new line, a dot or a plus begins the next one. */
export function splitReleaseNotes(notes: string): string[] {
  return notes
    .split(/\s*[·•+\n\r]\s*/)
    .map((point) => point.trim())
    .filter(Boolean)
}
