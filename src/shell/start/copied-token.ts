import { withoutToken } from '~/foundation/server/without-token'

/**
 * The addresses of pictures and files hold the token that signs the user in. Whoever pasted them elsewhere would give it
 * away, so it is cut out of what is copied, cut or dragged. To be called before anything is shown.
 */
export function keepTokenFromCopies(): void {
  // Last of all, when an editor has written what it copies.
  for (const kind of ['copy', 'cut', 'dragstart'] as const) window.addEventListener(kind, cutToken)
}

function cutToken(event: ClipboardEvent | DragEvent): void {
  const transfer = 'clipboardData' in event ? event.clipboardData : event.dataTransfer
  if (!transfer) return
  // The browser writes what is dragged before it tells of it, and what is copied only afterwards.
  const isWritten = event.defaultPrevented || event.type === 'dragstart'
  const texts = isWritten ? transfer.types.map((type) => [type, transfer.getData(type)] as const) : selectedTexts()
  const cleaned = texts.map(([type, text]) => [type, withoutToken(text)] as const)
  if (cleaned.every(([, text], index) => text === texts[index]?.[1])) return
  for (const [type, text] of cleaned) if (text) transfer.setData(type, text)
  if (isWritten) return
  event.preventDefault()
  if (event.type === 'cut') document.execCommand('delete')
}

function selectedTexts(): (readonly [type: string, text: string])[] {
  const selection = getSelection()
  if (!selection || selection.isCollapsed) return []
  const range = selection.getRangeAt(0).cloneRange()
  // Firefox divides the selection at whatever can't be selected.
  const last = selection.getRangeAt(selection.rangeCount - 1)
  range.setEnd(last.endContainer, last.endOffset)
  // Its pictures load nothing.
  const inert = document.implementation.createHTMLDocument()
  inert.body.append(selectedPart(range.commonAncestorContainer, range, inert))
  return [
    ['text/html', inert.body.innerHTML],
    ['text/plain', selection.toString()],
  ]
}

/** A copy as the browser makes it: with its lines, and without what is hidden or can't be selected. */
function selectedPart(node: Node, range: Range, inert: Document): Node | string {
  if (!range.intersectsNode(node)) return ''
  if (node instanceof Text) {
    const end = node === range.endContainer ? range.endOffset : undefined
    return node.data.slice(node === range.startContainer ? range.startOffset : 0, end)
  }
  const copy = inert.importNode(node)
  if (!(copy instanceof Element)) return ''
  if (node instanceof HTMLElement && copy instanceof HTMLElement) {
    const { display, flexDirection, gap, whiteSpace, webkitUserSelect } = getComputedStyle(node)
    if (display === 'none' || webkitUserSelect === 'none') return ''
    Object.assign(copy.style, { display, flexDirection, gap, whiteSpace })
  }
  copy.append(...[...node.childNodes].map((child) => selectedPart(child, range, inert)))
  return copy
}
