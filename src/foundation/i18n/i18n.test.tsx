/*
 * Exercises placeholder filling, dotted-path lookup, the choice of the first locale and the
 * provider's hooks. Lookups run against the real dictionaries, so changing a text such as
 * `common.cancel` changes what is expected here. Storage is emptied before each test and spies are
 * restored after it, because locale detection reads both.
 */
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { translationDictionaries } from './dictionaries'
import { I18nProvider, useLocale, useT } from './provider'
import { type Dictionary, detectInitialLocale, fillPlaceholders, lookupTranslation } from './translate'

beforeEach(() => localStorage.clear())
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

// The second row gives `n` a value that looks like a placeholder: it stays as it is, and `when: 0`
// counts as given although it is falsy.
it.each([
  [{ n: 3 }, '3개 · {when}'],
  [{ n: '{when}', when: 0 }, '{when}개 · 0'],
  [undefined, '{n}개 · {when}'],
])('fills with %j', (params, text) => {
  expect(fillPlaceholders('{n}개 · {when}', params)).toBe(text)
})

// A path may end on a group, go on past a text, or name something found only on the prototype.
it.each(['channelInfo', 'channelInfo.title.more', 'common.constructor', ''])('finds no text at %j', (key) => {
  expect(lookupTranslation(translationDictionaries.ko, key)).toBeUndefined()
})

// A stored "EN" is no exact match, so the system's language decides; that one is compared in lower
// case.
it.each([
  ['en', 'ko-KR', 'en'],
  ['EN', 'KO', 'ko'],
  [null, 'ja-JP', 'en'],
  [null, '', 'ko'],
])('starts, with %j chosen and the system speaking %j, in %s', (chosen, system, locale) => {
  if (chosen) localStorage.setItem('relay-desk.locale', chosen)
  vi.spyOn(navigator, 'language', 'get').mockReturnValue(system)
  expect(detectInitialLocale()).toBe(locale)
})

it('changes the language of the window and of those opened later', () => {
  localStorage.setItem('relay-desk.locale', 'ko')
  const { result } = renderHook(() => ({ t: useT(), ...useLocale() }), { wrapper: I18nProvider })
  expect(result.current.t('common.cancel')).toBe('취소')
  act(() => result.current.setLocale('en'))
  expect(result.current.t('common.cancel')).toBe('Cancel')
  // @ts-expect-error A key without a text does not compile.
  expect(result.current.t('no.such.key', { n: 1 })).toBe('no.such.key')
  // Calling the detection again reads storage afresh, as a window opened later would.
  expect([document.documentElement.lang, detectInitialLocale()]).toEqual(['en', 'en'])
})

// Placeholders are sorted because word order differs between languages. Each entry carries its
// path, so keys must also come in the same order.
it('gives every text the same placeholders in both languages', () => {
  const placeholders = (dictionary: Dictionary, path = ''): string[] =>
    Object.entries(dictionary).flatMap(([name, node]) =>
      typeof node === 'string' ? `${path}${name} ${node.match(/\{\w+\}/g)?.sort() ?? ''}` : placeholders(node, `${path}${name}.`),
    )
  expect(placeholders(translationDictionaries.en)).toEqual(placeholders(translationDictionaries.ko))
})
