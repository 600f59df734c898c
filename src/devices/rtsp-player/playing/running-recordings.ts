import { createPluginSettings } from '~/foundation/storage/plugin-settings'
import { fieldOf, mapOf, textOf } from '~/platform/bridge/json-fields'
import type { CameraRecord, CameraStreamProfile } from '../store/records'

/*
 * The host records until it is told to stop, and can't say what it records. So the ids are kept on this device, for as long
 * as their recordings run.
 */

/** The host's id of each, by `recordingKey`. */
export type RunningRecordings = Readonly<Record<string, string>>

const settings = createPluginSettings('rtsp-player', (stored): { recordings: RunningRecordings } => ({
  recordings: fieldOf('recordings', mapOf(textOf))(stored),
}))

export const runningRecordings = (): RunningRecordings => settings.load().recordings
export const useRunningRecordings = (): RunningRecordings => settings.useSettings().recordings

/** A stream's id is unique within its camera only. */
export const recordingKey = (camera: Pick<CameraRecord, 'id'>, stream: Pick<CameraStreamProfile, 'id'>) => `${camera.id}/${stream.id}`

export function noteRecording(key: string, rec_id: string): void {
  settings.save({ recordings: { ...runningRecordings(), [key]: rec_id } })
}

export function forgetRecording(key: string): void {
  settings.save({ recordings: Object.fromEntries(Object.entries(runningRecordings()).filter(([other]) => other !== key)) })
}

const startedMark = 'rtsp-player.started'

/** For the main window: recordings end with the application, whose next start finds an empty session storage. A reload keeps it. */
export function forgetEndedRecordings(): void {
  if (sessionStorage.getItem(startedMark)) return
  sessionStorage.setItem(startedMark, 'yes')
  settings.save({ recordings: {} })
}
