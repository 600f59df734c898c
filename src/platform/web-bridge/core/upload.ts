import { unreadableFileText } from '~/foundation/files/picked-data'
import type { UploadInput, UploadProgress } from '~/platform/bridge/core'
import { restUrl } from '~/platform/bridge/host'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { getClientToken } from '~/platform/session/session'
import { sameUserCheck } from '~/platform/session/session-state'

/** The file comes last: the server reads the other fields before it takes the bytes. */
function uploadForm(input: UploadInput): FormData {
  const form = new FormData()
  if (input instanceof Blob) {
    form.append('file', input, input instanceof File ? input.name || 'upload' : 'upload')
    return form
  }
  if (!input?.data) throw new Error('uploadFile: 지원하지 않는 입력')
  if (input.category) form.append('category', input.category)
  form.append('file', new Blob([input.data], { type: input.mime || 'application/octet-stream' }), input.name || 'upload')
  return form
}

/** A browser would report a file that it can't read as a broken connection. */
async function requireReadable(file: File): Promise<void> {
  try {
    await file.slice(0, 1).arrayBuffer()
  } catch (cause) {
    throw new Error(unreadableFileText, { cause })
  }
}

/** Sends a file to the server; unlike other requests it reports how far it is and may take as long as it needs. */
export async function uploadFile(
  input: UploadInput,
  onProgress?: (progress: UploadProgress) => void,
  signal?: AbortSignal,
): Promise<AttachmentRecord> {
  const form = uploadForm(input)
  const checkUser = sameUserCheck()
  if ('data' in input && input.data instanceof File) await requireReadable(input.data)
  signal?.throwIfAborted()
  const uploaded = await new Promise<AttachmentRecord>((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open('POST', restUrl('/api/v1/uploads'))
    const token = getClientToken()
    if (token) request.setRequestHeader('X-Client-Token', token)
    request.upload.onprogress = ({ lengthComputable, loaded, total }) => {
      if (lengthComputable) onProgress?.({ sent: loaded, total })
    }
    request.onerror = () => reject(new Error('업로드 네트워크 오류'))
    request.onabort = request.onerror
    request.onload = () => {
      if (request.status < 200 || request.status > 299) {
        reject(new Error(`업로드 실패 ${request.status}`))
        return
      }
      try {
        resolve(JSON.parse(request.responseText))
      } catch {
        reject(new Error('업로드 응답 파싱 실패'))
      }
    }
    const abort = () => request.abort()
    signal?.addEventListener('abort', abort)
    // The signal lives as long as its file is shown, and would keep the bytes.
    request.onloadend = () => signal?.removeEventListener('abort', abort)
    request.send(form)
  })
  checkUser()
  return uploaded
}
