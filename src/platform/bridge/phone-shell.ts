/** The native phone shell, as the page sees it: a global object the shell puts there before any script runs. */
export interface PhoneShell {
  platform: 'android' | 'ios'
  plugins: PhonePlugins
  /** A native file path as an address the page can load. */
  convertFileSrc(path: string): string
}

interface ListenerHandle {
  remove(): void
}

/** The shell's plugins by name; a shell may lack any of them, and callers then skip their phone-only work. */
export interface PhonePlugins {
  App?: {
    addListener(event: 'backButton', listener: () => void): ListenerHandle
    addListener(event: 'urlOpened', listener: (event: { url: string }) => void): ListenerHandle
    addListener(event: 'stateChanged', listener: (state: { active: boolean }) => void): ListenerHandle
    minimise?(): Promise<void>
    exit(): Promise<void>
    installedVersion(): Promise<string>
  }
  InAppBrowser?: {
    open(address: string): Promise<void>
    close(): Promise<void>
  }
  NativeHttp?: {
    /** Encodes the body by its content type; a JSON answer comes parsed. */
    post(address: string, headers: Record<string, string>, body: Record<string, unknown>): Promise<{ status: number; data: unknown }>
  }
  /** Private to the app and protected by the operating system. */
  PrivateStore?: {
    get(key: string): Promise<unknown>
    set(key: string, value: unknown): Promise<void>
    remove(key: string): Promise<void>
    clear(): Promise<void>
  }
}

declare global {
  var phoneShell: PhoneShell | undefined
}

export function getPhoneShell(): PhoneShell | undefined {
  return globalThis.phoneShell
}

export function getNativePlugin<Name extends keyof PhonePlugins>(name: Name): PhonePlugins[Name] {
  return getPhoneShell()?.plugins[name]
}

export function getPlatform(): 'android' | 'ios' | 'web' {
  return getPhoneShell()?.platform ?? 'web'
}

export function convertFileSrc(path: string): string {
  return getPhoneShell()?.convertFileSrc(path) ?? path
}
