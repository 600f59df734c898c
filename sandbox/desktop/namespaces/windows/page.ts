import { routePath } from '~/foundation/server/route-path'
import type { ImageWindowRequest } from '~/platform/bridge/core'
import { emitWsEvent } from '~/platform/bridge/event-bus'
import type { AppWindowRequest } from '~/platform/bridge/namespaces/desktop/members'
import type { AnnotationShape } from '~/platform/bridge/records'
import { restPut } from '~/platform/rest'
import { fileMembers as browserFiles } from '~/platform/web-bridge/core/files'
import type { PageMembers } from '../../page/members'
import { openWindow } from '../../page/open-window'
import { listen } from '../../page/process'

/** One window for each kind and argument; one that is asked for a message again is loaded anew at that message. */
async function openAppWindow({ kind, arg, focusMessageId, focusReplyId }: AppWindowRequest): Promise<void> {
  const shown = new URLSearchParams({ kind })
  if (arg) shown.set('arg', arg)
  if (focusMessageId) shown.set('focusMsg', focusMessageId)
  if (focusReplyId) shown.set('focusReply', focusReplyId)
  const opened = openWindow('', `${kind}:${arg ?? ''}`)
  const isNew = opened.location.href === 'about:blank'
  if (!isNew && !focusMessageId) return
  opened.location.replace(`/desktop/#app-window?${shown}`)
  if (!isNew) opened.location.reload()
}

/** What the picture window shows, and what its buttons ask of the window that opened it. */
interface PictureWindow {
  request: ImageWindowRequest
  /** For a message's attachment, the application does the rest. */
  ask(what: 'annotate' | 'download', attachmentIndex: number): void
  /** For a picture with an `annotate_scope`, the host does. */
  saveDrawing(shapes: AnnotationShape[]): Promise<void>
  download(): Promise<unknown>
}

declare global {
  var pictureWindow: PictureWindow | undefined
}

async function openImageWindow(request: ImageWindowRequest): Promise<{ ok: boolean }> {
  globalThis.pictureWindow = {
    request,
    ask(what, attachment_index) {
      window.focus()
      emitWsEvent(`image-viewer:${what}`, { notification_id: request.notification_id ?? '', attachment_index })
    },
    async saveDrawing(shapes) {
      const { annotate_scope = '', annotate_ref_id = '', annotate_target = '0' } = request
      await restPut(routePath`/api/v1/annotations/${annotate_scope}/${annotate_ref_id}/${annotate_target}`, { shapes })
      request.annotations = shapes
    },
    download() {
      const ending = new URL(request.src).pathname.match(/\.\w+$/)?.[0] ?? ''
      return api.downloadFile({ url: request.src, name: request.title + ending })
    },
  }
  openWindow('/desktop/pictures/', 'pictures')
  return { ok: true }
}

let isOnTop = false

export const members: PageMembers = () => ({
  openAppWindow,
  openChannelWindow: ({ slug }) => openAppWindow({ kind: 'channel', arg: slug }),
  // A browser keeps no window above the others; the switch is all there is to see.
  setWindowAlwaysOnTop: async (onTop) => {
    isOnTop = onTop
    return isOnTop
  },
  openImageWindow,
  onAnnotationUpdated: (listener) =>
    listen<{ type: string } & Parameters<typeof listener>[0]>('frame', (frame) => {
      if (frame.type === 'annotation.updated') listener(frame)
    }),
  openDocumentWindow: browserFiles.openDocumentWindow,
  onDocumentViewerState: () => () => undefined,
})
