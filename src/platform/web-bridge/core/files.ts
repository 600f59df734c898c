import { recallPress } from '~/foundation/actions/recall-press'
import { saveBlob } from '~/foundation/files/save-file'
import { decoded } from '~/foundation/server/file-name'
import { runsScript } from '~/foundation/text/links'
import type { CoreBridge, DocumentRequest, DownloadProgress } from '~/platform/bridge/core'
import { errorMessage } from '~/platform/bridge/errors'
import { isPhoneShell, serverBaseUrl } from '~/platform/bridge/host'
import { getClientToken } from '~/platform/session/session'
import { uploadFile } from './upload'

async function fetchFile(address: string): Promise<Response> {
  const response = await fetch(address)
  if (!response.ok) throw new Error(`HTTP ${response.status}`)
  return response
}

async function downloadFile(
  { url, name }: { url: string; name: string },
  onProgress?: (progress: DownloadProgress) => void,
): Promise<{ saved: boolean; error?: string }> {
  try {
    const bytes = await (await fetchFile(url)).blob()
    saveBlob(name, bytes)
    onProgress?.({ received: bytes.size, total: bytes.size, done: true })
    return { saved: true }
  } catch (failure) {
    return { saved: false, error: errorMessage(failure) }
  }
}

/**
 * Where an upload lies on the server; null when the key leads elsewhere. Keys come from other users' messages, and the
 * address carries the reader's token.
 */
function uploadAddress(key: string): URL | null {
  const address = new URL(`${serverBaseUrl}/uploads/${key.replace(/^\/+/, '')}`)
  const steps = decoded(address.pathname).split(/[/\\]/)
  if (!address.pathname.startsWith('/uploads/') || steps.includes('..')) return null
  const token = getClientToken()
  if (token) address.search += `${address.search ? '&' : '?'}token=${encodeURIComponent(token)}`
  return address
}

const scriptableTypes = ['text/html', 'text/xml', 'application/xml', 'application/xhtml+xml', 'image/svg+xml']
const scriptableName = /\.(html?|xhtml|xml|svg)$/i

/** Exactly one type, with its parameters. Of any other answer a browser finds out by itself what it is. */
const singleType = /^([\w!#$&^.+-]+\/[\w!#$&^.+-]+)\s*(;[^,]*)?$/
const servedAsPage = /^(text\/(html|xsl)|(application|unknown)\/unknown|.*[/+]xml)$/i

/**
 * A page of the server's own origin could act for the user, so such files are saved and never opened. Name and type are the
 * sender's; a browser goes by what the server says.
 */
function mayRunScript({ name, mime }: DocumentRequest, address: URL, served: Headers): boolean {
  const type = mime?.split(';')[0]?.trim().toLowerCase() ?? ''
  const servedType = singleType.exec(served.get('Content-Type') ?? '')?.[1]
  return (
    !servedType ||
    servedAsPage.test(servedType) ||
    scriptableTypes.includes(type) ||
    scriptableName.test(name ?? '') ||
    scriptableName.test(decoded(address.pathname))
  )
}

async function openTab(address: string | URL): Promise<void> {
  await recallPress()
  window.open(address, '_blank', 'noopener')
}

const isPdf = ({ name, mime }: DocumentRequest) => mime === 'application/pdf' || /\.pdf$/i.test(name)

/** What each tab with a PDF shows. It is read once more when the tab is loaded anew. */
const pdfTabs = new Map<Window, string>()

async function openEmptyTab(): Promise<Window | null> {
  await recallPress()
  const tab = window.open('', '_blank')
  if (tab) tab.opener = null
  return tab
}

/** People pass a tab's address on, so it is not the file's own, which holds their token. */
function showPdf(tab: Window, file: Blob): void {
  for (const [earlier, address] of pdfTabs) {
    if (!earlier.closed) continue
    URL.revokeObjectURL(address)
    pdfTabs.delete(earlier)
  }
  // Whatever the server calls it: a page with a PDF's name could act for the user.
  const shown = URL.createObjectURL(new Blob([file], { type: 'application/pdf' }))
  pdfTabs.set(tab, shown)
  tab.location.replace(shown)
}

async function openDocumentWindow(document: DocumentRequest): Promise<{ ok: boolean; error?: string }> {
  const address = uploadAddress(document.key ?? '')
  if (!address) return { ok: false }
  const tab = !isPhoneShell && isPdf(document) ? await openEmptyTab() : null
  try {
    const file = await fetchFile(address.href)
    // On a phone another app opens it, by its address.
    if (isPhoneShell && !mayRunScript(document, address, file.headers)) {
      await file.body?.cancel()
      await openTab(address)
    } else if (tab) showPdf(tab, await file.blob())
    else saveBlob(document.name, await file.blob())
    return { ok: true }
  } catch (failure) {
    tab?.close()
    return { ok: false, error: `다운로드 실패: ${errorMessage(failure)}` }
  }
}

export const fileMembers = {
  uploadFile,
  downloadFile,
  saveFileAs: async ({ name, mime, data }) => {
    saveBlob(name, new Blob([data], { type: mime || 'application/octet-stream' }))
    return { saved: true }
  },
  openDocumentWindow,
  openImageWindow: async (request) => {
    window.dispatchEvent(new CustomEvent('parlora:web-image-viewer', { detail: request }))
    return { ok: true }
  },
  openExternal: async (address) => {
    if (runsScript(address)) return { ok: false }
    await openTab(address)
    return { ok: true }
  },
  writeTextToClipboard: async (text) => {
    try {
      await navigator.clipboard.writeText(text)
      return { ok: true }
    } catch {
      return { ok: false }
    }
  },
} satisfies Partial<CoreBridge>
