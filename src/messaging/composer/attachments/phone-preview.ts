import { withMediaToken } from '~/foundation/server/media-url'

/** The address that shows the picture. The user's token goes along to the user's own server only. */
export function previewAddress(url: string, serverUrl: string, clientToken: string): string {
  if (!/^https?:/i.test(url)) return withMediaToken(url, serverUrl, clientToken)
  if (!URL.canParse(url) || !URL.canParse(serverUrl)) return url
  const address = new URL(url)
  if (address.origin !== new URL(serverUrl).origin) return url
  address.searchParams.set('token', clientToken)
  return address.href
}

/** Nothing when the settings cannot be read; the file can be sent without its preview. */
export async function receivedPreviewUrl(url: string): Promise<string | undefined> {
  try {
    const { server_url, client_token } = await api.getSettings()
    return previewAddress(url, server_url ?? '', client_token ?? '')
  } catch {
    return undefined
  }
}
