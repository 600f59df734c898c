import { resolveServerMediaUrl } from '~/foundation/server/media-url'
import { useAppStore } from '~/foundation/store/app-store'
import { escapeRegExp } from '~/foundation/text/escape-reg-exp'
import { serverBaseUrl } from '~/platform/bridge/host'
import { escapeMailHtml, findAttribute, replaceOpeningTags } from './tags'

/** The path of an uploaded file, whatever host, query or fragment stands around it. */
function uploadPathOf(source: string): string | undefined {
  const [path = ''] = source
    .trim()
    .replace(/^https?:\/\/[^/]*/i, '')
    .split(/[#?]/, 1)
  return path.startsWith('/uploads/') && !path.includes('..') ? path : undefined
}

const hostOf = (address: string) => /^\s*https?:\/\/([^/?#]*)/i.exec(address)?.[1]?.toLowerCase()

/** Other sites have a folder "/uploads/" too, and a picture pasted from there is not on our server. */
function ownUploadPath(source: string): string | undefined {
  const host = hostOf(source)
  const isOurs = !host || host === hostOf(useAppStore.getState().settings?.server_url || serverBaseUrl)
  return isOurs ? uploadPathOf(source) : undefined
}

/** A source stays as it is where `rewrite` gives nothing. */
function rewriteImageSources(html: string, rewrite: (source: string) => string | undefined): string {
  return replaceOpeningTags(html, 'img', (_attributes, tag) => {
    const source = findAttribute(tag, 'src')
    const rewritten = source && rewrite(source.value)
    if (!source || !rewritten) return tag
    const closingQuote = source.end - 1
    return tag.slice(0, closingQuote - source.value.length) + rewritten + tag.slice(closingQuote)
  })
}

/** Where the page loads an uploaded picture from: the server, with the client token. Nothing for any other source. */
export const shownUploadAddress = (source: string): string | undefined => resolveServerMediaUrl(uploadPathOf(source))

/** For HTML that is shown or edited here. */
export const absolutizeUploadImages = (html: string): string =>
  rewriteImageSources(html, (source) => resolveServerMediaUrl(ownUploadPath(source)))

/** A remote picture copied from the reader comes through our proxy; this is its own address, ready for an attribute. */
function proxiedAddress(source: string): string | undefined {
  const [, query] = /^[^?#]*\/api\/v1\/mail\/image-proxy\?([^#]*)/.exec(source.replaceAll('&amp;', '&')) ?? []
  const address = new URLSearchParams(query).get('url') ?? ''
  return /^https?:\/\//i.test(address) ? escapeMailHtml(address).replaceAll("'", '&#39;') : undefined
}

/** Cuts every query parameter that holds the token; a parameter behind it moves up to its separator. */
function withoutToken(html: string, token: string): string {
  const value = [token, encodeURIComponent(token)].map(escapeRegExp).join('|')
  const parameter = new RegExp(`(\\?|&amp;|&)[^\\s"'<>?&=#]+=(?:${value})(?![\\w%-])(&amp;|&(?!#?\\w+;))?`, 'g')
  const cut = html.replace(parameter, (_parameter, separator: string, following?: string) => (following ? separator : ''))
  return cut === html ? html : withoutToken(cut, token)
}

/** For HTML that is stored or sent: neither the client token nor, in a picture, the server's address may leave with it. */
export function relativizeUploadImages(html: string): string {
  const relative = rewriteImageSources(html, (source) => ownUploadPath(source) ?? proxiedAddress(source))
  const token = useAppStore.getState().settings?.client_token
  return token ? withoutToken(relative, token) : relative
}
