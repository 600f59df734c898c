import type { Subscribe } from '../../events'

export type UpdateState =
  | { kind: 'idle' | 'checking' | 'not-available' }
  | { kind: 'available' | 'downloaded'; version: string; releaseNotes?: string }
  | { kind: 'progress'; percent: number; transferred: number; total: number }
  | { kind: 'error'; message?: string }

interface UpdateStatus {
  /** Automatic updates are off for this installation. */
  disabled: boolean
  state: UpdateState
  autoCheckEnabled: boolean
  currentVersion: string
}

/** Where the newest installer can be had by hand. */
export interface ManualDownloadInfo {
  latest_version: string
  platform: string
  dmg_url?: string
  exe_url?: string
  appimage_url?: string
  zip_url?: string
  release_page?: string
}

export interface InstallResult {
  ok: boolean
  /** Nothing happened yet: installing needs an administrator's password. */
  needsAuth?: boolean
  reason?: string
}

/** New versions of the installed application. */
export interface UpdateBridge {
  getStatus(): Promise<UpdateStatus>
  onEvent: Subscribe<UpdateState>
  /** The outcome comes as events. */
  check(): Promise<unknown>
  setAutoCheck(enabled: boolean): Promise<unknown>
  installNow(): Promise<InstallResult>
  installWithPassword?(password: string): Promise<InstallResult>
  getManualDownload(): Promise<ManualDownloadInfo>
}

export type RendererOtaEvent =
  | { event: 'download-start'; totalBytes?: number }
  | { event: 'download-progress'; doneBytes?: number; totalBytes?: number; doneFiles?: number; totalFiles?: number }
  | { event: 'ready'; note?: string }
  | { event: 'applying' }

export interface RendererOtaStatus {
  loaded?: number | null
  active?: number | null
  /** Present while a downloaded bundle waits to be applied. */
  pending?: unknown
}

export interface RendererOtaHistoryEntry {
  /** Epoch milliseconds. */
  ts: number
  /** "downloaded", "applied", "confirmed", "quarantined" or another name. */
  event: string
  note?: string
  bundleVersion?: number
}

/**
 * New versions of the screens alone. A bundle is named by its publish time in seconds; 0 or nothing means the one
 * built into the application.
 */
export interface RendererOtaBridge {
  getStatus(): Promise<RendererOtaStatus>
  getHistory(): Promise<RendererOtaHistoryEntry[]>
  onEvent: Subscribe<RendererOtaEvent>
  /** False when nothing was applied; otherwise the windows reload. */
  applyNow(): Promise<unknown>
  /** Tells the host that the window came up. */
  alive(): Promise<unknown>
}

export interface SkillEntry {
  name: string
  description: string
  version: string
  installedVersion?: string
  /** How many slash commands it brings. */
  commands: number
}

/** Command-line skills that the host installs on this machine. */
export interface SkillsBridge {
  list(): Promise<SkillEntry[]>
  install(name: string): Promise<{ version: string; commands?: number }>
}
