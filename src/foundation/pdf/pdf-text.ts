/** One byte for each character. */
export const pdfLatin1Bytes = (text: string) => Uint8Array.from(text, (character) => character.charCodeAt(0) & 0xff)

/** At most two decimals and never an exponent, which the format doesn't know. */
export const formatPdfNumber = (value: number) => String(Math.round(value * 100) / 100)

/** A text in any script, as the format's own notation for UTF-16. */
export function pdfUtf16HexString(text: string): string {
  const units = Array.from({ length: text.length }, (_, index) => text.charCodeAt(index).toString(16).padStart(4, '0'))
  return `<FEFF${units.join('').toUpperCase()}>`
}

/** "D:20260312100215", in local time. */
export function pdfDateString(time: Date): string {
  const parts = [time.getMonth() + 1, time.getDate(), time.getHours(), time.getMinutes(), time.getSeconds()]
  return `D:${String(time.getFullYear()).padStart(4, '0')}${parts.map((part) => String(part).padStart(2, '0')).join('')}`
}

/** Entries of the cross-reference table have a fixed width. */
export const padXrefOffset = (offset: number) => String(offset).padStart(10, '0')
