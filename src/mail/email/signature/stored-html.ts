import { absolutizeUploadImages } from '../outgoing/upload-images'

const actingElements = 'script, iframe, object, embed, base, meta, link'
const proseAttributes = ['alt', 'title']

function canAct(name: string, value: string): boolean {
  if (name.startsWith('on')) return true
  // Browsers skip blanks and control characters in a scheme; an SVG animation lists several addresses.
  return !proseAttributes.includes(name) && /(^|;)javascript:/i.test(value.replace(/[\s\p{Cc}]/gu, ''))
}

/**
 * Shows a stored header or signature in an element of the page, without what could act there. The cleaned nodes are moved
 * in as they are: written out and parsed again, they could come to mean something else.
 */
export function showStoredHtml(host: HTMLElement, html: string): void {
  const inert = document.createElement('template')
  inert.innerHTML = absolutizeUploadImages(html)
  // From the prototype, since the fields of a form hide its members of the same name.
  const { remove, getAttributeNames, getAttribute, removeAttribute } = Element.prototype
  for (const element of inert.content.querySelectorAll(actingElements)) remove.call(element)
  for (const element of inert.content.querySelectorAll('*')) {
    for (const name of getAttributeNames.call(element)) {
      if (canAct(name.toLowerCase(), getAttribute.call(element, name) ?? '')) removeAttribute.call(element, name)
    }
  }
  host.replaceChildren(inert.content)
}
