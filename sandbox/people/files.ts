import { readFileSync } from 'node:fs'
import type { AttachmentRecord } from '~/platform/bridge/records'
import pictures from './files/pictures.json' with { type: 'json' }
import type { StoredFile } from './types'

const folder = new URL('./files/', import.meta.url)

/** What the pictures are called where people share them; those without a name here are portraits. */
const pictureNames: Partial<Record<keyof typeof pictures, string>> = {
  'aquarium-wall': '수족관 벽 연출.webp',
  'booking-page': '예약 화면 전체.webp',
  'console-error': '재생기 로그.webp',
  'entrance-photo': '입구 현장 합성.webp',
  'floor-plan': '성수 1층 배치도.webp',
  'guide-map': '2관 세로 안내.webp',
  'lunch-noodles': 'IMG_4821.webp',
  'misty-morning': '강릉 가는 길.webp',
  'pier-dusk': '뚝섬 선착장 저녁.webp',
  'poster-a': '성수 포스터 A안.webp',
  'poster-b': '성수 포스터 B안.webp',
  'queue-screen': '내과 대기 화면.webp',
  'river-run': 'IMG_5107.webp',
  'type-specimen': '안내 글자와 색.webp',
  'visitors-chart': '시간대별 관람객.webp',
  whiteboard: '화면 운영 흐름.webp',
}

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

  for (const [key, size] of Object.entries(pictures)) {
    const name = Object.entries(pictureNames).find(([picture]) => picture === key)?.[1] ?? `${key}.webp`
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
    attachments.set(file.slice(0, file.lastIndexOf('.')), { url: `/uploads/${file}`, name, mime, size: document.bytes.length })
  }
  return { files, attachments }
}
