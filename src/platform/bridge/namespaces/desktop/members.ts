import type { Subscribe } from '../../events'
import type { SlideNav } from '../../tool-records/slide-nav'

export type { SlideNav }

export type AppWindowKind = 'channel' | 'project' | 'proposal' | 'pending' | 'notifications' | 'dm' | 'calendar' | 'mail' | 'plugin'

/** A window of its own for one conversation, tool or page; the host keeps one for each kind and argument. */
export interface AppWindowRequest {
  kind: AppWindowKind
  /** The conversation's key for the first four kinds, the plugin's id for "plugin". */
  arg?: string | null
  /** The message to scroll to; the thread's parent when a reply is meant. */
  focusMessageId?: string | null
  focusReplyId?: string | null
}

/** Members beside the namespaces that only the desktop host has. */
export interface DesktopMembers {
  appVersion?: string
  /** Signs in by user tag, where the server has no single sign-on. */
  registerDevice(request: { user_tag: string; server_url: string }): Promise<void>
  openAppWindow?(request: AppWindowRequest): Promise<unknown>
  openChannelWindow?(request: { slug: string }): Promise<unknown>
  /** Answers whether the window now stays above the others. */
  setWindowAlwaysOnTop?(onTop: boolean): Promise<boolean>
  openSlideViewer?(request: { deckId: string }): Promise<unknown>
  /** Reaches the main window's `onSlideNavigate`. */
  slideNavigate?(nav: SlideNav): Promise<unknown>
  onSlideNavigate: Subscribe<SlideNav>
  onDocumentViewerState: Subscribe<{ key: string; status: 'ready' | 'error' | 'closed' }>
  /** A path; nothing when the user cancelled. */
  openVideoFileDialog(): Promise<string | null | undefined>
  saveSnapshot(name: string, bytes: Uint8Array | ArrayBuffer): Promise<{ saved: boolean; path?: string }>
  /** A day of the work board changed. */
  onStatusUpdated: Subscribe<{ date: string }>
  /** Somebody drew on a picture that is no message's attachment. */
  onAnnotationUpdated: Subscribe<{ scope: string; ref_id: string; annotations: unknown[] }>
}
