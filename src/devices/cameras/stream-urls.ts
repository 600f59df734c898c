/** Puts the camera's login into the address of its stream; one that is there already stays, and so do WebSocket addresses. */
export function injectStreamCredentials(url: string, username?: string, password?: string): string {
  const [, scheme, rest = ''] = url.match(/^([a-z]+:\/\/)(.*)$/is) ?? []
  if (!username || !scheme || /^wss?:/i.test(scheme) || /^[^/?#]+@/.test(rest)) return url
  const login = encodeURIComponent(username) + (password ? `:${encodeURIComponent(password)}` : '')
  return `${scheme}${login}@${rest}`
}

/** For the screen: nobody reads the login over a shoulder. */
export function maskStreamCredentials(url: string): string {
  return url.replace(/^((?:rtsp|http)s?:\/\/)[^:@/]+:[^@]*@(?:[^/?#@]*@)*/i, '$1***:***@')
}

/**
 * The address without the login that somebody typed into it, also one whose password holds a "/" or "#" as it is. Digits
 * after the host are its port, not a password.
 */
export function withoutStreamCredentials(url: string): string {
  return url.replace(/^([a-z][a-z\d+.-]*:\/\/)(?:[^/?#]*@|[^:@/]+:(?!\d*[/?#])[^@]*@)/i, '$1')
}

/** The same for an address that is still being typed: of a login, the part after its colon is left out before its "@" is there. */
export function withoutTypedLogin(url: string): string {
  return withoutStreamCredentials(url).replace(/^([a-z][a-z\d+.-]*:\/\/[^:@/?#[]*):(?!\d*(?:[/?#]|$))[^@]*$/i, '$1')
}

export type StreamCodec = 'h264' | 'h265' | 'auto'

/** What the camera service is told of the codec that somebody typed. */
export function streamCodecOf(hint: string | undefined): StreamCodec {
  if (hint === 'h265' || hint === 'hevc') return 'h265'
  return hint === 'h264' ? 'h264' : 'auto'
}
