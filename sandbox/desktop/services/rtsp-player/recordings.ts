/*
 * Remembers recordings as a clip, a name and a span of time, and works out their files from that
 * at each request. Starting and stopping change just these notes; listing, paths and packing all
 * derive the same parts from them, so a path from one fits the others. A recording without an end
 * runs up to the world's present time and therefore grows from call to call.
 */
import { type Clip, type ClipName, clipOf } from '../../../server/cameras/clips'
import { packMp4 } from '../../../server/cameras/packing'
import type { World } from '../../../server/world/world'

interface Recording {
  name: string
  clip: ClipName
  segmentMs: number
  startedAt: number
  endedAt?: number
}

interface RecordingPart {
  recording: Recording
  clip: Clip
  startedAt: number
  seconds: number
}

export const recordingsFolder = '/home/parlora/Movies/Parlora'

/**
 * Gives UTC without fractions of a second, in a form fit for a file name: 0 becomes
 * 19700101-000000.
 */
const fileTime = (ms: number) => new Date(ms).toISOString().slice(0, 19).replace(/[-:]/g, '').replace('T', '-')

/** Files of a limited length each. They are packed when somebody wants to see them. */
export function createRecordings(world: World) {
  const recordings = new Map<string, Recording>()
  // Files do not exist until they are packed, so a deletion is a remembered path that partsOf
  // skips.
  const removed = new Set<string>()
  let lastId = 0

  async function partsOf(recording: Recording): Promise<[path: string, part: RecordingPart][]> {
    const clip = await clipOf(recording.clip)
    const endedAt = recording.endedAt ?? world.now()
    const parts: [string, RecordingPart][] = []
    // With segments of 10 minutes, a recording of 25 gives parts of 600, 600 and 300 seconds. One
    // that ends in the moment it starts gives none.
    for (let startedAt = recording.startedAt; startedAt < endedAt; startedAt += recording.segmentMs) {
      const path = `${recordingsFolder}/${recording.name} ${fileTime(startedAt)}.mp4`
      const seconds = Math.min(recording.segmentMs, endedAt - startedAt) / 1000
      if (!removed.has(path)) parts.push([path, { recording, clip, startedAt, seconds }])
    }
    return parts
  }
  const allParts = async () => new Map((await Promise.all([...recordings.values()].map(partsOf))).flat())

  return {
    start(name: string, clip: ClipName, minutes: number): string {
      lastId += 1
      // 0 minutes counts as 10; a segment of no length would keep the loop in partsOf from ever
      // ending.
      recordings.set(`rec-${lastId}`, { name, clip, segmentMs: (minutes || 10) * 60_000, startedAt: world.now() })
      return `rec-${lastId}`
    },
    stop(id: string): void {
      const recording = recordings.get(id)
      // The first stop counts: a second one does not move the end, and an unknown id is ignored.
      if (recording) recording.endedAt ??= world.now()
    },
    /** Newest first. A camera's recordings also bear its stream's name, behind either sign. */
    async filesOf(camera: string) {
      return [...(await allParts())]
        .filter(
          ([
            ,
            {
              recording: { name },
            },
          ]) => name === camera || name.startsWith(`${camera}_`) || name.startsWith(`${camera} · `),
        )
        .map(([path, { clip, startedAt, seconds }]) => {
          const loopBytes = clip.pictures.reduce((sum, { bytes }) => sum + bytes.length, 0)
          // An estimate made without packing: average bytes per picture, times pictures per
          // second, times seconds. A loop of 50 pictures with 500,000 bytes at 25 fps makes
          // 2,500,000 bytes in 10 seconds.
          const size = Math.round((loopBytes * seconds * clip.fps) / clip.pictures.length)
          return { name: path.slice(recordingsFolder.length + 1), path, size, mtime: startedAt + seconds * 1000 }
        })
        .sort((a, b) => b.mtime - a.mtime)
    },
    paths: async () => [...(await allParts()).keys()],
    async pack(path: string): Promise<Buffer> {
      const part = (await allParts()).get(path)
      // A removed path is no longer among the parts and fails here like one that never was.
      if (!part) throw new Error(`ENOENT: ${path}`)
      return packMp4(part.clip, part.seconds)
    },
    remove(path: string): void {
      removed.add(path)
    },
  }
}
