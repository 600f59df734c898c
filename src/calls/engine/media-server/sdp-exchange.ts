import { hostPart } from '~/platform/bridge/host-part'
import type { SdpAnswer } from '~/platform/bridge/namespaces/desktop/calls'

/** Takes an offer to an address of the media server. `location` is what the server made of it, "" when it does not say. */
export type SdpExchange = (url: string, offer: string) => Promise<{ sdp: string; location: string }>

/** For the voices of a call. */
export const exchangeSdp: SdpExchange = async (url, sdp) => readAnswer(await hostPart('voiceCall').sdpExchange({ url, sdp }))

/** For a presentation. */
export const exchangeScreenSdp: SdpExchange = async (url, sdp) => readAnswer(await api.screenShare.sdpExchange(url, sdp))

function readAnswer({ ok, sdp, location = '', error }: SdpAnswer) {
  if (!ok || !sdp) throw new Error(error || 'SDP 교환 실패')
  return { sdp, location }
}
