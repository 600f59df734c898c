/*
 * Reduces the HTML of a mail to listed tags, attributes and styles, and tells whether it refers to
 * pictures on the web. While sanitize walks the markup, markPicture replaces the source of each
 * picture by a data- mark from markOf; the rules then filter the result.
 */
import sanitize from 'sanitize-html'

const sides = (name: string) => ['', '-top', '-right', '-bottom', '-left'].map((side) => name + side)
/**
 * The first line yields 15 names, five for each of the three words; the split takes any white
 * space, so the list may run over several lines.
 */
const styleProperties = [
  ...['margin', 'padding', 'border'].flatMap(sides),
  ...`color background background-color font font-family font-size font-style font-weight line-height letter-spacing text-align
    text-decoration vertical-align white-space display width min-width max-width height border-collapse border-color border-radius
    list-style-type`.split(/\s+/),
]
/** Colours are the only functions, and nothing is escaped: so no value can load anything. */
const plainValue = /^(?:[^\\()]|\b(?:rgb|hsl)a?\([^\\()]*\))*$/i

/**
 * Attributes are filtered after the picture transform. The marks must therefore be listed for img,
 * while src is left out so that the original source is dropped.
 */
const rules: sanitize.IOptions = {
  allowedTags: [...sanitize.defaults.allowedTags, 'img', 'font', 'center', 'del', 'ins', 'strike'],
  nonTextTags: ['script', 'style', 'textarea', 'option', 'title'],
  allowedAttributes: {
    '*': ['style', 'align', 'valign', 'width', 'height', 'bgcolor', 'dir'],
    a: ['href', 'title'],
    img: ['alt', 'data-safe-src', 'data-ext-src', 'data-cid', 'data-cid-name'],
    font: ['color', 'face', 'size'],
    table: ['border', 'cellpadding', 'cellspacing'],
    td: ['colspan', 'rowspan'],
    th: ['colspan', 'rowspan'],
  },
  allowedSchemes: ['http', 'https', 'mailto', 'tel'],
  allowedStyles: { '*': Object.fromEntries(styleProperties.map((name) => [name, [plainValue]])) },
}

/** A picture keeps no source, only a mark of where it comes from: the client decides what is loaded. */
function markOf(source: string): sanitize.Attributes {
  if (/^data:image\/(png|jpeg|gif|webp);/i.test(source)) return { 'data-safe-src': source }
  if (/^https?:\/\//i.test(source)) return { 'data-ext-src': source }
  if (/^cid:/i.test(source)) return { 'data-cid': source.slice('cid:'.length) }
  // A source without a colon, such as "image001.png", is kept as a name. An empty one or one with
  // another scheme gets no mark.
  return /^[^:]+$/.test(source) ? { 'data-cid-name': source } : {}
}

export function cleanHtml(written: string): { html: string; hasRemoteImages: boolean } {
  // Set while sanitize runs, so it must be read only after that call has returned.
  let hasRemoteImages = false
  const markPicture: sanitize.Transformer = (tagName, attributes) => {
    const mark = markOf(attributes.src?.trim() ?? '')
    hasRemoteImages ||= 'data-ext-src' in mark
    // Marks that the mail brought along are dropped, so the only ones left come from markOf.
    const unmarked = Object.entries(attributes).filter(([name]) => !name.startsWith('data-'))
    return { tagName, attribs: { ...Object.fromEntries(unmarked), ...mark } }
  }
  const html = sanitize(written, { ...rules, transformTags: { img: markPicture } })
  return { html, hasRemoteImages }
}
