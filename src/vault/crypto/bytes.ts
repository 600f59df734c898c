export type Bytes = Uint8Array<ArrayBuffer>

/** Standard Base64. Of a typed view the bytes as they lie. */
export function bytesToBase64(source: ArrayBuffer | ArrayBufferView): string {
  const bytes = ArrayBuffer.isView(source) ? new Uint8Array(source.buffer, source.byteOffset, source.byteLength) : new Uint8Array(source)
  let binary = ''
  for (const byte of bytes) binary += String.fromCharCode(byte)
  return btoa(binary)
}

const encoder = new TextEncoder()
/** A mark of byte order at the start belongs to the text. */
const decoder = new TextDecoder('utf-8', { ignoreBOM: true })

export const utf8Bytes = (text: string): Bytes => encoder.encode(text)
export const utf8Text = (bytes: BufferSource): string => decoder.decode(bytes)

export const randomBytes = (count: number): Bytes => crypto.getRandomValues(new Uint8Array(count))
