import { Refusal } from './refusal'

export type Fields = Record<string, unknown>

export function isFields(value: unknown): value is Fields {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

/** A request's body or query as named fields; anything else counts as a request without fields. */
export function fieldsOf(value: unknown): Fields {
  return isFields(value) ? value : {}
}

export function textOf(value: unknown): string | undefined {
  return typeof value === 'string' ? value : undefined
}

/** A text the request cannot do without. */
export function requiredText(fields: Fields, name: string, refusal = `${name} 값이 필요합니다.`): string {
  const text = textOf(fields[name])?.trim()
  if (!text) throw new Refusal(400, refusal)
  return text
}

export function textsOf(value: unknown): string[] {
  return Array.isArray(value) ? value.filter((entry) => typeof entry === 'string') : []
}

/** One of the given words, or nothing. */
export function oneOf<Word extends string>(words: readonly Word[], value: unknown): Word | undefined {
  return words.find((word) => word === value)
}

/** A time given as ISO 8601 text, in epoch milliseconds. */
export function timeOf(value: unknown): number | undefined {
  const time = typeof value === 'string' ? Date.parse(value) : Number.NaN
  return Number.isNaN(time) ? undefined : time
}

/** How many entries a list may have: the asked number, at least 1 and at most `most`. */
export function limitOf(value: unknown, usual: number, most = 500): number {
  const asked = Math.floor(Number(value ?? usual))
  return Number.isNaN(asked) ? usual : Math.min(Math.max(asked, 1), most)
}
