const parse = (text: string) => (URL.canParse(text) ? new URL(text) : undefined)

/** The one spelling of a page's address, by which duplicates are found. */
export function normalizeBookmarkUrl(typed: string): string {
  const trimmed = typed.trim()
  if (!trimmed) return trimmed
  const text = /^https?:\/\//i.test(trimmed) ? trimmed : `https://${trimmed}`
  const url = parse(text)
  if (!url) return text
  // Behind these, the address names a page of its own.
  if (!/^#[/!]/.test(url.hash)) url.hash = ''
  // Looking behind keeps a long run of slashes from being tried at each of them.
  url.pathname = url.pathname.replace(/(?<!\/)\/+$/, '')
  return url.href
}

async function sha1Hex(text: string): Promise<string> {
  const digest = await crypto.subtle.digest('SHA-1', new TextEncoder().encode(text))
  return Array.from(new Uint8Array(digest), (byte) => byte.toString(16).padStart(2, '0')).join('')
}

/** An address as a row holds it. */
export async function identifyPage(typed: string): Promise<{ url: string; url_hash: string }> {
  const url = normalizeBookmarkUrl(typed)
  return { url, url_hash: await sha1Hex(url) }
}

export const bookmarkHost = (address: string): string => parse(address)?.host ?? ''

export function defaultFaviconUrl(address: string): string | null {
  const url = parse(address)
  return url ? `${url.protocol}//${url.host}/favicon.ico` : null
}

export function bookmarkFallbackTitle(address: string): string {
  const url = parse(address)
  if (!url) return address
  return url.pathname === '/' ? url.host : url.host + url.pathname
}
