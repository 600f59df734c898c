/*
 * Whatever comes from outside (server, host, storage, files) is `unknown` until a reader has looked at it.
 *
 *   const readTask = recordOf({
 *     id: idOf,                                  // required: without it the record is malformed
 *     title: '',                                 // a text, number or boolean stands for its type and its default
 *     status: orElse(oneOf(statuses), 'todo'),
 *     due_at: timeOrNull,
 *     note: optional(textOf),
 *     comments: listOf(readComment),             // malformed entries are left out
 *   })
 *   type Task = Read<typeof readTask>
 */

/** Gives `undefined` for what is missing or malformed. Any function of this form will do. */
export type Reader<T> = (value: unknown) => T | undefined

/** What a reader gives when all is well. */
export type Read<R extends Reader<unknown>> = Exclude<ReturnType<R>, undefined>

export type Fields = Record<string, unknown>

const isFields = (value: unknown): value is Fields => typeof value === 'object' && value !== null
/** Whether it is an object with fields, and no list. */
export const isRecord = (value: unknown): value is Fields => isFields(value) && !Array.isArray(value)

/** The fields of a record from outside, to be read one by one; none when it is no record. */
export const fieldsOf = (value: unknown): Fields => (isFields(value) ? value : {})

/** The text, when it is one and not empty. */
export const textOf = (value: unknown): string | undefined => (typeof value === 'string' && value ? value : undefined)

/**
 * A file's name, empty when there is none. Marks that turn the direction of writing are left out: with one of them a name
 * that ends in "xcod.html" is shown as if it ended in "lmth.docx".
 */
export const plainFileName = (value: unknown): string => (textOf(value) ?? '').replace(/\p{Bidi_Control}/gu, '')

export const numberOf = (value: unknown): number | undefined => (typeof value === 'number' && Number.isFinite(value) ? value : undefined)

/** Takes 1 and 0 too, which is how a database keeps booleans. */
export function booleanOf(value: unknown): boolean | undefined {
  if (value === 1 || value === 0) return value === 1
  return typeof value === 'boolean' ? value : undefined
}

/** An id as text, also where the other side sends a number. */
export const idOf = (value: unknown): string | undefined => textOf(value) ?? numberOf(value)?.toString()

/** A moment as text, when `Date` can read it. */
export const timeTextOf = (value: unknown): string | undefined =>
  typeof value === 'string' && !Number.isNaN(Date.parse(value)) ? value : undefined

export const oneOf =
  <const T>(choices: readonly T[]): Reader<T> =>
  (value) =>
    choices.find((choice) => choice === value)

export const orElse =
  <T, const Fallback extends T | null>(read: Reader<T>, fallback: Fallback) =>
  (value: unknown): T | Fallback =>
    read(value) ?? fallback

export const textOrNull = orElse(textOf, null)
export const numberOrNull = orElse(numberOf, null)
export const timeOrNull = orElse(timeTextOf, null)

/** The entries that can be read; none when it is no list. */
export const listOf =
  <T>(read: Reader<T>) =>
  (value: unknown): T[] =>
    Array.isArray(value) ? value.map((entry) => read(entry)).filter((entry) => entry !== undefined) : []

/** A record with keys of any name, in their order, less the entries that can't be read. */
export const mapOf =
  <T>(read: Reader<T>) =>
  (value: unknown): Record<string, T> =>
    Object.fromEntries(
      Object.entries(isRecord(value) ? value : {}).flatMap(([key, entry]) => {
        const known = read(entry)
        return known === undefined ? [] : [[key, known]]
      }),
    )

/** Reads one field of an envelope: `fieldOf('tasks', listOf(readTask))`. */
export const fieldOf =
  <T>(name: string, read: (value: unknown) => T) =>
  (value: unknown): T =>
    read(fieldsOf(value)[name])

/** Reads a JSON text, as a column or local storage holds it. A broken text is read as nothing at all. */
export const jsonOf =
  <T>(read: (value: unknown) => T) =>
  (value: unknown): T =>
    read(parseJson(value))

function parseJson(value: unknown): unknown {
  try {
    return typeof value === 'string' ? JSON.parse(value) : undefined
  } catch {
    return undefined
  }
}

interface Optional<T> {
  optional: Reader<T>
}

/** A field that is left out of the record when it is missing or malformed. */
export const optional = <T>(read: Reader<T>): Optional<T> => ({ optional: read })

type Default = string | number | boolean
type Shape = Record<string, Reader<unknown> | Optional<unknown> | Default>

type ValueOf<Field> =
  Field extends Reader<unknown>
    ? Read<Field>
    : Field extends Optional<infer T>
      ? T
      : Field extends string
        ? string
        : Field extends number
          ? number
          : boolean

type OptionalKeys<S> = { [Key in keyof S]: S[Key] extends Optional<unknown> ? Key : never }[keyof S]
type Flat<T> = { [Key in keyof T]: T[Key] } & {}
type RecordOf<S> = Flat<{ [Key in Exclude<keyof S, OptionalKeys<S>>]: ValueOf<S[Key]> } & { [Key in OptionalKeys<S>]?: ValueOf<S[Key]> }>

function readField(field: Shape[string], value: unknown): unknown {
  if (typeof field === 'function') return field(value)
  if (typeof field === 'object') return field.optional(value)
  if (typeof field === 'string') return typeof value === 'string' ? value : field
  return (typeof field === 'number' ? numberOf(value) : booleanOf(value)) ?? field
}

/** Reads the fields that the shape names, and no others. To share fields between records, spread a shape. */
export function recordOf<S extends Shape>(shape: S): Reader<RecordOf<S>>
export function recordOf(shape: Shape): Reader<Fields> {
  // Not pairs: taking an array apart makes an iterator, for each field of each of thousands of records.
  const fields = Object.entries(shape).map(([name, field]) => ({ name, field }))
  return (value) => {
    if (!isRecord(value)) return undefined
    const record: Fields = {}
    for (const { name, field } of fields) {
      const known = readField(field, value[name])
      if (known !== undefined) record[name] = known
      else if (typeof field !== 'object') return undefined
    }
    return record
  }
}

type ShapeOfDefaults = Record<string, ((value: unknown) => Default | object | null) | Optional<unknown> | Default>

/** Like `recordOf` for a record without required fields: when it is missing altogether, it reads as its defaults. */
export function recordOrDefaults<S extends ShapeOfDefaults>(shape: S): (value: unknown) => RecordOf<S>
export function recordOrDefaults(shape: Shape): Reader<Fields> {
  const read = recordOf(shape)
  return (value) => read(isRecord(value) ? value : {})
}

/** For an answer that is of no use unless it can be read. */
export function mustRead<T>(read: Reader<T>, value: unknown): T {
  const known = read(value)
  if (known === undefined) throw new Error('서버 응답을 읽을 수 없습니다')
  return known
}
