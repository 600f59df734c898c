import { outgoingFonts } from './fonts'
import { isHtmlBodyEmpty } from './plain-text'
import { findAttribute, replaceOpeningTags } from './tags'

// Mail programs ignore style sheets, so every element carries its own style.
const bodyFonts = outgoingFonts.map((name) => `'${name}'`).join()
const bodyStyle = `font-family:${bodyFonts},sans-serif;font-size:14px;color:#111;line-height:1.6`
const codeStyle = "font-family:'SFMono-Regular',Consolas,monospace;background:#f3f4f6"
const elementStyles = {
  p: 'margin:0',
  blockquote: 'border-left:3px solid #d1d5db;padding-left:1em;margin:0 0 0 .5em;color:#4b5563',
  pre: `${codeStyle};border-radius:6px;padding:.75em 1em;white-space:pre-wrap;margin:.5em 0`,
  code: `${codeStyle};border-radius:3px;padding:.1em .3em`,
}
const voidElementStyles = {
  hr: 'border:none;border-top:1px solid #e5e7eb;margin:1em 0',
  img: 'max-width:100%;height:auto',
}

const emptyParagraph = /(<p(?:\s[^<>]*)?>)(?:\s|&nbsp;|<br\s*\/?>)*<\/p>(\s*)/gi

/** The opening tag with this style before its own, whose declarations therefore win. */
function mergeInlineStyle(name: string, attributes: string, style: string): string {
  const own = findAttribute(attributes, 'style')
  if (!own) return `<${name}${attributes} style="${style}">`
  const others = (attributes.slice(0, own.start) + attributes.slice(own.end)).replace(/\s{2,}/g, ' ').trimEnd()
  return `<${name}${others} style="${style};${own.value.replaceAll('"', '&quot;')}">`
}

function stripTrailingEmptyParagraphs(html: string): string {
  let end = html.length
  for (const found of [...html.matchAll(emptyParagraph)].reverse()) {
    if (found.index + found[0].length !== end) break
    end = found.index
  }
  return html.slice(0, end)
}

const withoutClosingSlash = (attributes: string) => (attributes.endsWith('/') ? attributes.slice(0, -1).trimEnd() : attributes)

/** The editor's HTML as other people's mail programs are to show it; nothing for an empty body. */
export function styleOutgoingHtml(body: string): string {
  const content = stripTrailingEmptyParagraphs(body.trim())
  if (isHtmlBodyEmpty(content)) return ''
  // Without a break in it an empty line has no height.
  let html = content.replace(emptyParagraph, '$1<br></p>$2')
  for (const [name, style] of Object.entries(elementStyles)) {
    html = replaceOpeningTags(html, name, (attributes) => mergeInlineStyle(name, attributes, style))
  }
  for (const [name, style] of Object.entries(voidElementStyles)) {
    html = replaceOpeningTags(
      html,
      name,
      (attributes) => `${mergeInlineStyle(name, withoutClosingSlash(attributes), style).slice(0, -1)} />`,
    )
  }
  // A code block has the block's style only.
  return `<div style="${bodyStyle}">${html.replace(/(<pre\s[^<>]*>)\s*<code\s[^<>]*>/g, '$1<code>')}</div>`
}
