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

export type PushPermission = 'prompt' | 'prompt-with-rationale' | 'granted' | 'denied'

/** A notification in the phone's list, and what the server sent with it. */
export interface DeliveredPush {
  id: string
  tag?: string
  data?: Record<string, unknown>
}

/** A downloaded bundle, and the version it was downloaded as. */
export interface PageBundle {
  id: string
  version: string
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
  /**
   * Newer bundles of this page, without reinstalling the app. It checks integrity and origin of what it downloads, and never
   * starts a bundle that fails.
   */
  LiveUpdate?: {
    /** Tells that the running bundle came up. */
    reportStarted(): Promise<void>
    listBundles(): Promise<PageBundle[]>
    download(address: string, version: string): Promise<PageBundle>
    /** The page loads anew. */
    switchTo(id: string): Promise<void>
    useFromNextStart(id: string): Promise<void>
  }
  NativeHttp?: {
    /** Encodes the body by its content type; a JSON answer comes parsed. */
    post(address: string, headers: Record<string, string>, body: Record<string, unknown>): Promise<{ status: number; data: unknown }>
  }
  Push?: {
    checkPermission(): Promise<PushPermission>
    requestPermission(): Promise<PushPermission>
    /** Its outcome comes as an event: "registered" or "registrationFailed". */
    register(): Promise<void>
    /** Gives the phone's push token up: nothing sent to it arrives any more. The next `register` gets another one. */
    unregister?(): Promise<void>
    /** How the phone presents a kind of notification: importance 1 to 5, visible on the lock screen or not. */
    createChannel?(channel: {
      id: string
      name: string
      description: string
      importance: number
      visibility: number
      vibration: boolean
      lights: boolean
    }): Promise<void>
    listDelivered?(): Promise<DeliveredPush[]>
    removeDelivered?(notices: DeliveredPush[]): Promise<void>
    removeAllDelivered?(): Promise<void>
    addListener(event: 'registered', listener: (event: { token: string }) => void): ListenerHandle
    addListener(event: 'registrationFailed', listener: (event: { error: unknown }) => void): ListenerHandle
    /** "received" while the app is open; a "tapped" that nobody heard waits for its listener. */
    addListener(event: 'received' | 'tapped', listener: (push: { data?: Record<string, unknown> }) => void): ListenerHandle
  }
  /** What other apps of the phone share with this one. */
  ParloraShare?: {
    /** A share that came before the app listened, once. */
    getPendingShare(): Promise<{ share?: unknown } | undefined>
    addListener(event: 'shareReceived', listener: (share: unknown) => void): ListenerHandle | Promise<ListenerHandle>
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
