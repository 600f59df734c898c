/*
 * Turns approvals, document requests and read-and-sign requests into calls of the REST API.
 * Methods hand back the promise of the rest helper, apart from two that first take the record out
 * of its envelope and the CSV export, which calls fetch itself. Ids go through the apiPath
 * template, which encodes them, while fixed paths are plain strings. Approvals put no client token
 * into query or body; the other two groups add it with withClientToken, to the query of a GET and
 * to the body otherwise.
 */
import type { AckRequestsBridge, ApprovalsBridge, DocRequestsBridge } from '~/platform/bridge/namespaces/requests'
import { buildApiUrl, restDelete, restGet, restPatch, restPost, withClientToken } from '~/platform/rest'
import { getClientToken } from '~/platform/session/session'
import { pickField } from '../answers'
import { apiPath } from '../api-path'

export const approvals: ApprovalsBridge = {
  templates: () => restGet('/api/v1/approvals/templates'),
  // Spreading copies the filter and also copes with undefined, which gives an empty object and so
  // a request without query.
  list: (filter) => restGet('/api/v1/approvals', { ...filter }),
  stats: () => restGet('/api/v1/approvals/stats'),
  get: (id) => restGet(apiPath`/approvals/${id}`),
  create: (document) => restPost('/api/v1/approvals', document),
  update: (id, patch) => restPatch(apiPath`/approvals/${id}`, patch),
  submit: (id) => restPost(apiPath`/approvals/${id}/submit`),
  // A comment left undefined drops out of the JSON, so the body is then {}.
  approve: (id, comment) => restPost(apiPath`/approvals/${id}/approve`, { comment }),
  reject: (id, comment) => restPost(apiPath`/approvals/${id}/reject`, { comment }),
  cancel: (id) => restPost(apiPath`/approvals/${id}/cancel`),
  remove: (id) => restDelete(apiPath`/approvals/${id}`),
  audit: (id) => restGet(apiPath`/approvals/${id}/audit`),

  linePresets: () => restGet('/api/v1/approvals/line-presets'),
  recentLine: () => restGet('/api/v1/approvals/line-presets/recent'),
  saveLinePreset: (name, steps) => restPost('/api/v1/approvals/line-presets', { name, steps }),
  touchLinePreset: (id) => restPost(apiPath`/approvals/line-presets/${id}/touch`),
  deleteLinePreset: (id) => restDelete(apiPath`/approvals/line-presets/${id}`),
}

/**
 * The type leaves out downloadZip, so this object alone does not satisfy DocRequestsBridge.
 */
export const docRequests: Omit<DocRequestsBridge, 'downloadZip'> = {
  create: (request) => restPost('/api/v1/document-requests', withClientToken(request)),
  get: (id) => restGet(apiPath`/document-requests/${id}`, withClientToken({})),
  status: (id) => restGet(apiPath`/document-requests/${id}/status`, withClientToken({})),
  submit: (id, submission) => restPost(apiPath`/document-requests/${id}/submit`, withClientToken(submission)),
  withdraw: (id) => restDelete(apiPath`/document-requests/${id}/submissions/me`, withClientToken({})),
  // Both ids are encoded separately: 'kim@x' goes into the path as kim%40x.
  review: (id, submissionId, review) =>
    restPatch(apiPath`/document-requests/${id}/submissions/${submissionId}/review`, withClientToken(review)),
  // The action is itself the last part of the path: 'reopen' posts to
  // /document-requests/<id>/reopen, with nothing but the token in the body.
  setStatus: (id, action) => restPost(apiPath`/document-requests/${id}/${action}`, withClientToken({})),
}

export const ackRequests: AckRequestsBridge = {
  create: (request) => restPost('/api/v1/ack-requests', withClientToken(request)),
  rosterPreview: (slug) => restGet('/api/v1/ack-requests/roster-preview', withClientToken({ channel: slug })),
  // The record comes as { request: … } and callers get what is inside; `close` does the same.
  get: async (id) => pickField(await restGet(apiPath`/ack-requests/${id}`, withClientToken({})), 'request'),
  sign: (id, signature) => restPost(apiPath`/ack-requests/${id}/sign`, withClientToken(signature)),
  pinStatus: () => restGet('/api/v1/ack-requests/pin/status', withClientToken({})),
  setPin: (request) => restPost('/api/v1/ack-requests/pin', withClientToken(request)),
  resetPin: () => restPost('/api/v1/ack-requests/pin/reset', withClientToken({})),
  remind: (id) => restPost(apiPath`/ack-requests/${id}/remind`, withClientToken({})),
  close: async (id) => pickField(await restPost(apiPath`/ack-requests/${id}/close`, withClientToken({})), 'request'),
  mine: () => restGet('/api/v1/ack-requests/mine', withClientToken({})),
  exportCsv,
}

/**
 * Uses fetch directly because it needs the raw bytes of the answer to keep the byte order mark.
 * The token therefore has to be added by hand, to the query and to the header.
 */
async function exportCsv(id: string): Promise<string> {
  // Without a token this becomes '', and the header below is left out altogether.
  const token = getClientToken() ?? ''
  const address = buildApiUrl(apiPath`/ack-requests/${id}/export.csv`, { client_token: token })
  const response = await fetch(address, { headers: token ? { 'X-Client-Token': token } : {} })
  // fetch resolves for a refusal too; without this check the error body would be returned as if it
  // were the CSV.
  if (!response.ok) throw new Error(`CSV export ${response.status}`)
  // The byte order mark stays: without it spreadsheets misread Korean in the saved file.
  return new TextDecoder('utf-8', { ignoreBOM: true }).decode(await response.arrayBuffer())
}
