import { readFileSync } from 'node:fs'
import pictures from '../../../../../people/files/pictures.json' with { type: 'json' }
import type { Enclosure } from '../post/letter'

const folder = new URL('../../../../../people/files/', import.meta.url)
const contents = new Map<string, Buffer>()

/** One of the company's files, read once. */
export function companyFile(file: string, filename: string, mime: string): Enclosure {
  const bytes = contents.get(file) ?? readFileSync(new URL(file, folder))
  contents.set(file, bytes)
  return { filename, mime, bytes }
}

export const remoteAddress = (picture: keyof typeof pictures) => `https://pictures.example/${picture}.webp`

/** The company's pictures are all that the world outside has to offer. */
export function remotePicture(address: string): Enclosure | undefined {
  const name = address.match(/^https:\/\/pictures\.example\/([\w-]+)\.webp$/)?.[1]
  return name && Object.hasOwn(pictures, name) ? companyFile(`${name}.small.webp`, `${name}.webp`, 'image/webp') : undefined
}
