import type { TextLine } from '../../../recognition/recognise-text'

interface Found<Value> {
  value: Value
  confidence: number
}

/** For an amount that the other two contradict: one of the three was misread. */
const doubtful = 0.5

export const isDay = (text: string): boolean => /^\d{4}-\d\d-\d\d$/.test(text) && new Date(text).toJSON()?.startsWith(text) === true

function firstIn<Value>(lines: TextLine[], read: (text: string) => Value | undefined): Found<Value> | undefined {
  return lines.flatMap(({ text, confidence }) => {
    const value = read(text)
    return value === undefined ? [] : [{ value, confidence }]
  })[0]
}

/** Recognition often takes 상 for 삼. */
const vendorIn = (text: string) => text.match(/^(?:[상삼]\s*호|가맹점)명?[\s:]+(.+)/)?.[1]?.replace(/\s+/g, ' ')

const businessNumberIn = (text: string) => text.match(/(?<!\d)\d{3}-\d{2}-\d{5}(?!\d)/)?.[0]

function dayIn(text: string): string | undefined {
  const [, year, month = '', day = ''] = text.match(/(?<!\d)(20\d\d) ?[-./년] ?(\d\d?) ?[-./월] ?(\d\d?)/) ?? []
  const written = `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`
  return isDay(written) ? written : undefined
}

/** Groups of three end the amount, since a closing 원 is often taken for a digit. */
const amountAfter = (label: RegExp) => (text: string) => {
  const rest = text.replace(/\s/g, '').split(label)[1]
  const figure = rest?.match(/\d{1,3}(?:[,.]\d{3})+|\d+/)?.[0]
  return figure ? Number(figure.replace(/\D/g, '')) : undefined
}

function evidenceIn(text: string): string | undefined {
  if (/신용\s*카드|매출\s*전표/.test(text)) return 'card_slip'
  if (/현금\s*영수증/.test(text)) return 'cash_receipt'
  return /세금\s*계산서/.test(text) ? 'tax_invoice' : undefined
}

const paymentByEvidence: Record<string, string> = { card_slip: 'card', cash_receipt: 'cash' }

/** What plain rules find in the lines of a receipt, and how sure recognition was of each line. The rest is null. */
export function readReceiptLines(lines: TextLine[]) {
  const amounts = [/공급가액?|과세물품가액/, /부가(?:가치)?세/, /합계|총액|결제금액/].map((label) => firstIn(lines, amountAfter(label)))
  const [supply_value, vat, total] = amounts
  if (supply_value && vat && total && supply_value.value + vat.value !== total.value) {
    for (const amount of [supply_value, vat, total]) amount.confidence = Math.min(amount.confidence, doubtful)
  }
  const found = {
    vendor: firstIn(lines, vendorIn),
    vendor_biz_no: firstIn(lines, businessNumberIn),
    txn_date: firstIn(lines, dayIn),
    evidence_type: firstIn(lines, evidenceIn),
    supply_value,
    vat,
    total,
  }
  const confidences = Object.entries(found).flatMap(([name, field]): [string, number][] => (field ? [[name, field.confidence]] : []))
  const overall = confidences.reduce((sum, [, confidence]) => sum + confidence, 0) / Object.keys(found).length
  return {
    fields: {
      ...Object.fromEntries(Object.entries(found).map(([name, field]) => [name, field?.value ?? null])),
      payment_method: paymentByEvidence[found.evidence_type?.value ?? ''] ?? null,
      approval_no: null,
      items: null,
      memo: null,
    },
    confidence: { ...Object.fromEntries(confidences), _overall: overall },
  }
}
