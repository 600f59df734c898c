/*
 * Reads and writes the user's preferences and the analysis switch on the server. The setters
 * return what the server answers rather than what was sent, read by the same helpers as in the
 * getters, so a caller sees the stored state.
 */
import type { CoreBridge } from '~/platform/bridge/core'
import { fieldsOf } from '~/platform/bridge/json-fields'
import { restGet, restPut, withClientToken } from '~/platform/rest'
import { pickField } from '../answers'
import { localEventSubscriber } from './events'

const prefsOf = (answer: unknown) => fieldsOf(pickField(answer, 'prefs'))

/** Analysis is on until the user has switched it off. */
const isAnalysisOn = (answer: unknown) => pickField(answer, 'analysis_enabled') !== false

/** What the server remembers for the user on every device. */
export const preferenceMembers = {
  prefs: {
    // An empty prefix is treated like a missing one and asks for all preferences.
    get: async (prefix) => prefsOf(await restGet('/api/v1/prefs', { prefix: prefix || null })),
    set: async (entries) => prefsOf(await restPut('/api/v1/prefs', withClientToken({ entries }))),
    onUpdated: localEventSubscriber('prefs:updated'),
  },
  routing: {
    getAnalysisPref: async () => isAnalysisOn(await restGet('/api/v1/routing/preference')),
    setAnalysisPref: async (enabled) =>
      isAnalysisOn(await restPut('/api/v1/routing/preference', withClientToken({ analysis_enabled: enabled }))),
  },
} satisfies Partial<CoreBridge>
