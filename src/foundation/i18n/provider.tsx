/*
 * Holds the chosen locale in React state and gives it, its setter and a translating function to
 * the tree through `I18nContext`. `setLocale` updates the state and the stored choice, and the
 * next render builds a `t` for the new locale. The hooks read that context and throw without a
 * provider; `useTWith` builds its own function on top of the same locale.
 */
import { createContext, type ReactNode, useContext, useEffect, useState } from 'react'
import { writeLocal } from '~/foundation/storage/local-storage'
import { type PathsOf, type TextKey, translationDictionaries } from './dictionaries'
import {
  type Dictionary,
  detectInitialLocale,
  fillPlaceholders,
  type Locale,
  localeStorageKey,
  lookupTranslation,
  type TextParams,
} from './translate'

export type Translate = (key: TextKey, params?: TextParams) => string

interface I18n {
  locale: Locale
  setLocale(locale: Locale): void
  t: Translate
}

/** Nothing outside of a provider. */
export const I18nContext = createContext<I18n | null>(null)

/**
 * Falls back to Korean within the same set of texts when the locale lacks the key.
 */
const textIn = (texts: Record<Locale, Dictionary>, locale: Locale, key: string) =>
  lookupTranslation(texts[locale], key) ?? lookupTranslation(texts.ko, key)

/**
 * A view's own texts are searched in both languages before the shared ones, so under "en" an own
 * text that exists only in Korean still wins over a shared English one. A key found nowhere is
 * returned itself, with its placeholders unfilled.
 */
const translateIn = (locale: Locale, ownTexts?: Record<Locale, Dictionary>) => (key: string, params?: TextParams) => {
  const text = (ownTexts && textIn(ownTexts, locale, key)) ?? textIn(translationDictionaries, locale, key)
  return text === undefined ? key : fillPlaceholders(text, params)
}

/** Holds this window's language. Other open windows keep theirs until they start again. */
export function I18nProvider({ children }: { children: ReactNode }) {
  // Passed without being called, so React runs the detection for the initial state and not on each
  // render.
  const [locale, showLocale] = useState(detectInitialLocale)
  useEffect(() => {
    document.documentElement.lang = locale
  }, [locale])
  const setLocale = (next: Locale) => {
    showLocale(next)
    // Read by `detectInitialLocale` at the next start.
    writeLocal(localeStorageKey, next)
  }
  return <I18nContext value={{ locale, setLocale, t: translateIn(locale) }}>{children}</I18nContext>
}

export function useT(): Translate {
  const i18n = useContext(I18nContext)
  if (!i18n) throw new Error('useT must be used within I18nProvider')
  return i18n.t
}

export function useLocale(): Pick<I18n, 'locale' | 'setLocale'> {
  const i18n = useContext(I18nContext)
  if (!i18n) throw new Error('useLocale must be used within I18nProvider')
  return { locale: i18n.locale, setLocale: i18n.setLocale }
}

/** As `useT`, with further texts that a view brings along so that they stay out of the first screen's script. */
export function useTWith<Texts extends Dictionary>(
  texts: Record<Locale, Texts>,
): (key: TextKey | PathsOf<Texts>, params?: TextParams) => string {
  return translateIn(useLocale().locale, texts)
}
