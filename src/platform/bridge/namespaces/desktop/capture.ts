export interface CaptureSource {
  /** Works as a desktop capture id of `getUserMedia`. */
  id: string
  name: string
  type: 'screen' | 'window'
  /** A data address. */
  thumbnail: string
}

export interface CapturedImage {
  pngBase64: string
  width: number
  height: number
}

export type RegionResult = { cancelled: true } | ({ cancelled?: false } & CapturedImage)

export interface CaptureBridge {
  /** "denied" and "restricted" forbid recording. */
  permission(): Promise<{ status: string; appName?: string; executableName?: string; isPackaged?: boolean }>
  /** Makes the operating system list this application among those that ask. */
  primePermission(): Promise<unknown>
  openSystemPreferences(): Promise<unknown>
  listSources(): Promise<CaptureSource[]>
  captureSource(request: { sourceId: string }): Promise<CapturedImage>
  region: {
    /** Settles when one of the overlays it opens calls `finish` or `cancel`. */
    start(): Promise<RegionResult>
    finish(result: RegionResult): Promise<unknown>
    cancel(): Promise<unknown>
  }
  overlayBg(request: { session: string; display: string }): Promise<
    | {
        pngBase64: string
        native_width: number
        native_height: number
        display_bounds: { width: number; height: number }
      }
    | null
    | undefined
  >
  save(image: { pngBase64: string }): Promise<{ filePath: string; thumbPath: string }>
  copy(image: { pngBase64: string }): Promise<unknown>
  readFile(path: string): Promise<{ pngBase64: string } | null | undefined>
  deleteFile(path: string): Promise<unknown>
  showInFolder(path: string): Promise<unknown>
}
