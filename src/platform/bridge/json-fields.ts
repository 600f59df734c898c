export type Fields = Record<string, unknown>

const isFields = (value: unknown): value is Fields => typeof value === 'object' && value !== null

/** The fields of a record from outside, to be read one by one; none when it is no record. */
export const fieldsOf = (value: unknown): Fields => (isFields(value) ? value : {})

/** The text, when it is one and not empty. */
export const textOf = (value: unknown): string | undefined => (typeof value === 'string' && value ? value : undefined)
