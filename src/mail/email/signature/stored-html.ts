import { absolutizeUploadImages, copiedPictureAddress, relativizeUploadImages } from '../outgoing/upload-images'

const actingElements = 'script, iframe, object, embed, base, meta, link'
const proseAttributes = ['alt', 'title']

function canAct(name: string, value: string): boolean {
  if (name.startsWith('on')) return true
  // Browsers skip blanks and control characters in a scheme; an SVG animation lists several addresses.
  return !proseAttributes.includes(name) && /(^|;)javascript:/i.test(value.replace(/[\s\p{Cc}]/gu, ''))
}

/** Holds a style sheet's own text while the page has the confined one. */
const writtenRules = 'data-written-rules'

/** A style sheet would dress the whole page. It is parsed first, so that no stray brace ends its scope. */
function confine(style: Element): void {
  const sheet = new CSSStyleSheet()
  sheet.replaceSync(style.textContent)
  // Fonts, animations and the like are defined for the page, wherever they stand.
  const rules = [...sheet.cssRules].filter((rule) => rule instanceof CSSStyleRule || rule instanceof CSSMediaRule)
  style.setAttribute(writtenRules, style.textContent)
  style.textContent = `@scope (.stored-mail-html) { ${rules.map(({ cssText }) => cssText).join(' ')} }`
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
  for (const style of inert.content.querySelectorAll('style')) confine(style)
  host.replaceChildren(inert.content)
}

/** Marks a picture that is still on its way to the server. */
export const waitingPicture = 'data-waiting'

/** What the element shows, as it is to be stored. */
export function readStoredHtml(host: HTMLElement): string {
  const copy = document.implementation.createHTMLDocument().importNode(host, true)
  for (const style of copy.querySelectorAll(`style[${writtenRules}]`)) {
    style.textContent = style.getAttribute(writtenRules)
    style.removeAttribute(writtenRules)
  }
  for (const image of copy.querySelectorAll(`img[${waitingPicture}]`)) image.remove()
  for (const image of copy.querySelectorAll('img[src][data-ext-src]')) {
    image.setAttribute('src', copiedPictureAddress(image) ?? '')
    image.removeAttribute('data-ext-src')
  }
  return relativizeUploadImages(copy.innerHTML).trim()
}
