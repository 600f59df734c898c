export const webSchemes = ['http', 'https']
const usualSchemes = [...webSchemes, 'mailto', 'tel']
const scriptSchemes = ['javascript', 'vbscript', 'data']

/** Narrows what counts as a link. */
export interface LinkRule {
  /** Usually http, https, mailto and tel. Others could reach into the host. */
  schemes?: readonly string[]
  /** For a free text that is only sometimes an address: "www.firm.example" is then no link. */
  needsScheme?: boolean
}

/** Browsers skip white space and control characters in a scheme, so these must not hide it. */
function schemeOf(address: string): string | undefined {
  return /^([a-z][a-z\d+.-]*):/i.exec(address.replace(/[\s\p{Cc}]/gu, ''))?.[1]?.toLowerCase()
}

export const runsScript = (address: string): boolean => scriptSchemes.includes(schemeOf(address) ?? '')

const hostAndPort = /^[^:/]+:\d{1,5}([/?#]|$)/
const beginsWithHost = /^[^\s/\\?#]+([/?#]|$)/

/** Where a link that somebody else wrote leads; undefined when it is to be shown as plain text. */
export function linkAddress(written: string, { schemes = usualSchemes, needsScheme = false }: LinkRule = {}): string | undefined {
  const text = written.trim()
  if (runsScript(text)) return undefined
  const scheme = schemeOf(text)
  // "intranet:8080" only looks as if it had a scheme, while "tel:119" has one.
  if (scheme && (usualSchemes.includes(scheme) || !hostAndPort.test(text))) {
    return schemes.includes(scheme) && URL.canParse(text) ? text : undefined
  }
  if (needsScheme || !beginsWithHost.test(text)) return undefined
  return linkAddress(`https://${text}`, { schemes })
}

/** Opens a link that somebody else wrote outside this window; does nothing for what is no link. */
export function openLink(written: string, rule?: LinkRule): void {
  const address = linkAddress(written, rule)
  if (address) void api.openExternal(address)
}
