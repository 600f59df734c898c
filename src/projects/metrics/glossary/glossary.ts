/*
 * Finds the explanation of a metric in the reader's language; an unknown key gets blank texts, so
 * callers need no missing case.
 */
import type { Locale } from '~/foundation/i18n/translate'
import { isKnownMetric } from '../catalogue'
import { metricGlossaryEn } from './en'
import type { GlossaryEntry } from './entry'
import { metricGlossaryKo } from './ko'

export function metricGlossaryFor(key: string, locale: Locale): GlossaryEntry {
  if (!isKnownMetric(key)) return { def: '', formula: '', data: '', bench: '' }
  return (locale === 'en' ? metricGlossaryEn : metricGlossaryKo)[key]
}
