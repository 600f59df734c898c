import { fieldOf, type Read, recordOf } from '~/platform/bridge/json-fields'
import { readBlocks } from './blocks/records'

/** What a report's card hands to the viewer. */
export const readReportCard = recordOf({ slug: '', share_token: '', portal_base: '', title: '' })
export type SharedReport = Read<typeof readReportCard>

const readComponent = recordOf({ title: '', summary: '', blocks: readBlocks })
export type ReportComponent = Read<typeof readComponent>

/** What all blocks of a report need to reach their portal. */
export interface BlockContext {
  portalBase: string
  token: string
}

const baseOf = (portalBase: string) => portalBase.replace(/\/$/, '')

/** Straight from the portal, with the card's token: nothing of the messenger's session goes along. Null for an answer without a report. */
export async function fetchReport({ portal_base, slug, share_token }: SharedReport, signal?: AbortSignal): Promise<ReportComponent | null> {
  const address = `${baseOf(portal_base)}/api/components/${encodeURIComponent(slug)}/shared?token=${encodeURIComponent(share_token)}`
  const response = await fetch(address, { headers: { Accept: 'application/json' }, signal })
  if (!response.ok) throw new Error(`불러오기 실패 (${response.status})`)
  return fieldOf('component', readComponent)(await response.json()) ?? null
}

/** A path is the portal's, and its attachments need the token. */
export function resolveReportUrl(address: string, { portalBase, token }: BlockContext): string {
  if (!address.startsWith('/')) return address
  const needsToken = token && address.startsWith('/api/attachments/')
  return baseOf(portalBase) + address + (needsToken ? `${address.includes('?') ? '&' : '?'}ctoken=${encodeURIComponent(token)}` : '')
}

function embedAddressOf(name: string, portalBase: string): string {
  if (!name || !portalBase) return ''
  const path = name.startsWith('proto:') ? `/proto/${name.slice('proto:'.length)}/` : `/embed/diagram/${encodeURIComponent(name)}`
  return baseOf(portalBase) + path
}

/**
 * How a live component is framed; not at all unless it is a web page. One of this page's own origin is kept apart from
 * it, or it would run with the user's session.
 */
export function frameOf({ embedUrl, name }: { embedUrl: string; name: string }, portalBase: string, page: string) {
  const written = embedUrl || embedAddressOf(name, portalBase)
  if (!written || !URL.canParse(written, page)) return undefined
  const { href, protocol, origin } = new URL(written, page)
  if (protocol !== 'http:' && protocol !== 'https:') return undefined
  const isOwn = origin === new URL(page).origin
  return { address: href, sandbox: `allow-scripts ${isOwn ? '' : 'allow-same-origin '}allow-popups allow-forms` }
}
