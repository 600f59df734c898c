import { getPhoneShell } from './phone-shell'

/**
 * Which host runs this page, fixed for the life of the page. The desktop host has put its own `api` there before any
 * script runs; the phone shell its global object; a plain browser neither.
 */
export const isDesktopHost = 'api' in globalThis && !globalThis.api?.__web
export const isWebBuild = !isDesktopHost
export const isPhoneShell = isWebBuild && getPhoneShell() !== undefined

/** What the current host can do. Decide by this table, never by probing the bridge: in the browser every member reads as callable. */
export const hostCapabilities = {
  /** The page may show system notifications itself. */
  nativeNotifications: isWebBuild && !isPhoneShell,
  multiWindow: isDesktopHost,
  screenShareSend: isDesktopHost,
  desktopCapturer: isDesktopHost,
  sshLocal: isDesktopHost,
  bluetooth: isDesktopHost,
  localScan: isDesktopHost,
  'shell.open': isDesktopHost,
  androidMirror: isDesktopHost,
} satisfies Record<string, boolean>

export type HostCapability = keyof typeof hostCapabilities

/** Where the browser build's page lives on its server; logins return there. */
export const webEntryPath = '/web/'

/** Base address of the messenger server: set at build time for the phone, else the page's own origin. */
export const serverBaseUrl: string = (import.meta.env.VITE_SERVER_URL || globalThis.location?.origin || '').replace(/\/+$/, '')

/** The address of a path that begins with "/api/v1/". */
export function restUrl(path: string): string {
  return serverBaseUrl + path
}

export const websocketUrl: string = `${serverBaseUrl.replace(/^http/, 'ws')}/api/v1/ws`
