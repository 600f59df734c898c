import { resolveServerMediaUrl } from '~/foundation/server/media-url'
import { withoutToken } from '~/foundation/server/without-token'
import { useAppStore } from '~/foundation/store/app-store'
import { serverBaseUrl } from '~/platform/bridge/host'
import type { AppSettings } from '~/platform/bridge/records'
import { escapeMailHtml, findAttribute, replaceOpeningTags } from './tags'

/** The path of an uploaded file, whatever host, query or fragment stands around it. */
function uploadPathOf(source: string): string | undefined {
  const [path = ''] = source
    .trim()
    .replace(/^https?:\/\/[^/]*/i, '')
    .split(/[#?]/, 1)
  return path.startsWith('/uploads/') && !path.includes('..') ? path : undefined
}

/** Where the server is and what signs the user in there. */
type ServerAccess = Pick<AppSettings, 'server_url' | 'client_token'>

const storedAccess = (): ServerAccess | null => useAppStore.getState().settings

const hostOf = (address = '') => /^\s*https?:\/\/([^/?#]*)/i.exec(address)?.[1]?.toLowerCase()

/**
 * Other sites have a folder "/uploads/" too, and a picture pasted from there is not on our server. That has several names,
 * since the page may come from another one than the settings say.
 */
function ownUploadPath(source: string, access: ServerAccess | null): string | undefined {
  const host = hostOf(source)
  const isOurs = !host || [access?.server_url, serverBaseUrl, globalThis.location?.origin].some((address) => hostOf(address) === host)
  return isOurs ? uploadPathOf(source) : undefined
}

/** A source stays as it is where `rewrite` gives nothing. */
export function rewriteImageSources(html: string, rewrite: (source: string, tag: string) => string | undefined): string {
  return replaceOpeningTags(html, 'img', (_attributes, tag) => {
    const source = findAttribute(tag, 'src')
    const rewritten = source && rewrite(source.value, tag)
    if (!source || !rewritten) return tag
    const closingQuote = source.end - 1
    return tag.slice(0, closingQuote - source.value.length) + rewritten + tag.slice(closingQuote)
  })
}

/** Where the page loads an uploaded picture from: the server, with the client token. Nothing for any other source. */
export const shownUploadAddress = (source: string): string | undefined => resolveServerMediaUrl(uploadPathOf(source))

/** The same for a picture that may come from elsewhere. */
const ownUploadAddress = (source: string) => resolveServerMediaUrl(ownUploadPath(source, storedAccess()))

/** For HTML that is shown or edited here. */
export const absolutizeUploadImages = (html: string): string => rewriteImageSources(html, ownUploadAddress)

/** Copied pictures leave without the token, and need it again where they are pasted. */
export function showPastedUploads(host: HTMLElement): void {
  for (const image of host.querySelectorAll('img')) {
    const source = image.getAttribute('src') ?? ''
    const address = ownUploadAddress(source)
    if (address && address !== source) image.src = address
  }
}

const webAddress = (address: string | null) => (address && /^https?:\/\//i.test(address) ? address : undefined)

/** The own address of a picture that is shown through our proxy. */
function proxiedAddress(source: string): string | undefined {
  const [, query] = /^[^?#]*\/api\/v1\/mail\/image-proxy\?([^#]*)/.exec(source.replaceAll('&amp;', '&')) ?? []
  return webAddress(new URLSearchParams(query).get('url'))
}

/**
 * The own address of a remote picture that was copied from the reader, which shows it from one that ends with the mail, or
 * from a mail being written.
 */
export const copiedPictureAddress = (image: Element): string | undefined =>
  webAddress(image.getAttribute('data-ext-src')) ?? proxiedAddress(image.getAttribute('src') ?? '')

/** For HTML that is stored or sent: neither the client token nor, in a picture, the server's address may leave with it. */
export function relativizeUploadImages(html: string, access = storedAccess()): string {
  const relative = rewriteImageSources(html, (source) => {
    const address = proxiedAddress(source)
    return ownUploadPath(source, access) ?? (address && escapeMailHtml(address).replaceAll("'", '&#39;'))
  })
  return withoutToken(relative, access?.client_token ?? '')
}
