import { escapeMailHtml } from '../outgoing/tags'
import { readStoredHtml, showStoredHtml } from './stored-html'

export type EditableArea = ReturnType<typeof openEditableArea>

/**
 * A header or signature is edited with the browser's own commands: unlike the body's editor they leave alone what they
 * don't know, such as the tables of a pasted company signature.
 */
export function openEditableArea(element: HTMLElement, storedHtml: string) {
  let remembered: Range | undefined
  showStoredHtml(element, storedHtml)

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
