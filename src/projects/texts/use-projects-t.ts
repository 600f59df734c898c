/*
 * Merges three text modules under `projects` for each language. The keys of `manage` lie beside
 * `dashboard` and `metrics`, which would override namesakes in it.
 */
import { useTWith } from '~/foundation/i18n/provider'
import * as dashboard from './dashboard'
import * as manage from './manage'
import * as metrics from './metrics'

const projectTexts = {
  ko: { projects: { ...manage.ko, dashboard: dashboard.ko, metrics: metrics.ko } },
  en: { projects: { ...manage.en, dashboard: dashboard.en, metrics: metrics.en } },
}

export function useProjectsT() {
  return useTWith(projectTexts)
}

export type ProjectsTranslate = ReturnType<typeof useProjectsT>
