import { pause } from '~/foundation/async/pacing/pause'
import { createPluginSettings } from '~/foundation/storage/plugin-settings'
import { fieldOf, mapOf, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'
import { cameraService } from '../../cameras/camera-service'
import type { CameraRecord, CameraStreamProfile } from '../store/records'

/*
 * The host records until it is told to stop, and can't say what it records. So the ids are kept on this device, for as long
 * as their recordings run.
 */

const readRecording = recordOf({
  rec_id: textOf,
  /** The camera's name as the recording began. */
  camera: textOf,
  /** What its files are called by. */
  name: textOf,
})
type RunningRecording = Read<typeof readRecording>

/** By `recordingKey`. */
export type RunningRecordings = Readonly<Record<string, RunningRecording>>

const readRecordings = fieldOf('recordings', mapOf(readRecording))
const settings = createPluginSettings('rtsp-player', (stored): { recordings: RunningRecordings } => ({
  recordings: readRecordings(stored),
}))

export const useRunningRecordings = (): RunningRecordings => settings.useSettings().recordings

/** A stream's id is unique within its camera only. */
export const recordingKey = (camera: Pick<CameraRecord, 'id'>, stream: Pick<CameraStreamProfile, 'id'>) => `${camera.id}/${stream.id}`

export function noteRecording(key: string, recording: RunningRecording): void {
  settings.save({ recordings: { ...settings.load().recordings, [key]: recording } })
}

function forgetRecording(key: string): void {
  settings.save({ recordings: Object.fromEntries(Object.entries(settings.load().recordings).filter(([other]) => other !== key)) })
}

const watchMs = 15_000
const lookMs = 2500

async function writtenBytes({ camera, name }: RunningRecording): Promise<number> {
  const files = await cameraService.listRecordings(camera)
  const own = files.filter((file) => file.name.startsWith(name))
  return (own.length ? own : files).reduce((sum, { size }) => sum + size, 0)
}

/** A host may write seldom, so this takes its time. */
async function isStillWritten(recording: RunningRecording): Promise<boolean> {
  const before = await writtenBytes(recording)
  for (let waited = 0; waited < watchMs; waited += lookMs) {
    await pause(lookMs)
    if ((await writtenBytes(recording)) > before) return true
  }
  return false
}

/** Fails only while the recording really goes on. */
export async function stopRecording(key: string): Promise<void> {
  const recording = settings.load().recordings[key]
  if (!recording) return
  try {
    await cameraService.stopRecording(recording.rec_id)
  } catch (failure) {
    if (await isStillWritten(recording)) throw failure
  }
  forgetRecording(key)
}

/** Recordings that have ended by themselves, as when the host was restarted, are stopped and forgotten. */
export async function dropEndedRecordings(): Promise<void> {
  await Promise.all(
    Object.entries(settings.load().recordings).map(async ([key, recording]) => {
      // What could not be read may still run.
      if (await isStillWritten(recording).catch(() => true)) return
      await stopRecording(key).catch(() => undefined)
    }),
  )
}

/** Once a stream is gone from the list, no button could stop its recording any more. */
export async function stopOrphanedRecordings(camera: Pick<CameraRecord, 'id'>, streams: readonly CameraStreamProfile[]): Promise<void> {
  const shown = streams.map((stream) => recordingKey(camera, stream))
  const orphans = Object.keys(settings.load().recordings).filter((key) => key.startsWith(`${camera.id}/`) && !shown.includes(key))
  await Promise.all(orphans.map((key) => stopRecording(key).catch(() => undefined)))
}
