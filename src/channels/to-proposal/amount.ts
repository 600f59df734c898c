const units = [
  ['억', 100_000_000],
  ['만', 10_000],
  ['천', 1000],
  ['백', 100],
] as const

const plainNumber = /^(\d+|\d{1,3}(,\d{3})+)(\.\d+)?$/

/** "1억2천만" is 1 of the first unit and, after that, "2천" of the second. */
function read(text: string, place = 0): number {
  if (!text) return 0
  const unit = units[place]
  if (!unit) return plainNumber.test(text) ? Number(text.replaceAll(',', '')) : Number.NaN
  const [name, worth] = unit
  const at = text.indexOf(name)
  if (at < 0) return read(text, place + 1)
  const count = at === 0 ? 1 : read(text.slice(0, at), place + 1)
  const rest = read(text.slice(at + 1), place + 1)
  // In "1억 5천" people leave out a "만" that they mean.
  if (name === '억' && rest > 0 && rest < 10_000) return Number.NaN
  return Math.round(count * worth) + rest
}

/** A figure in words, such as "오천만" or "일억이천". */
const writtenOut = /[일이삼사오육칠팔구십백천][십백천만억]/

/** Won as people write them: "₩1,200,000", "1.2억", "1억 2천만원". Words alone are 0, and a figure that can't be read is NaN. */
export function readAmount(text: string): number {
  const figure = text
    // Korean keyboards also write full-width digits and signs.
    .normalize('NFKC')
    .replace(/\s/g, '')
    .replace(/^(₩|krw)/i, '')
    .replace(/(원정?|won|krw)$/i, '')
  const amount = read(figure)
  return Number.isNaN(amount) && !/\d/.test(figure) && !writtenOut.test(figure) ? 0 : amount
}
