import { useAppStore } from '~/foundation/store/app-store'
import { escapeRegExp } from '~/foundation/text/escape-reg-exp'

const ownToken = () => useAppStore.getState().settings?.client_token ?? ''

/**
 * Cuts every query parameter that holds the token which signs the user in, from HTML or text; a parameter behind it moves up
 * to its separator.
 */
export function withoutToken(html: string, token = ownToken()): string {
  if (!token) return html
  const value = [token, encodeURIComponent(token)].map(escapeRegExp).join('|')
  const parameter = new RegExp(`(\\?|&amp;|&)[^\\s"'<>?&=#]+=(?:${value})(?![\\w%-])(&amp;|&(?!#?\\w+;))?`, 'g')
  const cut = html.replace(parameter, (_parameter, separator: string, following?: string) => (following ? separator : ''))
  return cut === html ? html : withoutToken(cut, token)
}
