/**
 * Moves the Opus format number to the front of the audio line, where order means preference;
 * without an audio line or Opus the text comes back unchanged.
 */
const lineBreak = '\r\n'

/** Puts Opus first among the audio formats of a session description. */
export function preferOpus(sdp: string): string {
  const lines = sdp.split(lineBreak)
  const mediaLine = lines.findIndex((line) => line.startsWith('m=audio '))
  const opus = lines.map((line) => line.match(/^a=rtpmap:(\d+) opus\/48000/i)?.[1]).find(Boolean)
  if (mediaLine === -1 || !opus) return sdp
  const fields = (lines[mediaLine] ?? '').split(' ')
  const [head, formats] = [fields.slice(0, 3), fields.slice(3)]
  // 'm=audio 9 X 0 111 8' becomes 'm=audio 9 X 111 0 8': three leading fields stay, and 111 isn't
  // repeated.
  lines[mediaLine] = [...head, opus, ...formats.filter((format) => format !== opus)].join(' ')
  return lines.join(lineBreak)
}
