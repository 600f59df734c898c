/*
 * HTML is rewritten as text here. Some of it comes from strangers and by the megabyte, so every search in this room takes
 * linear time: a pattern such as /<[^>]*>/ alone would start anew at each of a million "<".
 */

export function escapeMailHtml(text: string): string {
  return text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;').replaceAll('"', '&quot;')
}

/** Where the tag ends whose attributes begin at `from`; a ">" in a quoted value does not end it. */
function tagEnd(html: string, from: number): number | undefined {
  const valueOrEnd = /=\s*(?:"[^"]*"|'[^']*')|>/g
  valueOrEnd.lastIndex = from
  for (let found = valueOrEnd.exec(html); found; found = valueOrEnd.exec(html)) {
    if (found[0] === '>') return found.index
  }
  return undefined
}

/** Replaces every opening tag of this name. `attributes` is all that stands between the name and the ">". */
export function replaceOpeningTags(html: string, name: string, replace: (attributes: string, tag: string) => string): string {
  const opening = new RegExp(`<${name}(?=[\\s/>])`, 'gi')
  let result = ''
  let copied = 0
  for (let found = opening.exec(html); found; found = opening.exec(html)) {
    const end = tagEnd(html, opening.lastIndex)
    if (end === undefined) break
    result += html.slice(copied, found.index) + replace(html.slice(opening.lastIndex, end), html.slice(found.index, end + 1))
    copied = end + 1
    opening.lastIndex = copied
  }
  return result + html.slice(copied)
}

export function removeTags(html: string): string {
  const afterLastTag = html.lastIndexOf('>') + 1
  return html.slice(0, afterLastTag).replace(/<[^>]*>/g, '') + html.slice(afterLastTag)
}

interface QuotedAttribute {
  value: string
  /** Where the attribute begins, and where it ends: behind the closing quotation mark. */
  start: number
  end: number
}

/** The first attribute of this name with a value in quotation marks. What only stands inside another's value is none. */
export function findAttribute(tag: string, name: string): QuotedAttribute | undefined {
  for (const found of tag.matchAll(/([^\s"'=/]+)(?:\s*=\s*("[^"]*"|'[^']*'))?/g)) {
    const [whole, foundName, quoted] = found
    if (quoted && foundName?.toLowerCase() === name)
      return { value: quoted.slice(1, -1), start: found.index, end: found.index + whole.length }
  }
  return undefined
}
