import { useLayoutEffect, useRef } from 'react'
import { endDraft } from '~/foundation/drafts/drafts'
import { useDraftInMemory } from '~/foundation/drafts/use-draft'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { isSame } from '~/foundation/edits/changed-fields'
import { withoutTypedLogin } from '../../cameras/stream-urls'
import type { CameraRecord, CameraStreamProfile } from '../store/records'

const fieldsKey = (key: string) => `camera:${key}`
const secretsKey = (key: string) => `camera-login:${key}`

/** For a camera that was removed. */
export function endCameraDraft(key: string): void {
  endDraft(fieldsKey(key))
  endDraft(secretsKey(key))
}

/**
 * What is typed into a camera's form. It outlives the form, and the window too but for the logins: the password, and the
 * addresses as they were typed, stay in memory.
 */
export function useCameraDraft(key: string, camera: CameraRecord) {
  const { name, vendor = '', location = '', note, username = '' } = camera
  const draft = useRecordDraft(fieldsKey(key), { name, vendor, location, note, username, streams: camera.streams.map(withoutLogin) })
  const stored = { password: camera.password ?? '', urls: urlsOf(camera.streams) }
  const [secrets, setSecrets, endSecrets, leftSecrets] = useDraftInMemory(secretsKey(key), stored)

  const streams = draft.fields.streams.map((stream) => {
    const url = secrets.urls[stream.id]
    return url !== undefined && withoutTypedLogin(url) === stream.url ? { ...stream, url } : stream
  })
  const streamsRef = useRef<CameraStreamProfile[] | null>(null)
  useLayoutEffect(() => {
    streamsRef.current = streams
    return () => {
      streamsRef.current = null
    }
  })

  function end(): void {
    draft.end()
    endSecrets()
  }
  const edited: CameraRecord = { ...camera, ...draft.fields, streams, password: secrets.password || undefined }
  return {
    camera: edited,
    isChanged: !isSame(secrets, stored) || Object.keys(draft.changes).length > 0,
    change: draft.change,
    changePassword: (password: string) => setSecrets((current) => ({ ...current, password })),
    /** Also for what arrives later, such as a picture; once the form has closed it does nothing. */
    changeStreams(next: (streams: CameraStreamProfile[]) => CameraStreamProfile[]): void {
      if (!streamsRef.current) return
      const changed = next(streamsRef.current)
      draft.change({ streams: changed.map(withoutLogin) })
      setSecrets((current) => ({ ...current, urls: urlsOf(changed) }))
    },
    end,
    /** After a save, which leaves alone what was typed since. */
    endSaved(): void {
      draft.end(draft.changes)
      endSecrets(secrets)
    },
    /** For the `DraftNotice`. */
    notice: { ...draft, isRestored: draft.isRestored || leftSecrets.isRestored, end },
  }
}

const withoutLogin = (stream: CameraStreamProfile): CameraStreamProfile => ({ ...stream, url: withoutTypedLogin(stream.url) })

const urlsOf = (streams: readonly CameraStreamProfile[]): Record<string, string> =>
  Object.fromEntries(streams.map(({ id, url }) => [id, url]))
