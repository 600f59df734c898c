/*
 * Reads the mail vault: lists, figures and entries come as plain REST answers, while a raw mail or
 * an attachment is fetched as a file with its name, type and policy.
 */
import { fileNameOf } from '~/foundation/server/file-name'
import { restUrl } from '~/platform/bridge/host'
import type { ArchiveFile, MailBridge } from '~/platform/bridge/namespaces/mail'
import { restGet } from '~/platform/rest'
import { apiPath } from '../../api-path'
import { defaultBlockPolicy, fetchMailFile, policyOf } from './file-answer'

/**
 * A 403 is returned as a blocked file with its policy, the default one if the answer holds none.
 * Any other failure throws, so callers need to handle both.
 */
async function fetchVaultFile(path: string): Promise<ArchiveFile> {
  const response = await fetchMailFile(restUrl(path))
  if (response.status === 403) return { ok: false, blocked: true, policy: (await policyOf(response)) ?? defaultBlockPolicy }
  if (!response.ok) throw new Error(`보관함 다운로드 실패 (${response.status})`)
  return {
    ok: true,
    data: await response.arrayBuffer(),
    filename: fileNameOf(response, undefined, 'message.eml'),
    mime: response.headers.get('Content-Type') ?? 'application/octet-stream',
    policy: response.headers.get('x-attachment-policy') ?? 'allow',
  }
}

/** The query of a filter, without the fields left empty. */
function filterQuery(filter: object): URLSearchParams {
  // Only undefined, null and empty text are dropped; 0 and false are real values and stay. { a:
  // '', b: 0 } gives 'b=0'.
  const given = Object.entries(filter).filter(([, value]) => value !== undefined && value !== null && value !== '')
  return new URLSearchParams(given.map(([name, value]) => [name, String(value)]))
}

/** The received mails that the server keeps as they came. */
export const archive: MailBridge['vault'] = {
  list: (filter) => restGet(`/api/v1/mail/vault?${filterQuery(filter)}`),
  stats: () => restGet('/api/v1/mail/vault/stats'),
  entry: (id) => restGet(apiPath`/mail/vault/${id}`),
  raw: (id) => fetchVaultFile(apiPath`/mail/vault/${id}/raw`),
  // The index picks one attachment of the mail and travels as a query, behind the finished path.
  attachment: (id, index) => fetchVaultFile(`${apiPath`/mail/vault/${id}/attachment`}?index=${index}`),
}
