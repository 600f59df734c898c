import { fromBase64 } from '~/foundation/files/base64'
import { pastedPictureName, readPaste } from '~/foundation/files/pasted-files'
import { errorMessage } from '~/platform/bridge/errors'
import type { Notify } from '../notify'
import { uploadChosenFile } from '../outgoing/upload-file'
import { shownUploadAddress } from '../outgoing/upload-images'

const largeImageWarnBytes = 3 * 1024 ** 2

export const isPicture = (file: File): boolean => file.type.toLowerCase().startsWith('image/')

/** A picture copied from a web page comes with HTML that is nothing but that picture, and in some browsers with its address. */
const isPictureAlone = (html: string) => /<img/i.test(html) && !new DOMParser().parseFromString(html, 'text/html').body.textContent.trim()

/** Whether the text is what is to be pasted, also where a picture lies beside it, as spreadsheets add one of the copied cells. */
export const bringsText = (data: DataTransfer): boolean => readPaste(data).hasText && !isPictureAlone(data.getData('text/html'))

/** Formats whose files begin with their size. */
const sizeReaders: Record<string, (head: DataView) => [width: number, height: number]> = {
  'image/gif': (head) => [head.getUint16(6, true), head.getUint16(8, true)],
  'image/png': (head) => [head.getUint32(16), head.getUint32(20)],
}

/** Some have to be fetched first. */
export type Picture = File | Promise<File>

async function fetchPicture(address: string): Promise<File> {
  const data = await (await fetch(address)).blob()
  return new File([data], pastedPictureName(data.type), { type: data.type })
}

/**
 * The picture that a text holds itself, as a data address, or in WebKit as one of this page. Nothing for a data address of a
 * pixel or two, by which mails keep distances or count their readers, nor for SVG, which hardly any mail program shows.
 */
export function writtenPicture(address: string): Picture | undefined {
  if (address.startsWith(`blob:${location.origin}/`)) {
    const picture = fetchPicture(address)
    // Its upload tells of a failure.
    picture.catch(() => undefined)
    return picture
  }
  const [start = '', type = ''] = /^data:(image\/(?!svg)[^;,]+)[^,]*;base64,/i.exec(address) ?? []
  if (!type) return undefined
  try {
    const data = fromBase64(address.slice(start.length))
    const size = sizeReaders[type.toLowerCase()]?.(new DataView(data.buffer))
    return size && Math.max(...size) <= 2 ? undefined : new File([data], pastedPictureName(type), { type })
  } catch {
    // It is cut off or no picture at all.
    return undefined
  }
}

/** Uploads a picture for a body or a signature and gives the address that shows it. It says itself why it gives none. */
export async function uploadPicture(picture: Picture, notify: Notify): Promise<string | undefined> {
  try {
    const file = await picture
    if (!isPicture(file)) {
      notify('이미지 파일만 넣을 수 있습니다', 'warn')
      return undefined
    }
    if (file.size > largeImageWarnBytes) notify('이미지가 큽니다(3MB↑) — 메일이 무거워질 수 있어요', 'warn')
    const { url } = await uploadChosenFile(file)
    return shownUploadAddress(url) ?? url
  } catch (failure) {
    notify(`이미지 업로드 실패: ${errorMessage(failure)}`, 'error')
    return undefined
  }
}
