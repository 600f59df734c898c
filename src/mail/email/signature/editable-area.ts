import { type Picture, writtenPicture } from '../editor/upload-picture'
import { escapeMailHtml } from '../outgoing/tags'
import { readStoredHtml, showStoredHtml, waitingPicture } from './stored-html'

export type EditableArea = ReturnType<typeof openEditableArea>

/**
 * A header or signature is edited with the browser's own commands: unlike the body's editor they leave alone what they
 * don't know, such as the tables of a pasted company signature.
 */
export function openEditableArea(element: HTMLElement, storedHtml: string) {
  let remembered: Range | undefined
  showStoredHtml(element, storedHtml)
  /** Older signatures hold some that stay as they are. */
  const storedPictures = new WeakSet(element.querySelectorAll('img'))
  /** Where the pictures of pasted texts stand until they are uploaded. */
  const waiting = new WeakMap<Picture, HTMLImageElement>()

  /** Questions and file choosers take the selection away. */
  function rememberSelection() {
    const selection = getSelection()
    const range = selection?.rangeCount ? selection.getRangeAt(0) : undefined
    if (range && element.contains(range.commonAncestorContainer)) remembered = range.cloneRange()
  }

  function restoreSelection() {
    element.focus()
    const selection = getSelection()
    if (remembered) {
      selection?.removeAllRanges()
      selection?.addRange(remembered)
    } else {
      selection?.selectAllChildren(element)
      selection?.collapseToEnd()
    }
  }

  function run(command: string, value?: string) {
    if (!element.isConnected) return
    restoreSelection()
    document.execCommand(command, false, value)
  }

  return {
    element,
    rememberSelection,
    restoreSelection,
    toggleBold: () => run('bold'),
    link: (address: string) => run('createLink', address),
    /** The pictures that have come written out in a text, under addresses that many mail programs don't show, or none. */
    takeWrittenPictures(): Picture[] {
      const pictures: Picture[] = []
      const written = `img:is([src^="data:"], [src^="blob:"]):not([data-ext-src], [${waitingPicture}])`
      for (const image of element.querySelectorAll<HTMLImageElement>(written)) {
        if (storedPictures.has(image)) continue
        // Of those that are left out, "redo" would bring back the element.
        image.setAttribute(waitingPicture, '')
        const picture = writtenPicture(image.src)
        if (picture) {
          waiting.set(picture, image)
          pictures.push(picture)
        } else image.remove()
      }
      return pictures
    },
    /** Answers false for a picture that came with no text. Without an address it is taken out. */
    settleWrittenPicture(picture: Picture, address: string | undefined): boolean {
      const image = waiting.get(picture)
      if (!image) return false
      image.removeAttribute(waitingPicture)
      if (address) image.src = address
      else image.remove()
      return true
    },
    insertImage(source: string, fileName: string) {
      const alt = escapeMailHtml(fileName.replaceAll('"', '') || 'image')
      const html = `<img src="${escapeMailHtml(source)}" alt="${alt}" style="max-width:220px;height:auto">`
      const inFocus = document.activeElement
      const isElsewhere = inFocus !== element && inFocus?.matches('input, textarea, [contenteditable]')
      if (!remembered || !isElsewhere) return run('insertHTML', html)
      // Whoever has gone on to another field while the picture was on its way keeps writing there.
      remembered.collapse()
      remembered.insertNode(remembered.createContextualFragment(html))
      remembered.collapse()
    },
    clear() {
      remembered = undefined
      element.replaceChildren()
    },
    htmlToStore: () => readStoredHtml(element),
  }
}
