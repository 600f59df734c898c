/*
 * Checks the import from colleagues as a chain: who is found for a week and a team, what is copied
 * from them, how a repeated import replaces earlier lines, and how an import is taken back. The
 * tests pass the result of one function on to the next, as an import does, and compare texts and
 * tags, because copied items get random ids.
 */
import { expect, test } from 'vitest'
import { sampleReport } from '../testing/samples'
import { applyImportedItems, hasReplacedLines, importedItems, importMembers, offersOf, withoutImport } from './team-import'

/**
 * Newest week first, which `importMembers` relies on. Here `a` moves from 기획 to 개발 between W08 and
 * W10.
 */
const moved = [sampleReport('a', '2026-W10', '개발'), sampleReport('a', '2026-W08', '기획'), sampleReport('lead', '2026-W08', '기획')]

// For W09 there is no report by `a`, so the newest one that names a team decides: `a` belongs to
// 개발 but has nothing submitted, hence `false`.
test.each([
  ['2026-W10', '개발', [['a', true]]],
  ['2026-W10', '기획', []],
  ['2026-W09', '개발', [['a', false]]],
  ['2026-W08', '기획', [['a', true]]],
  ['2026-W08', '개발', []],
])('in %s the lead of %s finds %j of somebody who changed teams', (period, team, found) => {
  // The leading space and the empty entry check that managed teams are trimmed and blanks ignored.
  const members = importMembers(moved, [` ${team}`, ''], { user_tag: 'lead', period })
  expect(members.map(({ user_tag, report }) => [user_tag, report !== null])).toEqual(found)
})

test('importing from somebody again replaces only their items', () => {
  const own = sampleReport('lead', '2026-W10', '개발', { done: ['회의'] })
  const reports = [
    sampleReport('a', '2026-W10', '개발', { done: ['배포', ' ', '점검'] }),
    sampleReport('b', '2026-W10', '개발', { done: ['배포'] }),
  ]
  const members = importMembers(reports, ['개발'], own)
  const first = importedItems(members, new Set())
  // The blank item yields no offer, so the offers are 배포 and 점검 of `a`, then 배포 of `b`. Place 1 is
  // therefore 점검 of `a`.
  const allButTheSecond = members.flatMap(offersOf).filter((_, place) => place !== 1)
  const second = importedItems(members, new Set(allButTheSecond.map(({ key }) => key)))
  // The second import carries only the tag `a`, so both earlier lines of `a` go, 배포 included,
  // while the line of `b` stays. The new 점검 is appended last.
  const report = applyImportedItems(applyImportedItems(own, first.items, first.tags), second.items, second.tags)
  expect(report.sections.done.map(({ text, imported_from }) => `${imported_from?.user_tag ?? ''} ${text}`)).toEqual([
    ' 회의',
    'b 배포',
    'a 점검',
  ])
  expect(report.aggregated_from).toEqual(['a', 'b'])
})

test('an import that took the place of reworded lines can be taken back, but for what was written since', () => {
  const own = sampleReport('lead', '2026-W10', '개발', { done: ['회의'] })
  const members = importMembers([sampleReport('a', '2026-W10', '개발', { done: ['배포', '점검'] })], ['개발'], own)
  const gather = (report: typeof own) => {
    const { items, tags } = importedItems(members, new Set())
    return applyImportedItems(report, items, tags)
  }
  const withDone = (report: typeof own, change: (texts: typeof own.sections.done) => typeof own.sections.done) => ({
    ...report,
    sections: { ...report.sections, done: change(report.sections.done) },
  })
  const first = gather(own)
  // Rewording keeps `source` and `imported_from`, so the next import still recognises the line as
  // one from `a` and replaces it.
  const reworded = withDone(first, (lines) => lines.map((line) => (line.text === '배포' ? { ...line, text: '배포 완료' } : line)))
  const second = gather(reworded)
  // Lines are compared by text, not by id: importing the same items twice loses nothing, but 배포 완료
  // is gone after the second import.
  expect([hasReplacedLines(own, first), hasReplacedLines(first, gather(first)), hasReplacedLines(reworded, second)]).toEqual([
    false,
    false,
    true,
  ])
  const written = withDone(second, (lines) => [...lines, { id: 'new', text: '견적', source: 'manual' }])
  expect(withoutImport(written, reworded, second).sections.done.map(({ text }) => text)).toEqual(['회의', '견적', '배포 완료', '점검'])
})
