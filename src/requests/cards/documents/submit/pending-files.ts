import { pickedData } from '~/foundation/files/picked-data'
import { toast } from '~/foundation/toast/toast'
import type { UploadProgress } from '~/platform/bridge/core'
import { errorMessage } from '~/platform/bridge/errors'
import { isDesktopHost } from '~/platform/bridge/host'
import type { AttachmentRecord } from '~/platform/bridge/records'
import type { DocRequestDetail } from '~/platform/bridge/tool-records/request-cards'

type FileLimits = Pick<DocRequestDetail, 'allow_multiple' | 'max_files' | 'allowed_exts'>

/** Until the request has loaded. */
export const defaultFileLimits: FileLimits = { allow_multiple: true, max_files: 10, allowed_exts: null }

/** A picked file. It is uploading while it has neither attachment nor error. */
export interface PendingFile {
  id: string
  name: string
  mime: string
  size: number
  /** From 0 to 1. */
  progress: number
  attachment?: AttachmentRecord
  error?: string
}

let lastNumber = 0

const kindOf = (name: string) => name.match(/\.[a-z0-9]{1,12}$/i)?.[0].toLowerCase() ?? ''

/** What would be submitted: nothing while a file is still on its way. */
export function readyAttachments(files: readonly PendingFile[]): AttachmentRecord[] {
  const isUploading = files.some(({ attachment, error }) => !attachment && error === undefined)
  return isUploading ? [] : files.flatMap(({ attachment }) => attachment ?? [])
}

/** Whether `known` holds all of `files`, by name and size. */
export const hasAllFiles = (known: readonly AttachmentRecord[], files: readonly AttachmentRecord[]): boolean =>
  files.every(({ name, size }) => known.some((other) => other.name === name && other.size === size))

const cutShort = '창이 닫혀 중단되었습니다. 제거하고 다시 선택하세요'

const rowOf = ({ name, type, size }: File): PendingFile => ({
  id: `p_${++lastNumber}`,
  name,
  mime: type || 'application/octet-stream',
  size,
  progress: 0,
})

/**
 * The files of a submission, beginning with those of the dialog before. Those of one pick are uploaded one after the other;
 * picks run side by side.
 */
export function createPendingFiles(publish: (files: PendingFile[]) => void, kept: PendingFile[] = []) {
  let files = kept
  /** Picked, and not in the list yet. */
  let waiting: File[] = []
  let discards = 0
  /** Ends an upload and the wait for it, by its row. */
  const removals = new Map<string, AbortController>()

  function show(next: PendingFile[]) {
    files = next
    publish(next)
  }

  function uploadedOrRemoved(file: File): Promise<void> {
    const row = rowOf(file)
    const removal = new AbortController()
    removals.set(row.id, removal)
    return new Promise((resolve) => {
      removal.signal.addEventListener('abort', () => resolve())
      void upload(file, row, removal.signal).then(resolve)
    })
  }

  async function upload(file: File, row: PendingFile, removal: AbortSignal) {
    const { id, name, mime } = row
    const discardsBefore = discards
    const change = (changes: Partial<PendingFile>) => {
      if (discards === discardsBefore) show(files.map((row) => (row.id === id ? { ...row, ...changes } : row)))
    }
    show([...files, row])
    try {
      const onProgress = ({ sent, total }: UploadProgress) => {
        if (total > 0) change({ progress: sent / total })
      }
      const stored = await api.uploadFile({ data: await pickedData(file), name, mime }, onProgress, isDesktopHost ? undefined : removal)
      const { url, width, height } = stored
      change({ progress: 1, attachment: { url, name: stored.name, mime: stored.mime, size: stored.size, width, height } })
    } catch (failure) {
      change({ error: errorMessage(failure) })
    }
  }

  return {
    async add(picked: readonly File[], { allow_multiple, max_files, allowed_exts }: FileLimits): Promise<void> {
      if (picked.length === 0) return
      const room = (allow_multiple ? max_files : 1) - files.length
      if (picked.length > room) {
        toast(allow_multiple ? `최대 ${max_files}개까지 첨부할 수 있습니다` : '이 요청은 파일 1개만 제출할 수 있습니다', 'error')
      }
      if (room <= 0) return
      const discardsBefore = discards
      const taken = picked.slice(0, room)
      waiting.push(...taken)
      for (const file of taken) {
        if (discards !== discardsBefore) return
        waiting = waiting.filter((other) => other !== file)
        if (!allowed_exts || allowed_exts.includes(kindOf(file.name))) await uploadedOrRemoved(file)
        else toast(`허용되지 않은 형식: ${file.name} (허용: ${allowed_exts.join(', ')})`, 'error')
      }
    },
    /** Ends an upload under way, and the next one of its pick begins. On a desktop host it goes on, and its result is dropped. */
    remove(id: string): void {
      show(files.filter((row) => row.id !== id))
      removals.get(id)?.abort()
    },
    /** The dialog is left: what is not uploaded by now stays undone, and stands there as failed at the next opening. */
    discard(): void {
      discards += 1
      const isCut = ({ attachment, error }: PendingFile) => !attachment && error === undefined
      const rows = [...files, ...waiting.map(rowOf)]
      if (rows.some(isCut)) show(rows.map((row) => (isCut(row) ? { ...row, error: cutShort } : row)))
      waiting = []
    },
    /** They were submitted or given up. */
    forget(): void {
      discards += 1
      files = []
      waiting = []
    },
  }
}
