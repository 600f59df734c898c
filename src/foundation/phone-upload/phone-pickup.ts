import { createRouteClient } from '~/foundation/server/route-client'
import { routePath } from '~/foundation/server/route-path'
import { createSelectorStore } from '~/foundation/store/selector-store'
import { sameUserGuard } from '~/foundation/store/user-change'
import { ApiError, errorMessage } from '~/platform/bridge/errors'
import { fieldOf, listOf, numberOf, optional, orElse, plainFileName, recordOf, textOf } from '~/platform/bridge/json-fields'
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
const pickups = createRouteClient('/api/v1/upload-pickup', ({ status }) => `HTTP ${status}`)

const readSession = recordOf({ token: textOf, mobile_url: textOf, expires_at: numberOf })
const readFile = recordOf({
  url: textOf,
  name: plainFileName,
  mime: orElse(textOf, 'application/octet-stream'),
  size: 0,
  width: optional(numberOf),
  height: optional(numberOf),
  thumbUrl: optional(textOf),
  blurDataUri: optional(textOf),
})

async function openSession({ mode, label }: PickupRequest, signal: AbortSignal): Promise<PickupSession> {
  const { token, mobile_url: mobileUrl, expires_at } = await pickups.post('/create', { body: { mode, label }, signal, read: readSession })
  const { toDataURL } = await import('qrcode')
  const qrCode = await toDataURL(mobileUrl, { width: 260, margin: 1, color: { dark: '#1e293b', light: '#ffffff' } })
  signal.throwIfAborted()
  return { token, mobileUrl, qrCode, expiresAt: expires_at }
}

async function arrivedFiles(token: string, signal?: AbortSignal): Promise<PhoneFile[]> {
  const files = await pickups.get(routePath`/${token}/poll`, { signal, read: fieldOf('files', listOf(readFile)) })
  return files.map((file) => ({ ...file, name: file.name || file.url.slice(file.url.lastIndexOf('/') + 1) }))
}

/** Takes files over from a phone: a session on the server, which is asked for what has arrived until the pickup ends. */
export function createPhonePickup() {
  const { getState, setState, subscribe } = createSelectorStore<Pickup>(() => nothingYet)
  let running: AbortController | undefined
  let lastRequest: PickupRequest | undefined
  const isSameUser = sameUserGuard()
  /** Whether its code is valid and files are asked for. */
  const isCollecting = () => getState().session !== null && running?.signal.aborted === false

  async function collect({ token }: PickupSession, { onFile }: PickupRequest, signal: AbortSignal) {
    try {
      for (const file of await arrivedFiles(token, signal)) {
        if (signal.aborted || getState().files.some(({ url }) => url === file.url)) continue
        setState({ files: [...getState().files, file] })
        onFile(file)
      }
    } catch (failure) {
      // After any other failure the next round asks again.
      if (signal.aborted || !(failure instanceof ApiError && failure.status === 410)) return
      running?.abort()
      setState({ error: '세션 만료 — 다시 생성하세요' })
    }
  }

  async function collectRest({ token }: PickupSession, { onFile }: PickupRequest, known: readonly PhoneFile[]) {
    try {
      const files = await arrivedFiles(token)
      if (!isSameUser()) return
      for (const file of files) if (!known.some(({ url }) => url === file.url)) onFile(file)
    } catch (failure) {
      console.warn('[phone-upload] last files not read', errorMessage(failure))
    }
  }

  /** Ends the session, when nobody is there any more to take a file. */
  function stop() {
    running?.abort()
    setState(nothingYet)
  }

  /** Ends the session, and still hands over what the phone has brought since the last round. */
  function close() {
    const { session, files } = getState()
    if (session && lastRequest && isCollecting()) void collectRest(session, lastRequest, files)
    stop()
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
    isCollecting,
    /** Another session in place of the running one, for the same purpose. */
    renew: () => lastRequest && void open(lastRequest),
    close,
    stop,
  }
}
