/*
 * Tests how reports become the submission matrix, the organisation's figures, the team summaries
 * and the keywords. The weeks come from recentIsoWeeks, newest first, and the samples are placed
 * in them. Several expected values are averages or counts worked out from the lines given to each
 * sample.
 */
import { expect, test } from 'vitest'
import { applyImportedItems, importedItems, importMembers } from '../import/team-import'
import { recentIsoWeeks } from '../model/weeks'
import { sampleReport } from '../testing/samples'
import { tokenizeKeywords } from './keywords'
import { buildSubmissionMatrix, cellOf, computeOrgStats } from './matrix'
import { groupReportsByTeam, summarizeTeam } from './team-summary'

const [thisWeek = '', lastWeek = '', earlier = ''] = recentIsoWeeks(3)

/**
 * For the tests in which nobody is to be treated as departed.
 */
const nobodyHasLeft = () => false

// The tag '__proto__' would go wrong as a key of a plain object, so it also checks that the
// lookups hold up under such names.
test('the matrix has the newest name and team, and a draft counts as not submitted', () => {
  // The newest report has a name but no team, so the team must come from the week before and not
  // from the oldest one.
  const reports = [
    { ...sampleReport('__proto__', thisWeek, undefined, { done: ['1', '2', '3', ' '], issues: ['4'] }), display_name: '가' },
    sampleReport('__proto__', lastWeek, '개발', { done: ['1', '2'] }),
    sampleReport('__proto__', earlier, '기획'),
  ]
  const matrix = buildSubmissionMatrix(reports, [thisWeek], 'me')
  expect([matrix.displayNames.get('__proto__'), matrix.teams.get('__proto__')]).toEqual(['가', '개발'])
  expect(cellOf(matrix, 'me', thisWeek).status).toBe('draft')
  // One of two members has submitted, which gives 0.5. The blank line is not counted, so 3 done
  // lines stand against 2 last week, a change of (3 - 2) / 2 = 0.5.
  expect(computeOrgStats(matrix, thisWeek, lastWeek, nobodyHasLeft)).toEqual({
    totalMembers: 2,
    submittedThisWeek: 1,
    submissionRate: 0.5,
    avgDone: 3,
    totalIssues: 1,
    pendingMembers: ['me'],
    weekOverWeekDelta: 0.5,
  })
  // The earlier week was given no done lines, so there is no average to measure the change
  // against.
  expect(computeOrgStats(matrix, lastWeek, earlier, nobodyHasLeft).weekOverWeekDelta).toBeUndefined()
})

// This week 'gone' is neither a member nor pending. Last week their report counts, so the average
// is (1 + 3) / 2 = 2; this week's 2 lines then give a change of 0.
test('whoever has left counts only in the weeks of their reports', () => {
  const reports = [
    sampleReport('a', thisWeek, '개발', { done: ['1', '2'] }),
    sampleReport('a', lastWeek, '개발', { done: ['3'] }),
    sampleReport('gone', lastWeek, '개발', { done: ['4', '5', '6'] }),
  ]
  const matrix = buildSubmissionMatrix(reports, [], 'a')
  const statsOf = (week: string, before: string) => computeOrgStats(matrix, week, before, (tag) => tag === 'gone')
  expect(statsOf(thisWeek, lastWeek)).toMatchObject({ totalMembers: 1, submissionRate: 1, pendingMembers: [], weekOverWeekDelta: 0 })
  expect(statsOf(lastWeek, earlier)).toMatchObject({ totalMembers: 2, submissionRate: 1, avgDone: 2 })
})

// The lead's report holds a copy of the other member's lines. Each author still has one done line,
// the average stays 1, and the issue is listed once, under 'a'. Two reports and the one pending
// member passed in make a memberCount of 3.
test('what a lead has gathered counts for its author alone', () => {
  const report = sampleReport('a', thisWeek, '개발', { done: ['배포'], issues: ['자재 지연'] })
  const own = sampleReport('lead', thisWeek, '개발', { done: ['회의'] })
  const { items, tags } = importedItems(importMembers([report], ['개발'], own), new Set())
  const reports = [report, applyImportedItems(own, items, tags)]
  expect(computeOrgStats(buildSubmissionMatrix(reports, [], 'lead'), thisWeek, lastWeek, nobodyHasLeft)).toMatchObject({
    avgDone: 1,
    totalIssues: 1,
  })
  expect(groupReportsByTeam(reports).map((group) => summarizeTeam(group, 1))).toMatchObject([
    {
      memberCount: 3,
      submittedCount: 2,
      mostActive: [{ doneCount: 1 }, { doneCount: 1 }],
      hotKeywords: [],
      issues: [{ user_tag: 'a' }],
    },
  ])
})

// In the first row the filler words and the bare number vanish, and 'Redis' is lowered while 'API'
// keeps its capitals. Twelve syllables are cut after ten, leaving a second word of two; with
// eleven the single one left over is dropped.
test.each([
  ['이번주 Redis API 2026 PR #341 the C++', ['redis', 'API', 'PR', '#341', 'C++']],
  ['가나다라마바사아자차카타', ['가나다라마바사아자차', '카타']],
  ['가나다라마바사아자차카', ['가나다라마바사아자차']],
])('the keywords of "%s"', (text, words) => expect(tokenizeKeywords(text)).toEqual(words))

// The blank team name counts as none and goes last, although its report came first. '__proto__'
// occurs once in done and twice in notes, giving 3. 'api' is a different word from 'API', so that
// one stays at 2.
test('teams are summarised with those who have none last, and any word can be a keyword', () => {
  // Words that are also built-in object properties would pick up inherited values if they were
  // counted in a plain object.
  const texts = { done: ['constructor API api __proto__'], notes: ['__proto__ API constructor __proto__'] }
  const groups = groupReportsByTeam([sampleReport('a', thisWeek, ' '), sampleReport('b', thisWeek, '개발', texts)])
  expect(groups.map((group) => summarizeTeam(group, 0))).toMatchObject([
    {
      team: '개발',
      hotKeywords: [
        { word: '__proto__', count: 3 },
        { word: 'constructor', count: 2 },
        { word: 'API', count: 2 },
      ],
    },
    { team: '(미지정)', mostActive: [{ user_tag: 'a', doneCount: 0 }] },
  ])
})
