import { fieldsOf, oneOf, textOf } from '~/platform/bridge/json-fields'

const readDescriptionType = oneOf(['offer', 'answer'])

/** A session description out of somebody's signal. */
export function descriptionOf(value: unknown): RTCSessionDescriptionInit | undefined {
  const { type, sdp } = fieldsOf(value)
  const kind = readDescriptionType(type)
  const text = textOf(sdp)
  return kind && text ? { type: kind, sdp: text } : undefined
}

/** A remote candidate out of somebody's signal; null stands for the end of the candidates, and for what is none. */
export function candidateOf(value: unknown): RTCIceCandidateInit | null {
  const { candidate, sdpMid, sdpMLineIndex, usernameFragment } = fieldsOf(value)
  if (typeof candidate !== 'string') return null
  return {
    candidate,
    sdpMid: typeof sdpMid === 'string' ? sdpMid : null,
    sdpMLineIndex: typeof sdpMLineIndex === 'number' ? sdpMLineIndex : null,
    ...(typeof usernameFragment === 'string' && { usernameFragment }),
  }
}
