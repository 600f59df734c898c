/*
 * Turns the untyped blocks of a report into typed ones. A block is offered to the readers in
 * blockReaders, and the first one that accepts it gives the result. The types Block and BlockOf
 * are derived from those same readers, so the checks at run time and the props of the block
 * components can't drift apart.
 */
import {
  fieldsOf,
  listOf,
  numberOf,
  oneOf,
  orElse,
  type Read,
  type Reader,
  recordOf,
  recordOrDefaults,
} from '~/platform/bridge/json-fields'

/** A figure counts as a text. */
const wordsOf = (value: unknown) => (typeof value === 'string' ? value : numberOf(value)?.toString())
/**
 * Stands in where a gap must not cost the whole block: what is neither a text nor a figure becomes
 * ''.
 */
const words = orElse(wordsOf, '')

/** A list that its block cannot do without. */
const needed =
  <T>(read: Reader<T>) =>
  (value: unknown) =>
    Array.isArray(value) ? listOf(read)(value) : undefined

/** Cells and labels keep their places, whatever stands in them. */
const cells = needed<string>(words)

/**
 * One shape for the headings and the pairs of a beforeAfter block, so that both have the same four
 * columns.
 */
const comparison = { label: words, before: words, after: words, gain: words }

/**
 * A value that is no number becomes 0 instead of dropping out, or the later values would move to
 * the wrong labels.
 */
const readChart = recordOf({
  type: oneOf(['chart']),
  chartType: '',
  labels: cells,
  series: needed(recordOf({ name: words, values: listOf<number>(orElse(numberOf, 0)) })),
  stacked: false,
  unit: '',
  title: '',
  caption: '',
})

/**
 * No type is named by two readers, so their order doesn't matter; keep it so when adding one.
 * `wordsOf` makes a text required, `words` lets it be empty.
 */
const blockReaders = [
  recordOf({ type: oneOf(['lead', 'h2', 'h3', 'p']), text: wordsOf }),
  recordOf({ type: oneOf(['list']), items: needed(wordsOf), ordered: false }),
  recordOf({ type: oneOf(['kvList']), items: needed(recordOf({ k: words, v: words })) }),
  recordOf({ type: oneOf(['table']), caption: '', head: listOf<string>(words), rows: needed(cells) }),
  recordOf({ type: oneOf(['metricRow']), items: needed(recordOf({ value: words, label: words, sub: words })) }),
  readChart,
  recordOf({ type: oneOf(['note']), tone: '', title: '', text: wordsOf }),
  recordOf({ type: oneOf(['callout']), text: wordsOf, cite: '' }),
  recordOf({ type: oneOf(['tags']), items: needed(wordsOf) }),
  recordOf({ type: oneOf(['code']), text: wordsOf, caption: '' }),
  recordOf({ type: oneOf(['video']), src: wordsOf, poster: '', caption: '' }),
  recordOf({ type: oneOf(['cards']), columns: 3, items: needed(recordOf({ title: words, body: words, meta: words })) }),
  recordOf({ type: oneOf(['beforeAfter']), head: recordOrDefaults(comparison), pairs: needed(recordOf(comparison)) }),
  recordOf({ type: oneOf(['customComponent']), name: '', caption: '', embedUrl: '', embedHeight: 640 }),
  recordOf({ type: oneOf(['divider']) }),
]

/**
 * Inferred from the array: a new reader extends the union by itself.
 */
export type Block = Read<(typeof blockReaders)[number]>
/**
 * The reader for 'lead', 'h2', 'h3' and 'p' gives one member with all four as its type, so it is
 * extracted by naming all four; 'h2' alone would give never.
 */
export type BlockOf<Type extends Block['type']> = Extract<Block, { type: Type }>

/** Leaves out the blocks of unknown types, and those that lack what their type needs. */
export const readBlocks = listOf((block): Block | undefined => blockReaders.map((read) => read(fieldsOf(block))).find(Boolean))
