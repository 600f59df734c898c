const groupings = [/^(02)(\d{3,4})(\d{4})$/, /^(0\d\d)(\d{3,4})(\d{4})$/]

const digitsOf = (text: string) => text.replace(/\D/g, '')

/** "+82 10-…", also written "+82 (0)10-…", is the "010-…" that people dial. */
const dialledDigitsOf = (text: string) => digitsOf(text.replace(/[^\d+]/g, '').replace(/\+820?(?=[1-9])/g, '0'))

/** Whether one of the numbers holds the searched one, however the two are written. */
export function holdNumber(numbers: readonly (string | null)[], searched: string): boolean {
  if (!/^[\d\s+().-]+$/.test(searched) || !/\d/.test(searched)) return false
  return [digitsOf, dialledDigitsOf].some((read) => numbers.some((number) => number && read(number).includes(read(searched))))
}

/** No single number has a separator behind its ninth digit: "02-123-4567~8" is two numbers, "… (8)" an extension. */
const continuesAfterNumber = (text: string) =>
  text
    .split(/\d/)
    .slice(9, -1)
    .some((gap) => gap.trim())

/** A domestic number with its hyphens; anything else as it was written. */
export function formatKoreanPhone(text: string): string {
  if (continuesAfterNumber(text)) return text.trim()
  const digits = digitsOf(text)
  const grouping = groupings.find((pattern) => pattern.test(digits))
  return grouping ? digits.replace(grouping, '$1-$2-$3') : text.trim()
}
