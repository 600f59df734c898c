import { createContext, type ReactNode, useContext, useEffect, useState } from 'react'
import { writeLocal } from '~/foundation/storage/local-storage'
import { type TextKey, translationDictionaries } from './dictionaries'
import { detectInitialLocale, fillPlaceholders, type Locale, localeStorageKey, lookupTranslation, type TextParams } from './translate'

export type Translate = (key: TextKey, params?: TextParams) => string

interface I18n {
  locale: Locale
  setLocale(locale: Locale): void
  t: Translate
}

const I18nContext = createContext<I18n | null>(null)

const translateIn =
  (locale: Locale): Translate =>
  (key, params) => {
    const text = lookupTranslation(translationDictionaries[locale], key) ?? lookupTranslation(translationDictionaries.ko, key)
    return text === undefined ? key : fillPlaceholders(text, params)
  }

/** Holds this window's language. Other open windows keep theirs until they start again. */
export function I18nProvider({ children }: { children: ReactNode }) {
  const [locale, showLocale] = useState(detectInitialLocale)
  useEffect(() => {
    document.documentElement.lang = locale
  }, [locale])
  const setLocale = (next: Locale) => {
    showLocale(next)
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
