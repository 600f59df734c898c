/** The name a file answer gives its file. */
function filenameFromContentDisposition(header: string | null): string | undefined {
  const encoded = header?.match(/filename\*=UTF-8''([^;]+)/i)?.[1]?.trim()
  if (encoded) return decoded(encoded)
  const plain = header?.match(/filename=(?:"([^"]*)"|([^";]*))/i)
  return plain?.[1] || plain?.[2]?.trim() || undefined
}

/** The text itself where it can't be decoded. */
export function decoded(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** The name to save a file answer under. Some programs send Hangul in single letters, which most systems show apart. */
export function fileNameOf(answer: Response, wanted: string | undefined, otherwise: string): string {
  return (wanted || filenameFromContentDisposition(answer.headers.get('Content-Disposition')) || otherwise).normalize('NFC')
}
