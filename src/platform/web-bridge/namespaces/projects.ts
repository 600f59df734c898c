/*
 * Maps project and proposal calls to the server's REST endpoints. Codes, ids and slugs go into
 * paths through apiPath, filters become query parameters, and changes travel as JSON bodies. Where
 * the server wraps a record or list in a named field, the method unwraps it; other answers are
 * returned whole. Notes belong to a project and activities to a proposal, so their paths begin
 * with the code of the owner.
 */
import type { ProjectsBridge } from '~/platform/bridge/namespaces/projects'
import type { ProposalsBridge } from '~/platform/bridge/namespaces/proposals'
import { restDelete, restGet, restPatch, restPost, restPut } from '~/platform/rest'
import { pickField, pickList, pickRecord } from '../answers'
import { apiPath } from '../api-path'

export const projects: ProjectsBridge = {
  // In the query, mine is '1' or absent: false becomes undefined and is left out. Without a
  // filter, undefined is passed on and there is nothing to spread.
  list: (filter) => restGet('/api/v1/projects', filter && { ...filter, mine: filter.mine ? '1' : undefined }),
  stats: (filter) => restGet('/api/v1/projects/stats', { year: filter?.year }),
  detail: (code) => restGet(apiPath`/projects/${code}`),
  meta: (year) => restGet('/api/v1/projects/meta', { year }),
  pickTargets: () => restGet('/api/v1/projects/pick-targets'),
  years: () => restGet('/api/v1/projects/years'),
  sync: () => restPost('/api/v1/projects/sync'),
  syncStatus: () => restGet('/api/v1/projects/sync/status'),
  // Here mine goes into the JSON body as given, not as the '1' that the list query uses, so false
  // can be sent too.
  setMembership: (code, mine) => restPut(apiPath`/projects/${code}/membership`, { mine }),

  // Just the year is taken from the filter; its other fields do not reach the server.
  metrics: (filter) => restGet('/api/v1/projects/metrics', { year: filter?.year }),
  metricField: (component, year) => restGet('/api/v1/projects/metric-field', { component, year }),
  analyzeMetric: async (key, request) => pickRecord(await restPost(apiPath`/projects/metrics/${key}/analyze`, request), 'analysis'),
  metricAnalyses: async (key, year) => pickList(await restGet(apiPath`/projects/metrics/${key}/analyses`, { year }), 'analyses'),

  notes: {
    list: async (code) => pickList(await restGet(apiPath`/projects/${code}/notes`), 'notes'),
    // The text is sent under the name body, here and when a note is changed.
    create: async (code, text) => pickRecord(await restPost(apiPath`/projects/${code}/notes`, { body: text }), 'note'),
    update: async (code, noteId, text) => pickRecord(await restPatch(apiPath`/projects/${code}/notes/${noteId}`, { body: text }), 'note'),
    remove: (code, noteId) => restDelete(apiPath`/projects/${code}/notes/${noteId}`),
  },
}

export const proposals: ProposalsBridge = {
  // Spreading an undefined filter gives an empty object, so a call without one asks for everything
  // with no parameters.
  list: (filter) => restGet('/api/v1/proposals', { ...filter }),
  stats: (lifecycle) => restGet('/api/v1/proposals/stats', { lifecycle }),
  get: async (code) => pickRecord(await restGet(apiPath`/proposals/${code}`), 'proposal'),
  // A channel without a proposal gives null instead of undefined. A request that fails still
  // rejects, so null does not hide an error.
  forChannel: async (slug) => pickField(await restGet(apiPath`/proposals/for-channel/${slug}`), 'proposal') ?? null,
  create: async (proposal) => pickRecord(await restPost('/api/v1/proposals', proposal), 'proposal'),
  fromChannel: async (request) => pickRecord(await restPost('/api/v1/proposals/from-channel', request), 'proposal'),
  update: async (code, patch) => pickRecord(await restPatch(apiPath`/proposals/${code}`, patch), 'proposal'),
  // The target project is sent as project_code; if it is undefined, JSON leaves the field out. The
  // result is the proposal, not the project.
  promote: async (code, projectCode) =>
    pickRecord(await restPost(apiPath`/proposals/${code}/promote`, { project_code: projectCode }), 'proposal'),
  // Without a note an empty one is sent, so the body still has the field. Like revert, it resolves
  // to the proposal from the answer, which callers can use in place of the one they hold.
  advance: async (code, note = '') => pickRecord(await restPost(apiPath`/proposals/${code}/advance`, { note }), 'proposal'),
  revert: async (code) => pickRecord(await restPost(apiPath`/proposals/${code}/revert`), 'proposal'),
  remove: (code) => restDelete(apiPath`/proposals/${code}`),

  activities: {
    list: async (code) => pickList(await restGet(apiPath`/proposals/${code}/activities`), 'activities'),
    create: async (code, activity) => pickRecord(await restPost(apiPath`/proposals/${code}/activities`, activity), 'activity'),
    // Code and id are encoded separately, so a slash in either cannot shift the path.
    update: async (code, id, patch) => pickRecord(await restPatch(apiPath`/proposals/${code}/activities/${id}`, patch), 'activity'),
    remove: (code, id) => restDelete(apiPath`/proposals/${code}/activities/${id}`),
  },
}
