/** The last segment of a name that a mail may have written as an encoded path. */
export function fileNamePart(written: string): string {
  const name = decoded(written)
  return name.slice(Math.max(name.lastIndexOf('/'), name.lastIndexOf('\\')) + 1)
}

function decoded(text: string): string {
  try {
    return decodeURIComponent(text.replaceAll('+', ' '))
  } catch {
    return text
  }
}
