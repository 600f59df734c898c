/*
 * Pins down which slug a channel name suggests and which slugs are valid, with the romanization
 * and the cut to 64 characters tested on their own.
 */
import { expect, it } from 'vitest'
import { isValidSlug, romanizeHangul, slugFromName } from './slug'

// Known words are replaced inside longer ones too: in "인사업" the first two syllables become "hr"
// and the last is romanized to "eob". "ㅋㅋ" consists of single letters, not composed syllables, so
// nothing is left of it.
it.each([
  ['빌드 알림', 'build-alerts'],
  ['개발팀', 'dev-team'],
  ['마케팅팀 공지', 'marketing-team-notice'],
  ['서울 개발 2팀', 'seoul-dev-2team'],
  ['A팀', 'ateam'],
  ['신규사업', 'singyubiz'],
  ['잡담방', 'random'],
  ['인사업', 'hr-eob'],
  ['공지원', 'gongsupport'],
  ['부산지사', 'dept-sanjisa'],
  ['치킨', 'cikin'],
  ['여행', 'yehaeng'],
  ['R&D 센터', 'r-d-senteo'],
  ['Build Alerts!', 'build-alerts'],
  ['ㅋㅋ', ''],
])('%s suggests "%s"', (name, slug) => expect(slugFromName(name)).toBe(slug))

it('writes the first and the last syllable, and every final letter, in Latin', () => {
  expect(romanizeHangul('가힣 값닭삶없않 ㅋ')).toBe('gahih gabsdalgsalmeobsanh ㅋ')
})

it('cuts a long name to a slug that is still valid', () => {
  const slug = slugFromName('성수 플래그십 오픈 준비와 현수막 색상 그리고 입구 조명에 대하여 이야기하는 곳')
  expect(slug).toHaveLength(64)
  expect(isValidSlug(slug)).toBe(true)
})

it.each([
  ['a1', true],
  ['2-', true],
  ['a--b-', true],
  ['a', false],
  ['-a', false],
  ['Ab', false],
  ['a_b', false],
  ['가나', false],
  ['a'.repeat(65), false],
])('%s is a slug: %s', (slug, isValid) => expect(isValidSlug(slug)).toBe(isValid))
