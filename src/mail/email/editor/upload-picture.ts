import { readPaste } from '~/foundation/files/pasted-files'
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

/** Uploads a picture for a body or a signature and gives the address that shows it. It says itself why it gives none. */
export async function uploadPicture(file: File, notify: Notify): Promise<string | undefined> {
  if (!isPicture(file)) {
    notify('이미지 파일만 넣을 수 있습니다', 'warn')
    return undefined
  }
  if (file.size > largeImageWarnBytes) notify('이미지가 큽니다(3MB↑) — 메일이 무거워질 수 있어요', 'warn')
  try {
    const { url } = await uploadChosenFile(file)
    return shownUploadAddress(url) ?? url
  } catch (failure) {
    notify(`이미지 업로드 실패: ${errorMessage(failure)}`, 'error')
    return undefined
  }
}
