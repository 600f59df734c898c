/*
 * Builds a ZIP of what people submitted to a document request and saves it in the machine's
 * folder. `filesOf` reads the roster, fetches the attachments of the wanted tags one after the
 * other and maps archive paths to bytes, which `downloadZip` then packs. Names come from other
 * people, so each passes through `pathStep` before it becomes part of a path.
 */
import { errorMessage } from '~/platform/bridge/errors'
import { mustRead } from '~/platform/bridge/json-fields'
import type { DocRequestsBridge } from '~/platform/bridge/namespaces/requests'
import { readDocRequestDetail } from '~/platform/bridge/tool-records/request-cards'
import type { Desktop } from '../../process/desktop'
import { freeName } from '../../process/folder'
import { fetchUpload } from '../../process/server-requests'

/** A name that somebody else chose, as one step of a path on any system. */
const pathStep = (name: string) =>
  name
    .normalize('NFC')
    .replace(/[\\/:*?"<>|\p{Cc}]/gu, '_')
    .replace(/^[. ]*$|[. ]+$/, '_')

/** Submitted documents as one ZIP archive, with a folder for each person. */
export function members({ ask, keychain, folder }: Desktop) {
  async function filesOf(id: string, tags: string[]): Promise<Record<string, Uint8Array>> {
    const { roster } = mustRead(readDocRequestDetail, await ask('GET', `/document-requests/${encodeURIComponent(id)}`))
    const files: Record<string, Uint8Array> = {}
    for (const { tag, submission } of roster) {
      // People who were asked but have not submitted are passed over without an error.
      if (!submission || !tags.includes(tag)) continue
      // The tag keeps two people of the same name in separate folders.
      const personFolder = pathStep(`${submission.submitter_name ?? tag} (${tag})`)
      // Starts empty for each person, since names may repeat across folders.
      const taken = new Set<string>()
      for (const attachment of submission.attachments) {
        const answer = await fetchUpload(keychain, attachment.url)
        // One missing file fails the whole archive, so that nobody takes an incomplete one for
        // complete.
        if (!answer?.ok) throw new Error(`${attachment.name} 파일을 받지 못했습니다.`)
        // Most file systems don't tell names apart by their case.
        const name = freeName(pathStep(attachment.name), (wanted) => taken.has(wanted.toLowerCase()))
        // After `Plan.pdf` the set holds `plan.pdf`, so a later `PLAN.pdf` counts as taken and
        // gets another name.
        taken.add(name.toLowerCase())
        files[`${personFolder}/${name}`] = new Uint8Array(await answer.arrayBuffer())
      }
    }
    if (Object.keys(files).length === 0) throw new Error('내려받을 제출물이 없습니다.')
    return files
  }

  const downloadZip: DocRequestsBridge['downloadZip'] = async (id, tags, fileName) => {
    try {
      // The packer is loaded only when somebody downloads, alongside the files.
      const [files, { zipSync }] = await Promise.all([filesOf(id, tags), import('fflate')])
      return { saved: true, path: folder.save(pathStep(fileName), { mime: 'application/zip', bytes: Buffer.from(zipSync(files)) }) }
    } catch (failure) {
      // Failures become an answer with the message, so the caller sees no rejection.
      return { saved: false, error: errorMessage(failure) }
    }
  }
  return { downloadZip }
}
