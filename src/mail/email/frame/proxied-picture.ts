import { toBase64 } from '~/foundation/files/base64'

/**
 * A blob has our origin, so that an SVG or a page in it could run its scripts here once somebody opens the picture in a tab
 * of its own. A data address has none; and whatever else calls itself no picture is only looked at as one.
 */
async function addressOf(picture: Blob): Promise<string> {
  if (/^image\/svg/i.test(picture.type)) return `data:image/svg+xml;base64,${await toBase64(picture)}`
  const type = /^image\/[\w.-]+$/i.test(picture.type) ? picture.type : 'image/png'
  return URL.createObjectURL(picture.slice(0, picture.size, type))
}

/**
 * Fetches a picture and gives an address for it that names no server. The one it is fetched from holds the client token, and
 * a style rule of the mail could read that from an attribute, piece by piece.
 */
export async function fetchPicture(address: string, signal: AbortSignal): Promise<string | null> {
  const answer = await fetch(address, { signal, priority: 'low' })
  return answer.ok ? addressOf(await answer.blob()) : null
}

/** Every address that a picture was shown from may be given here. */
export function releasePicture(address: string | null): void {
  if (address?.startsWith('blob:')) URL.revokeObjectURL(address)
}
