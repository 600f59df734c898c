import { endDraft, readDraft, writeDraft } from '~/foundation/drafts/drafts'
import { staysOnDisk, unreadableFileText } from '~/foundation/files/picked-data'
import type { PhoneFile } from '~/foundation/phone-upload/phone-pickup'
import { createSelectorStore } from '~/foundation/store/selector-store'
import { createUserTurns, sameUserGuard } from '~/foundation/store/user-change'
import { toast } from '~/foundation/toast/toast'
import type { UploadProgress } from '~/platform/bridge/core'
import { errorMessage } from '~/platform/bridge/errors'
import { isDesktopHost } from '~/platform/bridge/host'
import { type ComposerAttachment, createAttachmentId, isImage, maxAttachmentBytes, maxAttachments } from './attachment'
import { keptAttachment, restoredAttachments } from './kept-attachments'
import { receivedPreviewUrl } from './phone-preview'
import { readFileAsArrayBuffer } from './read-file'

export interface AttachmentTray {
  subscribe(listener: () => void): () => void
  getAttachments(): readonly ComposerAttachment[]
  /** Reads and uploads local files, as many as there is room for. */
  add(files: Iterable<File>): void
  /** Takes a file that the phone has already brought to the server. */
  receive(file: PhoneFile): Promise<void>
  remove(id: string): void
  /** Hands the chips over to a message that is being sent; it gives them back or lets them go. */
  take(): readonly ComposerAttachment[]
  giveBack(attachments: readonly ComposerAttachment[]): void
  release(attachments: readonly ComposerAttachment[]): void
  /** Takes over what another window, or a sign-out, has made of the files. */
  follow(): void
}

interface ReadFile {
  data?: ArrayBuffer | File
  error?: string
}

async function readForUpload(file: File): Promise<ReadFile> {
  if (file.size > maxAttachmentBytes) return { error: `파일이 너무 큽니다 (최대 ${Math.round(maxAttachmentBytes / 1024 ** 2)}MB)` }
  try {
    return { data: staysOnDisk(file) ? file : await readFileAsArrayBuffer(file) }
  } catch (failure) {
    console.warn('[composer] file read failed', failure)
    return { error: unreadableFileText }
  }
}

/** Whoever picks ten pictures at once would not miss the last four. */
const tellLeftOut = (count: number) => toast(`파일은 ${maxAttachments}개까지 첨부됩니다. ${count}개는 첨부하지 않았습니다.`, 'warn')

/** The files of one message, from picking to sending. Under the key lies what can be kept of them. */
export function createAttachmentTray(key: string): AttachmentTray {
  /** As this window last wrote or read it. */
  let kept = readDraft(key)
  const store = createSelectorStore<{ attachments: readonly ComposerAttachment[] }>(() => ({ attachments: restoredAttachments(kept) }))
  /** Addresses that hold the bytes of an image in memory until they are revoked. */
  const previews = new Set<string>()

  /** A browser keeps six connections to a server, and side by side the files of a message would take them all. */
  const inTurn = isDesktopHost ? <Result>(task: () => Promise<Result>) => task() : createUserTurns()

  const getAttachments = () => store.getState().attachments
  function setAttachments(attachments: readonly ComposerAttachment[]) {
    store.setState({ attachments })
    kept = attachments.length ? attachments.map(keptAttachment) : undefined
    if (kept) writeDraft(key, kept)
    else endDraft(key)
  }
  const isStillThere = (id: string) => getAttachments().some((one) => one.id === id)
  /** Nothing happens to a chip that has left meanwhile. */
  function change(id: string, patch: Partial<ComposerAttachment>) {
    if (!isStillThere(id)) return
    const attachments = getAttachments().map((one) => (one.id === id ? { ...one, ...patch } : one))
    if (patch.progress === undefined) setAttachments(attachments)
    else store.setState({ attachments })
  }

  function createPreview(file: File, data: ArrayBuffer | File): string {
    const address = URL.createObjectURL(new Blob([data], { type: file.type }))
    previews.add(address)
    return address
  }

  function release(attachments: readonly ComposerAttachment[]) {
    for (const { previewUrl } of attachments) {
      if (previewUrl && previews.delete(previewUrl)) URL.revokeObjectURL(previewUrl)
    }
  }

  /** Begins when the file is picked, which may change or vanish while it waits. Its preview, or what is wrong with it, shows at once. */
  async function read(id: string, file: File): Promise<ReadFile['data']> {
    const { data, error } = await readForUpload(file)
    if (!data) change(id, { uploading: false, error })
    else if (isStillThere(id) && isImage(file.type)) change(id, { previewUrl: createPreview(file, data) })
    return data
  }

  async function upload(id: string, file: File, removal: AbortSignal) {
    const reading = read(id, file)
    const onProgress = ({ sent, total }: UploadProgress) => {
      if (total) change(id, { progress: sent / total })
    }
    try {
      await inTurn(async () => {
        const data = await reading
        if (!data || !isStillThere(id)) return
        const content = { data, name: file.name, mime: file.type || 'application/octet-stream' }
        const uploaded = await api.uploadFile(content, onProgress, isDesktopHost ? undefined : removal)
        change(id, { uploading: false, uploaded })
      })
    } catch (failure) {
      change(id, { uploading: false, error: errorMessage(failure, '업로드 실패') })
    }
  }

  function add(files: Iterable<File>) {
    const offered = [...files]
    const taken = offered.slice(0, Math.max(0, maxAttachments - getAttachments().length))
    if (taken.length < offered.length) tellLeftOut(offered.length - taken.length)
    if (taken.length === 0) return
    const added = taken.map((file) => ({ id: createAttachmentId(), file, uploading: true, removal: new AbortController() }))
    // Reading a large file takes seconds, and the message must not leave without it.
    setAttachments([...getAttachments(), ...added])
    for (const { id, file, removal } of added) void upload(id, file, removal.signal)
  }

  async function receive(received: PhoneFile) {
    const { url, name, mime, size, width, height } = received
    const isSameUser = sameUserGuard()
    const previewUrl = isImage(mime) ? await receivedPreviewUrl(url) : undefined
    if (!isSameUser()) return
    const attachments = getAttachments()
    if (attachments.some(({ uploaded }) => uploaded?.url === url)) return
    if (attachments.length >= maxAttachments) return void tellLeftOut(1)
    const uploaded = { url, name, mime, size, width, height }
    setAttachments([...attachments, { id: createAttachmentId(), name, mime, size, previewUrl, uploading: false, uploaded }])
  }

  return {
    subscribe: store.subscribe,
    getAttachments,
    add,
    receive,
    remove(id) {
      const removed = getAttachments().filter((one) => one.id === id)
      setAttachments(getAttachments().filter((one) => one.id !== id))
      release(removed)
      for (const { removal } of removed) removal?.abort()
    },
    take() {
      const taken = getAttachments()
      setAttachments([])
      return taken
    },
    giveBack: (attachments) => setAttachments([...attachments, ...getAttachments()]),
    release,
    follow() {
      const stored = readDraft(key)
      if (stored === kept) return
      kept = stored
      const before = getAttachments()
      // This window knows more of its own files than what is kept of them.
      const attachments = restoredAttachments(stored).map((one) => before.find(({ id, file }) => file && id === one.id) ?? one)
      release(before.filter((one) => !attachments.includes(one)))
      store.setState({ attachments })
    },
  }
}
