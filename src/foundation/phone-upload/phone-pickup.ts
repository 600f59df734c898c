import { fetchFromServer } from '~/foundation/server/server-request'
import { createSelectorStore } from '~/foundation/store/selector-store'
import { errorMessage } from '~/platform/bridge/errors'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import type { AttachmentRecord } from '~/platform/bridge/records'

/** A file that the phone has brought to the server. */
export type PhoneFile = Pick<AttachmentRecord, 'url' | 'name' | 'mime' | 'size' | 'width' | 'height' | 'thumbUrl' | 'blurDataUri'>

export interface PickupRequest {
  mode: 'image' | 'any'
  label?: string
  /** Called once for each file. */
  onFile(file: PhoneFile): void
}

export interface PickupSession {
  /** Names the session to the server. */
  token: string
  /** The page that the phone opens. */
  mobileUrl: string
  /** The same as a picture. */
  qrCode: string
  expiresAt: number
}

interface Pickup {
  /** Nothing until the server has opened one. */
  session: PickupSession | null
  /** In the order of their arrival. */
  files: readonly PhoneFile[]
  error: string | null
}

const nothingYet: Pickup = { session: null, files: [], error: null }
const pollMs = 3000
const path = '/api/v1/upload-pickup'

async function openSession({ mode, label }: PickupRequest, signal: AbortSignal): Promise<PickupSession> {
  const response = await fetchFromServer(`${path}/create`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ mode, label }),
    signal,
  })
  if (!response.ok) throw new Error(`HTTP ${response.status}`)
  const { token, mobile_url, expires_at } = fieldsOf(await response.json())
  const mobileUrl = String(mobile_url)
  const { toDataURL } = await import('qrcode')
  const qrCode = await toDataURL(mobileUrl, { width: 260, margin: 1, color: { dark: '#1e293b', light: '#ffffff' } })
  signal.throwIfAborted()
  return { token: String(token), mobileUrl, qrCode, expiresAt: Number(expires_at) }
}

function readFile(record: unknown): PhoneFile[] {
  const { url, name, mime, size, width, height, thumbUrl, blurDataUri } = fieldsOf(record)
  if (typeof url !== 'string') return []
  const pixels = (value: unknown) => (typeof value === 'number' ? value : undefined)
  return [
    {
      url,
      name: textOf(name) ?? url.slice(url.lastIndexOf('/') + 1),
      mime: textOf(mime) ?? 'application/octet-stream',
      size: Number(size) || 0,
      width: pixels(width),
      height: pixels(height),
      thumbUrl: textOf(thumbUrl),
      blurDataUri: textOf(blurDataUri),
    },
  ]
}

/** Takes files over from a phone: a session on the server, which is asked for what has arrived until the pickup ends. */
export function createPhonePickup() {
  const { getState, setState, subscribe } = createSelectorStore<Pickup>(() => nothingYet)
  let running: AbortController | undefined
  let lastRequest: PickupRequest | undefined

  async function collect({ token }: PickupSession, { onFile }: PickupRequest, signal: AbortSignal) {
    try {
      const response = await fetchFromServer(`${path}/${encodeURIComponent(token)}/poll`, { signal })
      if (response.status === 410) return setState({ error: '세션 만료 — 다시 생성하세요' })
      if (!response.ok) return
      const { files } = fieldsOf(await response.json())
      for (const file of Array.isArray(files) ? files.flatMap(readFile) : []) {
        if (signal.aborted || getState().files.some(({ url }) => url === file.url)) continue
        setState({ files: [...getState().files, file] })
        onFile(file)
      }
    } catch {
      // The next round asks again.
    }
  }

  function close() {
    running?.abort()
    setState(nothingYet)
  }

  async function open(request: PickupRequest) {
    close()
    lastRequest = request
    running = new AbortController()
    const { signal } = running
    try {
      const session = await openSession(request, signal)
      setState({ session })
      const timer = setInterval(collect, pollMs, session, request, signal)
      signal.addEventListener('abort', () => clearInterval(timer))
    } catch (failure) {
      if (!signal.aborted) setState({ error: errorMessage(failure) })
    }
  }

  return {
    subscribe,
    getState,
    open,
    /** Another session in place of the running one, for the same purpose. */
    renew: () => lastRequest && void open(lastRequest),
    close,
  }
}
