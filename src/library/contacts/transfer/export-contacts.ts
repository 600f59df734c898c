import { saveBlob } from '~/foundation/files/save-file'
import { isDesktopHost } from '~/platform/bridge/host'
import type { ContactScope } from '~/platform/bridge/namespaces/mail'
import type { ContactFileFormat } from '~/platform/bridge/tool-records/contacts'
import { fetchContactFile, saveContactFile } from '../service'

const releaseAfterMs = 10_000

/** Saves one book, or both, as a file. Null when the user closed the desktop host's save dialog. */
export async function exportContacts(format: ContactFileFormat, scope?: ContactScope): Promise<{ count?: number } | null> {
  if (isDesktopHost) {
    const { saved, canceled, count, error } = await saveContactFile(format, scope)
    if (saved) return { count }
    if (canceled) return null
    throw new Error(error || '알 수 없는 오류')
  }
  const { data, mime, filename, count } = await fetchContactFile(format, scope)
  saveBlob(filename, new Blob([data], { type: mime }), releaseAfterMs)
  return { count }
}
