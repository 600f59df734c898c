import { useEffect, useRef, useState } from 'react'
import { isRoomMachine } from '~/foundation/window/room-mode'
import type { NotificationToast, ToastPopup } from '~/platform/bridge/bridge'
import { announcesAny, belongsTo, type NotificationBanner, withNotice, withoutDeleted } from '~/platform/notices/notice-list'
import { ToastStack } from './ToastStack'
import { toastChime } from './toast-chime'

/** The host's side of the popup; a host may lack any of it. */
const host: Partial<ToastPopup> = globalThis.toast ?? {}

function completed({ peer_tag = null, reply_to_id = null, image = null, sound: _sound, ...notice }: NotificationToast) {
  return { ...notice, peer_tag, reply_to_id, image }
}

/** Only the cards are to be seen of this window. */
function clearBackground(): void {
  for (const element of [document.documentElement, document.body, document.getElementById('root')]) {
    if (element) Object.assign(element.style, { background: 'transparent', margin: '0', overflow: 'hidden' })
  }
}

let isForRoom = false

/** Whether this machine is a screen for a whole room now. While the settings can't be read, it is what it was. */
async function readIsForRoom(): Promise<boolean> {
  try {
    isForRoom = isRoomMachine(await api.getSettings())
  } catch (failure) {
    console.warn('[notices] settings not read', failure)
  }
  return isForRoom
}

/** The notices that the host hands to this window, newest first. */
function useHostNotices() {
  const [notices, setNotices] = useState<NotificationBanner[]>([])
  useEffect(() => {
    // A notice waits for the settings, and what takes it away must not overtake it.
    let last: Promise<void> = Promise.resolve()
    const inTurn = (step: () => void | Promise<void>) => {
      last = last.then(step)
    }
    const drop = (isGone: (notice: NotificationBanner) => boolean) =>
      inTurn(() => setNotices((list) => list.filter((notice) => !isGone(notice))))
    const subscriptions = [
      host.onDismissIds?.((ids) => drop(announcesAny(ids))),
      host.onDismissConv?.((conversation) => drop(belongsTo(conversation))),
      host.onDismissAll?.(() => drop(() => true)),
      api.onMessageDeleted?.(({ notification_id }) => inTurn(() => setNotices((list) => withoutDeleted(list, notification_id)))),
    ]
    host.ready?.()
    subscriptions.push(
      host.onAdd?.((notice) =>
        inTurn(async () => {
          if (await readIsForRoom()) return
          setNotices((list) => withNotice(list, completed(notice), { apartByChannel: true }))
          if (notice.sound) toastChime()
        }),
      ),
    )
    return () => {
      for (const unsubscribe of subscriptions) unsubscribe?.()
    }
  }, [])
  return [notices, setNotices] as const
}

/** The desktop host's popup window with the message notices. The host makes the window as high as its content. */
export function ToastStackWindow() {
  const [notices, setNotices] = useHostNotices()
  const content = useRef<HTMLDivElement>(null)

  useEffect(clearBackground, [])
  useEffect(() => {
    const box = content.current
    if (!box) return
    const report = () => host.resize?.(notices.length ? Math.ceil(box.getBoundingClientRect().height) : 0)
    report()
    const observer = new ResizeObserver(report)
    observer.observe(box)
    return () => observer.disconnect()
  }, [notices])

  const remove = (notice: NotificationBanner) => setNotices((list) => list.filter((other) => other !== notice))
  return (
    <div ref={content} className="absolute top-0 right-0 flex w-98 flex-col px-6.5 pt-5.5 pb-7.5">
      <ToastStack
        notices={notices}
        onChoose={(notice) => {
          host.activate?.({ id: notice.id, channel_slug: notice.channel_slug, peer_tag: notice.peer_tag })
          remove(notice)
        }}
        onClose={remove}
        onCloseAll={() => {
          setNotices([])
          host.closeAll?.()
        }}
      />
    </div>
  )
}
