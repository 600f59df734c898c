import { withoutToken } from '~/foundation/server/without-token'

/**
 * The addresses of pictures and files hold the token that signs the user in. Whoever pasted them elsewhere would give it
 * away, so it is cut out of what is copied, cut or dragged, and of an address that is pasted here. To be called before
 * anything is shown.
 */
export function keepTokenFromCopies(): void {
  // Last of all, when an editor has written what it copies or taken what is pasted.
  for (const kind of ['copy', 'cut', 'dragstart'] as const) window.addEventListener(kind, cutToken)
  window.addEventListener('paste', pasteWithoutToken)
  // Dialogs let none of these out.
  window.addEventListener('contextmenu', hidePictureAddress, { capture: true })
}

function cutToken(event: ClipboardEvent | DragEvent): void {
  const transfer = 'clipboardData' in event ? event.clipboardData : event.dataTransfer
  if (!transfer) return
  // The browser writes what is dragged before it tells of it, and what is copied only afterwards.
  const isWritten = event.defaultPrevented || event.type === 'dragstart'
  const texts = isWritten ? transfer.types.map((type) => [type, transfer.getData(type)] as const) : selectedTexts(event.type)
  const cleaned = texts.map(([type, text]) => [type, withoutToken(text)] as const)
  if (cleaned.every(([, text], index) => text === texts[index]?.[1])) return
  for (const [type, text] of cleaned) if (text) transfer.setData(type, text)
  if (isWritten) return
  event.preventDefault()
  if (event.type === 'cut') document.execCommand('delete')
}

/** The browser's "copy image address" can't be kept from writing it. Formatted texts are cleaned when they leave. */
function pasteWithoutToken(event: ClipboardEvent): void {
  const field = event.target
  if (event.defaultPrevented || !(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) return
  const text = event.clipboardData?.getData('text/plain') ?? ''
  const cleaned = withoutToken(text)
  // A field of the type "email" knows no selection.
  if (cleaned === text || field.selectionStart === null) return
  event.preventDefault()
  // Setting the selection makes this a step of its own for "undo", as a paste is.
  field.setSelectionRange(field.selectionStart, field.selectionEnd)
  document.execCommand('insertText', false, cleaned)
  field.setSelectionRange(field.selectionStart, field.selectionEnd)
}

/**
 * Chromium's "copy image" writes down what stands in the picture's `src`, and tells nobody. While its menu is open, the
 * picture is shown from `srcset`.
 */
function hidePictureAddress({ target }: MouseEvent): void {
  // Editors read their pictures from the page.
  if (!(target instanceof HTMLImageElement) || target.closest('[contenteditable]') || withoutToken(target.src) === target.src) return
  target.srcset = target.src
  target.removeAttribute('src')
  const menu = new AbortController()
  const giveBack = () => {
    menu.abort()
    if (!target.hasAttribute('src')) target.src = target.srcset
    target.removeAttribute('srcset')
  }
  for (const kind of ['pointerdown', 'keydown', 'copy']) window.addEventListener(kind, giveBack, { capture: true, signal: menu.signal })
}

function selectedTexts(action: string): (readonly [type: string, text: string])[] {
  const selection = getSelection()
  if (!selection || selection.isCollapsed) return []
  const range = selection.getRangeAt(0).cloneRange()
  // Firefox divides the selection at whatever can't be selected.
  const last = selection.getRangeAt(selection.rangeCount - 1)
  range.setEnd(last.endContainer, last.endOffset)
  // Its pictures load nothing.
  const inert = document.implementation.createHTMLDocument()
  const around = range.commonAncestorContainer
  const text = range.toString().trim()
  const isWholeCopy = action === 'copy' && text && text === around.textContent?.trim()
  // An editor keeps its own box, and that of a line or paragraph too, unless all its text is copied.
  const kept = isWholeCopy ? '[contenteditable]' : '[contenteditable], [contenteditable] :is(div, p, li)'
  if (around instanceof Element && around.matches(kept)) {
    inert.body.append(...selectedContent(around, range, inert))
  } else {
    // Cells are lost without their table, and so are the items of a list.
    const holder = around instanceof Element && around.matches('li, tbody, thead, tfoot, tr') && around.closest('ul, ol, table')
    inert.body.append(selectedPart(holder || around, range, inert))
  }
  return [
    ['text/html', inert.body.innerHTML],
    ['text/plain', selection.toString()],
  ]
}

const selectedContent = (node: Node, range: Range, inert: Document) =>
  [...node.childNodes].map((child) => selectedPart(child, range, inert))

/**
 * A copy as the browser makes it: with its lines, and without what is hidden or can't be selected. What an editor holds is
 * pasted as it was written.
 */
function selectedPart(node: Node, range: Range, inert: Document): Node | string {
  if (!range.intersectsNode(node)) return ''
  if (node instanceof Text) {
    const end = node === range.endContainer ? range.endOffset : undefined
    return node.data.slice(node === range.startContainer ? range.startOffset : 0, end)
  }
  const copy = inert.importNode(node)
  if (!(copy instanceof Element)) return ''
  if (node instanceof HTMLElement && copy instanceof HTMLElement && !node.isContentEditable) {
    const { display, flexDirection, gap, whiteSpace, webkitUserSelect } = getComputedStyle(node)
    if (display === 'none' || webkitUserSelect === 'none') return ''
    Object.assign(copy.style, { display, flexDirection, gap, whiteSpace })
  }
  copy.append(...selectedContent(node, range, inert))
  return copy
}
