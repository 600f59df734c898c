import type { CoreBridge } from '~/platform/bridge/core'
import type { Desktop } from '../installation'

interface StoredFile {
  mime: string
  bytes: Buffer
}

/** Larger ones are loaded from the server each time. */
const largestCopy = 8 * 1024 ** 2

/** What the user saved, in the one folder of this machine, and copies of attachments that were looked at. */
export function createFiles({ keychain }: Pick<Desktop, 'keychain'>) {
  const folder = new Map<string, StoredFile>()
  const copies = new Map<string, StoredFile>()

  /** A name that is taken gets a number. */
  function freeName(wanted: string): string {
    const [, base = wanted, ending = ''] = wanted.match(/^(.+?)(\.[^.]+)?$/) ?? []
    let name = wanted
    for (let count = 2; folder.has(name); count++) name = `${base} (${count})${ending}`
    return name
  }

  /** The token goes to the user's own server, and only for what lies among its uploads. */
  async function copy(path: string): Promise<void> {
    const session = keychain.session()
    const address = session && URL.canParse(path, session.serverUrl) ? new URL(path, session.serverUrl) : undefined
    if (!session || address?.origin !== new URL(session.serverUrl).origin || !address.pathname.startsWith('/uploads/')) return
    const answer = await fetch(address, { headers: { 'x-client-token': session.token } })
    if (!answer.ok || Number(answer.headers.get('content-length')) > largestCopy) return
    copies.set(path, { mime: answer.headers.get('content-type') ?? '', bytes: Buffer.from(await answer.arrayBuffer()) })
  }

  const fetchAttachment: CoreBridge['fetchAttachment'] = async ({ url, mime }) => {
    const held = copies.get(url)
    if (held) return { cached: true, data_base64: held.bytes.toString('base64'), mime: mime || held.mime }
    void copy(url).catch(() => undefined)
    return { cached: false }
  }

  return {
    folder,
    clear: () => copies.clear(),
    members: {
      fetchAttachment,
      saveFile(name: string, mime: string, base64: string): { saved: boolean; path: string } {
        const path = freeName(name || 'download')
        folder.set(path, { mime, bytes: Buffer.from(base64, 'base64') })
        return { saved: true, path }
      },
    },
  }
}
