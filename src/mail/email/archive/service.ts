/*
 * Fetches lists, figures, single mails and files from the archive part of the mail API, and passes
 * the records through readers before a component gets them. Failures of the reading calls go on to
 * the caller, while the two downloads tell theirs through `notify` and don't reject for them.
 */
import { saveBlob } from '~/foundation/files/save-file'
import { errorMessage } from '~/platform/bridge/errors'
import { fieldOf, listOf, mustRead } from '~/platform/bridge/json-fields'
import type { ArchiveFile } from '~/platform/bridge/namespaces/mail'
import {
  type MailArchiveRow,
  readArchiveStats,
  readMailArchiveEntry,
  readMailArchiveRow,
} from '~/platform/bridge/tool-records/mail-archive'
import type { Notify } from '../notify'
import { mailApi } from '../service'

export interface ArchiveQuery {
  /** As typed. */
  text: string
  state: 'all' | 'live' | 'deleted'
}

interface ArchivePage {
  rows: MailArchiveRow[]
  /**
   * When true, there is no further page to ask for.
   */
  isLast: boolean
}

const pageSize = 50

/** An older desktop host has none. */
export const hasArchive = () => Boolean(api.mail?.vault)

/**
 * `before` goes on from an earlier page; the view's test expects the last row's date there. Of 50
 * entries with 2 unreadable, 48 rows come back and `isLast` is still false; 49 entries end the
 * list. If the archive holds exactly 50 mails, a second, empty page is what ends it.
 */
export async function listArchive({ text, state }: ArchiveQuery, before?: string): Promise<ArchivePage> {
  const q = text.trim()
  // Blank search text and a missing cursor are left out of the request altogether, not sent as
  // empty fields.
  const { entries } = await mailApi().vault.list({ ...(q && { q }), state, limit: pageSize, ...(before && { before }) })
  // A row that can't be read counts too, or it would end the list early.
  return { rows: listOf(readMailArchiveRow)(entries), isLast: !Array.isArray(entries) || entries.length < pageSize }
}

export const getArchiveStats = async () => mustRead(readArchiveStats, await mailApi().vault.stats())

export const getArchiveEntry = async (id: string) => mustRead(fieldOf('entry', readMailArchiveEntry), await mailApi().vault.entry(id))

/** Whether the file was saved; a refusal or a failure has been told. */
async function download(fetchFile: () => Promise<ArchiveFile>, failureText: string, notify: Notify): Promise<boolean> {
  // There are two ways to fail: a refusal is an ordinary answer with `ok` false, told as a warning
  // with the policy's reason if it has one; a thrown failure is told as an error. Both return
  // false, so a caller can add its own word of success without checking further.
  try {
    const file = await fetchFile()
    if (file.ok) saveBlob(file.filename, new Blob([file.data], { type: file.mime }))
    else notify(file.policy?.reason || '보안 정책으로 차단되었습니다', 'warn')
    return file.ok
  } catch (failure) {
    notify(errorMessage(failure, failureText), 'error')
    return false
  }
}

export async function downloadOriginal(id: string, notify: Notify): Promise<void> {
  if (await download(() => mailApi().vault.raw(id), '원문 다운로드 실패', notify)) notify('원문(.eml)을 저장했습니다', 'success')
}

/**
 * The result is dropped: unlike the original, a saved attachment gets no notice of success.
 */
export async function downloadArchivedAttachment(id: string, index: number, notify: Notify): Promise<void> {
  await download(() => mailApi().vault.attachment(id, index), '첨부 다운로드 실패', notify)
}
