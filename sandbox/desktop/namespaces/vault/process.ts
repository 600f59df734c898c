/*
 * Translates calls about stored files into requests to the server and keeps no state of its own.
 * Only `download` does more, by saving the content on the machine.
 */
import type { Desktop } from '../../process/desktop'
import { saveContent } from './save-content'

/**
 * Escaped so that an id stays one segment of the path: `a/b` becomes `/vault/files/a%2Fb`.
 */
const filePath = (id: string) => `/vault/files/${encodeURIComponent(id)}`

/** Stored files. Their records are the server's, so that two installations meet. */
export function members(desktop: Desktop) {
  const { ask } = desktop
  // Makes a method for one action on a file: `post('lock')('7')` sends an empty object to
  // `/vault/files/7/lock`.
  const post = (action: string) => (id: string, body?: object) => ask('POST', `${filePath(id)}/${action}`, body ?? {})
  return {
    // The flag travels as the text `true` or `false`, and the list is unwrapped from the answer's
    // `files`.
    list: async (trash: boolean, query?: string) =>
      (await ask('GET', `/vault/files?${new URLSearchParams({ trash: String(trash), query: query ?? '' })}`)).files,
    get: (id: string) => ask('GET', filePath(id)),
    fromUpload: (upload: object) => ask('POST', '/vault/from-upload', upload),
    fromMail: (attachment: object) => ask('POST', '/vault/from-mail', attachment),
    addVersion: post('versions'),
    restore: (id: string, version: string) => post('restore')(id, { version }),
    remove: post('remove'),
    untrash: post('untrash'),
    download: (id: string, name: string) => saveContent(desktop, `${filePath(id)}/content`, name),
    editAcquire: post('lock'),
    editHeartbeat: post('heartbeat'),
    editSave: (id: string, text: string) => post('text')(id, { text }),
    editRelease: post('release'),
  }
}
