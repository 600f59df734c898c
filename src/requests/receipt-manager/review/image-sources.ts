import { useEffect, useEffectEvent } from 'react'
import { pastedPictureName, readPaste } from '~/foundation/files/pasted-files'
import type { PhoneFile } from '~/foundation/phone-upload/phone-pickup'
import { receiptMediaUrl } from '../service'

const isImageType = (type: string) => type.startsWith('image/')

const namedAsPasted = (image: Blob, type: string) => new File([image], pastedPictureName(type), { type: image.type })

/** The first image on the clipboard, if there is one. */
export async function readClipboardImage(): Promise<File | undefined> {
  for (const item of await navigator.clipboard.read()) {
    const type = item.types.find(isImageType)
    if (type) return namedAsPasted(await item.getType(type), type)
  }
  return undefined
}

/** Hands over an image that is pasted anywhere in the window, unless a message field or the like has taken it. */
export function usePastedImage(active: boolean, onImage: (image: File) => void): void {
  const onPaste = useEffectEvent(({ clipboardData, defaultPrevented }: ClipboardEvent) => {
    if (defaultPrevented || !clipboardData) return
    // A spreadsheet's cells come with a picture of themselves.
    const { files, hasText } = readPaste(clipboardData)
    const image = hasText ? undefined : files.find(({ type }) => isImageType(type))
    if (image) onImage(image.name ? image : namedAsPasted(image, 'image/png'))
  })
  useEffect(() => {
    if (!active) return
    window.addEventListener('paste', onPaste)
    return () => window.removeEventListener('paste', onPaste)
  }, [active])
}

export async function downloadPhoneFile({ url, name }: PhoneFile): Promise<File> {
  const answer = await fetch(receiptMediaUrl(url))
  if (!answer.ok) throw new Error(`이미지 로드 ${answer.status}`)
  const image = await answer.blob()
  return new File([image], name || 'mobile-receipt.png', { type: image.type })
}
