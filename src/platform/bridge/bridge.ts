import type { CalendarBridge, CoreBridge, MailBridge, TasksBridge, ThreadsBridge } from './core'

/** Everything the interface asks of its host. The desktop host supplies the object; elsewhere the web adapter does. */
export interface Bridge extends CoreBridge {
  threads: ThreadsBridge
  tasks: TasksBridge
  calendar: CalendarBridge
  mail: MailBridge
}

/** The desktop's notification popup; a do-nothing object elsewhere. */
export interface ToastPopup {
  ready(): void
  resize(height: number): void
  activate(notice: { id: string; channel_slug: string | null; peer_tag?: string | null }): void
  closeAll(): void
  onDismissIds(callback: (ids: string[]) => void): () => void
  onAdd(callback: (notice: unknown) => void): () => void
}

declare global {
  var api: Bridge
  var toast: ToastPopup
}
