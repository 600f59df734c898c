import type { CoreBridge } from '~/platform/bridge/core'
import type { Desktop } from '../../process/desktop'
import type { StoredFile } from '../../process/folder'
import { fetchUpload } from '../../process/server-requests'

/** Larger ones are loaded from the server each time. */
const largestCopy = 8 * 1024 ** 2

/** Saving into the machine's folder, and copies of attachments that were looked at. */
export function members({ keychain, folder, onForgetUser }: Desktop) {
  const copies = new Map<string, StoredFile>()
  onForgetUser(() => copies.clear())

  async function copy(path: string): Promise<void> {
    const answer = await fetchUpload(keychain, path)
    if (!answer?.ok || Number(answer.headers.get('content-length')) > largestCopy) return
    copies.set(path, { mime: answer.headers.get('content-type') ?? '', bytes: Buffer.from(await answer.arrayBuffer()) })
  }

  const fetchAttachment: CoreBridge['fetchAttachment'] = async ({ url, mime }) => {
    const held = copies.get(url)
    if (held) return { cached: true, data_base64: held.bytes.toString('base64'), mime: mime || held.mime }
    void copy(url).catch(() => undefined)
    return { cached: false }
  }

  /** In place of the system's chooser: the folder's first video, or else one that somebody took on a walk. */
  async function chooseVideo(): Promise<string> {
    const known = folder.names().find((name) => folder.get(name)?.mime === 'video/mp4')
    if (known) return known
    const [{ clipOf }, { packMp4 }] = await Promise.all([
      import('../../../server/cameras/clips'),
      import('../../../server/cameras/packing'),
    ])
    return folder.save('선착장 점검.mp4', { mime: 'video/mp4', bytes: await packMp4(await clipOf('front'), 12) })
  }

  return {
    fetchAttachment,
    chooseVideo,
    saveFile: (name: string, mime: string, base64: string) => ({
      saved: true,
      path: folder.save(name || 'download', { mime, bytes: Buffer.from(base64, 'base64') }),
    }),
  }
}
