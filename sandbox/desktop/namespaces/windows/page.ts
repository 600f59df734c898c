import type { ImageWindowRequest } from '~/platform/bridge/core'
import { emitWsEvent } from '~/platform/bridge/event-bus'
import type { AppWindowRequest } from '~/platform/bridge/namespaces/desktop/members'
import { fileMembers as browserFiles } from '~/platform/web-bridge/core/files'
import type { PageMembers } from '../../page/members'
import { openWindow } from '../../page/open-window'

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

declare global {
  /** What the picture window shows, and what its buttons ask of the window that opened it. */
  var pictureWindow: { request: ImageWindowRequest; ask(what: 'annotate' | 'download', attachmentIndex: number): void } | undefined
}

async function openImageWindow(request: ImageWindowRequest): Promise<{ ok: boolean }> {
  globalThis.pictureWindow = {
    request,
    ask(what, attachment_index) {
      window.focus()
      emitWsEvent(`image-viewer:${what}`, { notification_id: request.notification_id ?? '', attachment_index })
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
  openDocumentWindow: browserFiles.openDocumentWindow,
  onDocumentViewerState: () => () => undefined,
})
