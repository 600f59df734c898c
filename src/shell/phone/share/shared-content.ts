import type { Unsubscribe } from '~/platform/bridge/events'
import { fieldsOf, plainFileName, textOf } from '~/platform/bridge/json-fields'
import { convertFileSrc, getNativePlugin } from '~/platform/bridge/phone-shell'

export interface SharedFile {
  /** On the phone, not for the page. */
  path: string
  name: string
  mime: string
  /** In bytes. */
  size: number
}

/** What another app of the phone hands over. */
export interface SharedContent {
  text: string
  files: SharedFile[]
  /** Files the phone left out because of their size, and those beyond the number it takes. */
  skipped_oversize: number
  skipped_overcount: number
}

const countOf = (value: unknown) => (typeof value === 'number' ? value : 0)

function readFile(value: unknown): SharedFile[] {
  const { path, name, mime, size } = fieldsOf(value)
  if (typeof path !== 'string') return []
  return [{ path, name: plainFileName(name) || 'file', mime: textOf(mime) ?? '', size: countOf(size) }]
}

function readShare(value: unknown): SharedContent {
  const { text, files, skipped_oversize, skipped_overcount } = fieldsOf(value)
  return {
    text: textOf(text) ?? '',
    files: Array.isArray(files) ? files.flatMap(readFile) : [],
    skipped_oversize: countOf(skipped_oversize),
    skipped_overcount: countOf(skipped_overcount),
  }
}

/** What was shared before the app could listen, such as the share that started it. */
export async function readPendingShare(): Promise<SharedContent | null> {
  try {
    const answer = await getNativePlugin('ParloraShare')?.getPendingShare()
    const share = readShare(answer?.share)
    return share.text || share.files.length ? share : null
  } catch {
    return null
  }
}

export function subscribeShareReceived(receive: (share: SharedContent) => void): Unsubscribe {
  let isEnded = false
  const subscription = getNativePlugin('ParloraShare')?.addListener('shareReceived', (share) => {
    if (!isEnded) receive(readShare(share))
  })
  // A shell may hand the handle over later, also after the subscription has ended.
  const handle = Promise.resolve(subscription).catch(() => undefined)
  return () => {
    isEnded = true
    void handle.then((listener) => listener?.remove())
  }
}

export const sharedFileUrl = ({ path }: SharedFile): string => convertFileSrc(path)

/** The file itself. Its bytes stay where the browser keeps them, since a video may be larger than the page's memory. */
export async function readSharedFile(file: SharedFile): Promise<File> {
  const response = await fetch(sharedFileUrl(file))
  if (!response.ok) throw new Error(`공유 파일을 읽지 못했습니다 (${response.status})`)
  return new File([await response.blob()], file.name, { type: file.mime || 'application/octet-stream' })
}
