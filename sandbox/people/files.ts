/*
 * Reads the sample files from disk into memory and builds the attachment record with which a
 * message can share each of them. Pictures are described by the JSON that the drawing script
 * writes, and each yields two stored files but one attachment; the remaining documents come from a
 * fixed list and yield one of each. Reading is synchronous, so a file that is absent makes the
 * whole call throw.
 */
import { readFileSync } from 'node:fs'
import type { AttachmentRecord } from '~/platform/bridge/records'
import pictures from './files/pictures.json' with { type: 'json' }
import type { StoredFile } from './types'

const folder = new URL('./files/', import.meta.url)

const documents = [
  { file: 'checklist.xlsx', name: '오픈점검표_v3.xlsx', mime: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet' },
  { file: 'quote.pdf', name: '실외 화면 견적서.pdf', mime: 'application/pdf' },
  { file: 'site-notes.txt', name: '현장 메모.txt', mime: 'text/plain' },
  { file: 'visitors.csv', name: '관람객_주간.csv', mime: 'text/csv' },
  { file: 'entrance-loop.webm', name: '입구 영상 초안.webm', mime: 'video/webm' },
  { file: 'call-chime.wav', name: '호출음 두 번째 안.wav', mime: 'audio/wav' },
]

function stored(file: string, name: string, mime: string): StoredFile {
  return { key: file, name, mime, bytes: readFileSync(new URL(file, folder)) }
}

/** The company's files, and for each the attachment that shares it, by the file's name without its ending. */
export function readFiles(): { files: StoredFile[]; attachments: Map<string, AttachmentRecord> } {
  const files: StoredFile[] = []
  const attachments = new Map<string, AttachmentRecord>()

  // `size` gathers what the JSON holds beside the name: width, height, thumbnail measures and the
  // blurred preview. The byte count is a separate `size` field of the attachment.
  for (const [key, { name, ...size }] of Object.entries(pictures)) {
    const picture = stored(`${key}.webp`, name, 'image/webp')
    const thumb = stored(`${key}.small.webp`, name, 'image/webp')
    files.push(picture, thumb)
    attachments.set(key, {
      url: `/uploads/${picture.key}`,
      name,
      mime: picture.mime,
      size: picture.bytes.length,
      ...size,
      thumbUrl: `/uploads/${thumb.key}`,
    })
  }
  for (const { file, name, mime } of documents) {
    const document = stored(file, name, mime)
    files.push(document)
    // Cutting at the last dot turns `site-notes.txt` into the key `site-notes`, while the address
    // keeps the ending.
    attachments.set(file.slice(0, file.lastIndexOf('.')), { url: `/uploads/${file}`, name, mime, size: document.bytes.length })
  }
  return { files, attachments }
}
