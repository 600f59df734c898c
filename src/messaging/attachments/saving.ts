/*
 * Loads an attachment's bytes with the current server settings and passes them to the host for
 * saving, or tells the user that nothing came.
 */
import { fetchAttachmentBytes } from '~/foundation/images-to-pdf/attachment-bytes'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import type { AttachmentRecord } from '~/platform/bridge/records'

/**
 * Reads the store at the moment of the call, without subscribing, so it works outside components.
 */
export function loadBytes(attachment: AttachmentRecord) {
  const { settings } = useAppStore.getState()
  return fetchAttachmentBytes(attachment, settings?.server_url ?? '', settings?.client_token ?? '')
}

export const tellUnloaded = () => toast('파일을 불러오지 못했습니다. 잠시 후 다시 시도해 주세요.', 'error')

/** Saves the file as it was sent. */
export async function saveStoredFile(attachment: AttachmentRecord): Promise<void> {
  // A rejected load isn't caught here but reaches the caller.
  const bytes = await loadBytes(attachment)
  if (bytes) await api.saveFileAs({ name: attachment.name, mime: bytes.mime, data: bytes.data })
  else tellUnloaded()
}
