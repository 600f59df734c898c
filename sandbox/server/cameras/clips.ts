import { readFile } from 'node:fs/promises'

const folder = new URL('../../people/cameras/clips/', import.meta.url)

/** What the cameras see, in short clips that loop. `sandbox/people/cameras/encode.mjs` films them. */
const files = {
  pier: { codec: 'h264', width: 640, height: 360, fps: 25 },
  front: { codec: 'h264', width: 640, height: 360, fps: 25 },
  lobby: { codec: 'h265', width: 640, height: 360, fps: 25 },
  garage: { codec: 'h264', width: 640, height: 360, fps: 25 },
  'garage-stills': { codec: 'mjpeg', width: 480, height: 270, fps: 5 },
  /** With four slices in each picture. */
  gate: { codec: 'h264', width: 1280, height: 720, fps: 25 },
  'gate-small': { codec: 'h264', width: 640, height: 360, fps: 25 },
  roof: { codec: 'h264', width: 640, height: 360, fps: 25 },
} as const

export type ClipName = keyof typeof files

export interface Picture {
  /** As it stands in the byte stream, with start codes and what precedes its slices. */
  bytes: Buffer
  isKey: boolean
}

export interface Clip {
  codec: 'h264' | 'h265' | 'mjpeg'
  width: number
  height: number
  fps: number
  pictures: Picture[]
}

const clips = new Map<ClipName, Promise<Clip>>()

export function clipOf(name: ClipName): Promise<Clip> {
  const reading = clips.get(name) ?? readClip(name)
  clips.set(name, reading)
  return reading
}

async function readClip(name: ClipName): Promise<Clip> {
  const file = files[name]
  const bytes = await readFile(new URL(`${name}.${file.codec}`, folder))
  return { ...file, pictures: file.codec === 'mjpeg' ? jpegPictures(bytes) : codedPictures(bytes, file.codec) }
}

/** The clip's first picture as JPEG, which every clip but the one of stills has beside it. */
export const stillOf = (name: ClipName) => readFile(new URL(`${name === 'garage-stills' ? 'garage' : name}.jpg`, folder))

function jpegPictures(bytes: Buffer): Picture[] {
  const boundary = Buffer.from([0xff, 0xd9, 0xff, 0xd8])
  const pictures: Picture[] = []
  let start = 0
  while (start < bytes.length) {
    const next = bytes.indexOf(boundary, start)
    const end = next < 0 ? bytes.length : next + 2
    pictures.push({ bytes: bytes.subarray(start, end), isKey: true })
    start = end
  }
  return pictures
}

interface Unit {
  /** Where its start code begins, and where the unit itself does. */
  codeStart: number
  start: number
}

export function unitsOf(bytes: Buffer): Unit[] {
  const code = Buffer.from([0, 0, 1])
  const units: Unit[] = []
  for (let at = bytes.indexOf(code); at >= 0; at = bytes.indexOf(code, at + 3)) {
    units.push({ codeStart: bytes[at - 1] === 0 ? at - 1 : at, start: at + 3 })
  }
  return units
}

/** A picture ends before whatever is no further slice of it. */
function codedPictures(bytes: Buffer, codec: 'h264' | 'h265'): Picture[] {
  const pictures: Picture[] = []
  let start = 0
  let hasSlice = false
  let isKey = false
  for (const unit of unitsOf(bytes)) {
    const header = bytes[unit.start] ?? 0
    const type = codec === 'h264' ? header & 0x1f : (header >> 1) & 0x3f
    const isSlice = codec === 'h264' ? type === 1 || type === 5 : type < 32
    const isFirst = ((bytes[unit.start + (codec === 'h264' ? 1 : 2)] ?? 0) & 0x80) !== 0
    if (hasSlice && (!isSlice || isFirst)) {
      pictures.push({ bytes: bytes.subarray(start, unit.codeStart), isKey })
      start = unit.codeStart
      hasSlice = false
      isKey = false
    }
    hasSlice ||= isSlice
    isKey ||= isSlice && (codec === 'h264' ? type === 5 : type >= 16)
  }
  return [...pictures, { bytes: bytes.subarray(start), isKey }]
}
