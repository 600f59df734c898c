/*
 * Brings the page's file members to the host: content is gathered as a Blob, turned into Base64
 * and saved in the machine's folder. Downloads are read here first, so that their progress can be
 * reported part by part. The avatar takes another way, by upload to the server.
 */
import { toBase64 } from '~/foundation/files/base64'
import type { CoreBridge, DownloadProgress } from '~/platform/bridge/core'
import { errorMessage } from '~/platform/bridge/errors'
import { restPatch } from '~/platform/rest'
import { changeIdentity } from '~/platform/session/session'
import { uploadFile } from '~/platform/web-bridge/core/upload'
import type { PageMembers } from '../../page/members'
import { openWindow } from '../../page/open-window'
import { inProcess } from '../../page/process'

interface Files {
  fetchAttachment: CoreBridge['fetchAttachment']
  saveFile(name: string, mime: string, base64: string): Promise<{ saved: boolean; path: string }>
  chooseVideo(): Promise<string>
}

const files = inProcess<Files>('files')

async function save(name: string, content: Blob) {
  return files.saveFile(name, content.type, await toBase64(content))
}

/** The bytes of the answer, with word of how far they are. */
async function read(answer: Response, onProgress?: (progress: DownloadProgress) => void): Promise<Blob> {
  // A missing header reads as zero, so a total of zero means that the length is unknown.
  const total = Number(answer.headers.get('content-length'))
  let received = 0
  const count = new TransformStream<Uint8Array, Uint8Array>({
    transform(part, rest) {
      // Counts the parts as they pass and hands them on unchanged. Parts of 300 and 200 bytes
      // report 300 and then 500.
      received += part.length
      onProgress?.({ received, total, done: false })
      rest.enqueue(part)
    },
  })
  // An answer without a body gives an empty Blob.
  const bytes = await new Response(answer.body?.pipeThrough(count)).blob()
  // The last word uses the counted bytes as the total, so it comes out even where the header was
  // missing or differed.
  onProgress?.({ received, total: received, done: true })
  return bytes
}

export const members: PageMembers = ({ profile }) => ({
  profile: { ...profile, setAvatar },
  fetchAttachment: files.fetchAttachment,
  saveFileAs: ({ name, mime, data }) => save(name, new Blob([data], { type: mime })),
  downloadFile: async ({ url, name }, onProgress) => {
    try {
      const answer = await fetch(url)
      // An HTTP error is answered as `HTTP 404` or the like, and its body is not saved.
      return answer.ok ? await save(name, await read(answer, onProgress)) : { saved: false, error: `HTTP ${answer.status}` }
    } catch (failure) {
      return { saved: false, error: errorMessage(failure) }
    }
  },
  // A typed array may be a view into a larger buffer; `slice` copies just its own part.
  saveSnapshot: (name, bytes) =>
    save(`${name}.png`, new Blob([bytes instanceof ArrayBuffer ? bytes : bytes.slice()], { type: 'image/png' })),
  openVideoFileDialog: files.chooseVideo,
  showItemInFolder: async () => {
    openWindow('/desktop/folder/', 'folder', { width: 480, height: 560 })
    return { ok: true }
  },
})

/**
 * The order matters: the upload yields the address, the server records it for the device, and only
 * then does the local identity change. If a step fails, the later ones don't run.
 */
async function setAvatar({ data, name, mime }: { data: ArrayBuffer; name: string; mime: string }) {
  const { url } = await uploadFile({ data, name, mime })
  await restPatch('/api/v1/devices/me', { avatar_url: url })
  await changeIdentity({ avatar_url: url })
  return { avatar_url: url }
}
