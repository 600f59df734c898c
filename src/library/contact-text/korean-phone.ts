const groupings = [/^(02)(\d{3,4})(\d{4})$/, /^(0\d\d)(\d{3,4})(\d{4})$/]

const digitsOf = (text: string) => text.replace(/\D/g, '')

/** Whether one of the numbers holds the searched one; hyphens count in neither. */
export function holdNumber(numbers: readonly (string | null)[], searched: string): boolean {
  const digits = /^[\d\s-]+$/.test(searched) && digitsOf(searched)
  return digits ? numbers.some((number) => number && digitsOf(number).includes(digits)) : false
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
