/*
 * Posts an SDP offer to a media server and turns every outcome, also a refusal, a timeout or a
 * network failure, into an SdpAnswer instead of a rejection.
 */
import type { SdpAnswer } from '~/platform/bridge/namespaces/desktop/calls'
import type { Keychain } from './keychain'

const maxWaitMs = 10_000

/** Takes an offer to the media server of the user's own company; to no other address. */
export async function exchangeWithMediaServer(keychain: Keychain, url: string, sdp: string): Promise<SdpAnswer> {
  const server = keychain.session()?.serverUrl ?? ''
  // canParse has to come first: new URL throws on unreadable text, and this line lies outside the
  // try.
  if (!URL.canParse(url) || !URL.canParse(server) || new URL(url).origin !== new URL(server).origin) {
    return { ok: false, error: '알 수 없는 미디어 서버입니다.' }
  }
  try {
    const answer = await fetch(url, {
      method: 'POST',
      headers: { 'content-type': 'application/sdp' },
      body: sdp,
      signal: AbortSignal.timeout(maxWaitMs),
    })
    const text = await answer.text()
    if (!answer.ok) return { ok: false, error: `HTTP ${answer.status}` }
    const location = answer.headers.get('location')
    // A relative location is resolved against url, so the caller gets a complete address, or
    // undefined without the header.
    return { ok: true, sdp: text, location: location ? new URL(location, url).href : undefined }
  } catch (failure) {
    return { ok: false, error: failure instanceof Error ? failure.message : String(failure) }
  }
}
