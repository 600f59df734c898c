const absent = -1
const noMatch = -1

const initials = [...'ㄱㄲㄴㄷㄸㄹㅁㅂㅃㅅㅆㅇㅈㅉㅊㅋㅌㅍㅎ']
const medials = [...'ㅏㅐㅑㅒㅓㅔㅕㅖㅗㅘㅙㅚㅛㅜㅝㅞㅟㅠㅡㅢㅣ']
const finals = ['', ...'ㄱㄲㄳㄴㄵㄶㄷㄹㄺㄻㄼㄽㄾㄿㅀㅁㅂㅄㅅㅆㅇㅈㅊㅋㅌㅍㅎ']

/** The letters of a syllable in the order of Unicode, and which of them are put together from others. Entries are indexes. */
const hangulJamoTables = {
  initials,
  medials,
  /** The first one stands for no final. */
  finals,
  /** A compound vowel begins with a simple one. */
  medialBeginnings: pairs(medials, ['ㅘㅗ', 'ㅙㅗ', 'ㅚㅗ', 'ㅝㅜ', 'ㅞㅜ', 'ㅟㅜ', 'ㅢㅡ'], ([, first = '']) => medials.indexOf(first)),
  finalParts: pairs(
    finals,
    ['ㄳㄱㅅ', 'ㄵㄴㅈ', 'ㄶㄴㅎ', 'ㄺㄹㄱ', 'ㄻㄹㅁ', 'ㄼㄹㅂ', 'ㄽㄹㅅ', 'ㄾㄹㅌ', 'ㄿㄹㅍ', 'ㅀㄹㅎ', 'ㅄㅂㅅ'],
    ([, first = '', second = '']) => ({ first: finals.indexOf(first), second: finals.indexOf(second) }),
  ),
  /** The initial of the same consonant; compound finals have none. */
  finalToInitial: new Map(finals.flatMap((letter, final) => (initials.includes(letter) ? [[final, initials.indexOf(letter)]] : []))),
}

function pairs<Value>(letters: string[], rows: string[], read: (row: string[]) => Value): Map<number, Value> {
  return new Map(rows.map((row) => [letters.indexOf(row.charAt(0)), read([...row])]))
}

/** A syllable, or a letter on its own; -1 where it has no such part, 0 for no final. */
interface HangulUnit {
  kind: 'hangul'
  initial: number
  medial: number
  final: number
}

type JamoUnit = HangulUnit | { kind: 'other'; character: string }

export function hasHangul(text: string): boolean {
  return /[\uAC00-\uD7A3\u3131-\u3163\u1100-\u11FF]/.test(text)
}

const firstSyllable = 0xac00
const lastSyllable = 0xd7a3

/** One unit for each code point of the composed text. */
function decomposeHangul(text: string): JamoUnit[] {
  return [...text.normalize('NFC')].map(toUnit)
}

function toUnit(character: string): JamoUnit {
  const code = character.codePointAt(0) ?? 0
  if (code >= firstSyllable && code <= lastSyllable) {
    const offset = code - firstSyllable
    const perInitial = medials.length * finals.length
    return {
      kind: 'hangul',
      initial: Math.floor(offset / perInitial),
      medial: Math.floor((offset % perInitial) / finals.length),
      final: offset % finals.length,
    }
  }
  const initial = letterIndex(initials, character, code - 0x1100)
  const medial = letterIndex(medials, character, code - 0x1161)
  if (initial === absent && medial === absent) return { kind: 'other', character: character.toLowerCase() }
  return { kind: 'hangul', initial, medial, final: 0 }
}

/** Letters exist twice: as keyboards type them, and as parts that combine with their neighbours. */
function letterIndex(letters: string[], character: string, combiningIndex: number): number {
  return combiningIndex in letters ? combiningIndex : letters.indexOf(character)
}

/**
 * How many units of the text the query's unit stands for, or -1. Only the last unit of a query may still be half typed:
 * it may lack what the syllable goes on with, or hold as its final what will begin the next syllable.
 */
function matchJamoUnit(query: HangulUnit, text: HangulUnit, isLast: boolean, units: readonly JamoUnit[], position: number): number {
  const { medialBeginnings, finalParts, finalToInitial } = hangulJamoTables
  if (query.initial !== absent && query.initial !== text.initial) return noMatch
  if (query.medial === absent) return 1
  if (query.medial !== text.medial) return isLast && medialBeginnings.get(text.medial) === query.medial ? 1 : noMatch
  if (query.final === text.final) return 1
  if (!isLast) return noMatch
  if (query.final === 0 || finalParts.get(text.final)?.first === query.final) return 1

  const next = units[position + 1]
  const { first: kept, second: carried } = finalParts.get(query.final) ?? { first: 0, second: query.final }
  const goesOn = next?.kind === 'hangul' && text.final === kept && next.initial === finalToInitial.get(carried)
  return goesOn ? 2 : noMatch
}

const isSpace = (unit: JamoUnit | undefined) => unit?.kind === 'other' && /\s/.test(unit.character)

/** The position after the query, if the text has it at `start`, else -1. Spaces inside the text don't matter. */
function matchJamoSequence(text: readonly JamoUnit[], query: readonly JamoUnit[], start: number): number {
  let position = start
  for (const [index, sought] of query.entries()) {
    while (index > 0 && isSpace(text[position])) position += 1
    const unit = text[position]
    const taken = unit ? matchUnit(sought, unit, index === query.length - 1, text, position) : noMatch
    if (taken === noMatch) return noMatch
    position += taken
  }
  return position
}

function matchUnit(query: JamoUnit, unit: JamoUnit, isLast: boolean, text: readonly JamoUnit[], position: number): number {
  if (query.kind === 'hangul' && unit.kind === 'hangul') return matchJamoUnit(query, unit, isLast, text, position)
  return query.kind === 'other' && unit.kind === 'other' && query.character === unit.character ? 1 : noMatch
}

/** Where the text first has the query, in code points of the composed text; the end is exclusive. Spaces in the query don't matter. */
export function findJamoMatchRange(text: string, query: string): [start: number, end: number] | undefined {
  const sought = decomposeHangul(query).filter((unit) => !isSpace(unit))
  if (sought.length === 0) return undefined
  const units = decomposeHangul(text)
  for (const start of units.keys()) {
    const end = matchJamoSequence(units, sought, start)
    if (end !== noMatch) return [start, end]
  }
  return undefined
}
