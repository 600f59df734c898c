import { hostPart } from '~/platform/bridge/host-part'

/** Asked when the host names no servers of its own. */
const publicServers: RTCIceServer[] = [{ urls: 'stun:stun.l.google.com:19302' }]

/** The servers that help two devices find a way to each other. */
export async function getIceServers(): Promise<RTCIceServer[]> {
  try {
    return (await hostPart('voiceCall').getIceServers()).ice_servers
  } catch {
    return publicServers
  }
}
