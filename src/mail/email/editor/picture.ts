import { Image } from '@tiptap/extension-image'
import { copiedPictureAddress } from '../outgoing/upload-images'
import { mailApi } from '../service'

const copiedPicture = 'img[src][data-ext-src]'

/** Copied from the reader, a picture comes through our proxy again; it leaves with its own address. */
function sourceOf(image: HTMLElement): string | null {
  const address = copiedPictureAddress(image)
  return address ? (mailApi().imageProxyUrl?.(address) ?? address) : image.getAttribute('src')
}

export const mailPicture = Image.extend({
  addAttributes() {
    return { ...this.parent?.(), src: { default: null, parseHTML: sourceOf } }
  },
  parseHTML() {
    return [{ tag: copiedPicture }, ...(this.parent?.() ?? [])]
  },
}).configure({ resize: { enabled: true, minWidth: 40, minHeight: 24, alwaysPreserveAspectRatio: true } })
