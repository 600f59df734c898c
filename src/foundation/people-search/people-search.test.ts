/*
 * Tests how people are found by typed text, how the match is marked in a name and how the line
 * below the name reads. The search goes through the normalized keys of a person, while marking
 * works on the displayed text itself, so spaces and character positions matter only there.
 */
import { expect, test } from 'vitest'
import { splitHighlight } from './highlight'
import { formatUserLabel, matchesPersonQuery, personSearchKeys } from './person-match'

const jihun = { user_tag: 'jihun', email: 'jpark@example.com', display_name: '박지훈' }
const named = (display_name: string) => ({ user_tag: 'u1', email: null, display_name })

// In 김첤 the last final ㄽ splits: ㄹ closes 철 and ㅅ begins 수, so one typed syllable covers two of
// the name.
test.each([
  ['whole syllables', jihun, ['지훈', '박 지훈', '']],
  ['initial consonants', jihun, ['ㅂㅈㅎ', 'ㅈㅎ', '박ㅈ']],
  ['a last syllable still being typed', jihun, ['박지후', '짛', '박ㅈㅎ']],
  ['a vowel alone', jihun, ['ㅣ']],
  ['tag and address', jihun, ['JI', 'jpark', 'example.com']],
  ['a final that will begin the next syllable', named('강도윤'), ['강동']],
  ['half of a double final', named('김철수'), ['김첤', 'ㄱㅊㅅ']],
  ['the beginning of a compound vowel', named('최유진'), ['초']],
  ['the beginning of a compound final', named('읽기'), ['일']],
  ['a name written apart, also the other way round', named('김 민준'), ['김민준', '민준김', 'ㅁㅈ']],
  ['a foreign name in either order', named('Jihun Park'), ['park jihun', 'parkj', 'hunp']],
  ['letters that arrive decomposed', named('박지훈'.normalize('NFD')), ['지훈', 'ㅈㅎ', '\u110c\u1175\u1112']],
])('finds a person by %s', (_, person, queries) => {
  // Filtering leaves the queries that missed, so a failure names them.
  expect(queries.filter((query) => !matchesPersonQuery(query, person))).toEqual([])
})

// Only the last unit may be unfinished: 바지 fails because 바 lacks the ㄱ of 박. 박징 fails because its
// ㅇ doesn't begin 훈.
test.each([
  ['an unfinished syllable before the last', jihun, ['바지', '지후ㄴ', '박지ㄴ']],
  ['other syllables', jihun, ['박징', '박쥐', 'ㅎㅈ']],
  ['another vowel', named('최유진'), ['추']],
  ['initials of a foreign name', named('Jihun Park'), ['jhn']],
])('does not find a person by %s', (_, person, queries) => {
  expect(queries.filter((query) => matchesPersonQuery(query, person))).toEqual([])
})

test('a person without a name is found by tag and address, each once', () => {
  // The part before the @ equals the tag here and is dropped as a duplicate; the missing name
  // leaves only empty keys, which go too.
  expect(personSearchKeys({ user_tag: ' Ji Hun ', email: 'jihun@example.com' })).toEqual(['jihun', 'jihun@example.com'])
  expect(personSearchKeys({})).toEqual([])
})

// Ranges count code points after composing, so the emoji is one position though it takes two
// UTF-16 units.
test.each([
  ['박지훈', 'ㅈㅎ', '박[지훈]'],
  ['강도윤', '강동', '[강도윤]'],
  ['박지훈', '박 지', '[박지]훈'],
  ['박 지훈', '박지', '[박 지]훈'],
  ['Jihun Park', 'hunp', 'Ji[hun P]ark'],
  ['Jihun Park', 'PARK', 'Jihun [Park]'],
  ['읽기 자료', '일', '[읽]기 자료'],
  ['👋 지훈'.normalize('NFD'), '훈', '👋 지[훈]'],
  ['박지훈', '  ', undefined],
  ['박지훈', '민수', undefined],
])('in %j the query %j marks %j', (text, query, marked) => {
  const split = splitHighlight(text, query)
  expect(split && `${split.pre}[${split.hit}]${split.post}`).toBe(marked)
})

test.each([
  [{ user_tag: 'jihun', email: 'jpark@example.com' }, 'jihun · jpark@example.com'],
  [{ user_tag: 'jihun@example.com', email: ' Jihun@example.com' }, 'jihun@example.com'],
  [{ user_tag: ' ', email: 'jpark@example.com' }, 'jpark@example.com'],
  [{}, ''],
])('labels %j as %j', (person, label) => {
  // Tag and address are compared without regard to case, and the tag's spelling is kept.
  expect(formatUserLabel(person)).toBe(label)
})
