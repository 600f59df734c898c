/*
 * Connects tasks, the status board, rest picks and the weekly report to their REST endpoints.
 * Methods pass their arguments on, renamed where the server expects other field names, and return
 * the helper's promise, so failures reach the caller. The exception is weeklyReport.summarize,
 * which turns a failure into an ordinary answer. Ids in paths are encoded by apiPath.
 */
import type { RestPicksBridge, StatusBoardBridge, TasksBridge, WeeklyReportBridge } from '~/platform/bridge/namespaces/work'
import type { WeeklyReportAnswer } from '~/platform/bridge/tool-records/weekly-report'
import { apiFetch, restDelete, restGet, restPatch, restPost, restPut, withClientToken } from '~/platform/rest'
import { apiPath } from '../api-path'

export const tasks: TasksBridge = {
  // The copy also accepts an undefined filter; fields that are undefined do not show up in the
  // query.
  list: (filter) => restGet('/api/v1/tasks', { ...filter }),
  stats: () => restGet('/api/v1/tasks/stats'),
  get: (id) => restGet(apiPath`/tasks/${id}`),
  create: (task) => restPost('/api/v1/tasks', task),
  update: (id, patch) => restPatch(apiPath`/tasks/${id}`, patch),
  // Unlike the other task calls, this one also carries the client token in its body.
  remove: (id) => restDelete(apiPath`/tasks/${id}`, withClientToken({})),
  addComment: (id, text) => restPost(apiPath`/tasks/${id}/comments`, { text }),
}

export const statusBoard: StatusBoardBridge = {
  get: (query) => restGet('/api/v1/status-board', { ...query }),
  // Called without a date, it sends no query at all.
  me: (date) => restGet('/api/v1/status-board/me', { date }),
  saveMe: (entry) => restPut('/api/v1/status-board/me', entry),
  aiDraft: (date) => restPost('/api/v1/status-board/me/ai-draft', { date }),
  highlights: (date) => restGet('/api/v1/status-board/highlights', { date }),
  // history('kim') asks for ?user_tag=kim&days=14.
  history: (userTag, days = 14) => restGet('/api/v1/status-board/history', { user_tag: userTag, days }),
  aces: () => restGet('/api/v1/status-board/aces'),
  connect: () => restPost('/api/v1/status-board/me/connect'),
  connections: () => restGet('/api/v1/status-board/me/connections'),
  revoke: (pairingId) => restPost(apiPath`/status-board/me/connections/${pairingId}/revoke`),
  getConfig: () => restGet('/api/v1/status-board/config'),
  // Sends the whole list under excluded_tags; ['kim'] becomes {"excluded_tags":["kim"]}.
  saveConfig: (excludedTags) => restPut('/api/v1/status-board/config', { excluded_tags: excludedTags }),
}

export const restPicks: RestPicksBridge = {
  list: (query) => restGet('/api/v1/rest-picks', { ...query }),
  // A call without a pick sends {} as its body.
  create: (pick) => restPost('/api/v1/rest-picks', pick),
  update: (id, patch) => restPatch(apiPath`/rest-picks/${id}`, patch),
  remove: (id) => restDelete(apiPath`/rest-picks/${id}`),
  like: (id) => restPost(apiPath`/rest-picks/${id}/like`),
}

/**
 * The catch in `summarize` covers a refusal, a lost connection and the limit of 170 seconds alike,
 * so callers must look at `ok` instead of catching. The GitHub calls have no such fallback and
 * reject.
 */
export const weeklyReport: WeeklyReportBridge = {
  // Without the server's assistant the report is drafted here, so the caller gets an answer in any case.
  summarize: (request) =>
    apiFetch<WeeklyReportAnswer>('/api/v1/weekly-report/summarize', { method: 'POST', body: request, timeoutMs: 170_000 }).catch(() => ({
      ok: false,
      unavailable: true,
      error: 'server AI unavailable',
    })),
  githubStatus: () => restGet('/api/v1/weekly-report/github/status'),
  // apiFetch without a body sends none, whereas restPost would send {}; `githubDisconnect` does
  // the same.
  githubDeviceCode: () => apiFetch('/api/v1/weekly-report/github/device-code', { method: 'POST' }),
  githubDevicePoll: (deviceCode) => restPost('/api/v1/weekly-report/github/device-poll', { device_code: deviceCode }),
  githubDisconnect: () => apiFetch('/api/v1/weekly-report/github/disconnect', { method: 'POST' }),
  githubRepos: () => restGet('/api/v1/weekly-report/github/repos'),
}
