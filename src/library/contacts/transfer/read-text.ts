/** The text of a file. Korean Excel and Outlook don't write UTF-8, and names read as if they did would come out as signs. */
export async function readText(file: Blob): Promise<string> {
  const bytes = await file.arrayBuffer()
  for (const encoding of ['utf-8', 'euc-kr']) {
    try {
      return new TextDecoder(encoding, { fatal: true }).decode(bytes)
    } catch {
      // Then it is another one.
    }
  }
  return new TextDecoder().decode(bytes)
}
