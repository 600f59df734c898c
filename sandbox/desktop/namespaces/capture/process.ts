/*
 * Keeps what outlives a single page call in screen capture: frozen moments by session, and the
 * paths of saved pictures. A session begins with `freeze`, is awaited by `chosenRegion` and ends
 * in `settle`, either with the overlay's result or as cancelled when its window closes. Full
 * pictures go into the machine's folder, while thumbnails stay in memory. Both are reached only by
 * the paths that `save` handed out.
 */
import { randomUUID } from 'node:crypto'
import type { CaptureBridge, RegionResult } from '~/platform/bridge/namespaces/desktop/capture'
import type { Desktop } from '../../process/desktop'
import type { HostWindow } from '../../process/windows'

/** A display that stands still while the user drags a region over it. */
interface Freeze {
  at: number
  /**
   * Absent until `chosenRegion` waits for the session.
   */
  settle?(result: RegionResult): void
}

const folderPath = '/captures/'
const thumbnailPath = '/captures/thumbnails/'

/** The permission to record the screen, which is given unless a test answers otherwise, and the files of what was captured. */
export function members({ log, folder, windows, world }: Desktop) {
  const freezes = new Map<string, Freeze>()
  const thumbnails = new Map<string, Buffer>()
  /** By path, the name in the machine's folder. Other files are out of reach here. */
  const captures = new Map<string, string>()

  function settle({ query }: HostWindow, result: RegionResult): void {
    // The session comes from the window's own address, so the overlay needs not name it in its
    // call.
    const session = query.get('session') ?? ''
    freezes.get(session)?.settle?.(result)
    // Deleting makes the first result final: the close that follows a finished region finds
    // nothing to settle.
    freezes.delete(session)
  }
  windows.onClose((window) => settle(window, { cancelled: true }))

  const permission: CaptureBridge['permission'] = async () => ({
    status: 'granted',
    appName: 'Parlora',
    executableName: 'Parlora',
    isPackaged: true,
  })
  return {
    permission,
    primePermission: () => log('capture: asked for the permission'),
    openSystemPreferences: () => log('capture: opened the privacy settings'),

    freeze(): string {
      const session = randomUUID()
      freezes.set(session, { at: world.now() })
      return session
    },
    frozenAt: (session: string) => freezes.get(session)?.at ?? null,
    chosenRegion: (session: string) =>
      new Promise<RegionResult>((resolve) => {
        // A session that is already over answers as cancelled, since nobody would settle the
        // promise any more.
        const freeze = freezes.get(session)
        if (freeze) freeze.settle = resolve
        else resolve({ cancelled: true })
      }),
    finishRegion(this: HostWindow, result: RegionResult) {
      settle(this, result)
    },

    save(pngBase64: string, thumbnailBase64: string) {
      // A time of 09:08:07 becomes 09.08.07, because Windows allows no colons in file names. The
      // clock is the world's, written in UTC.
      const time = new Date(world.now()).toISOString().slice(0, 19).replace('T', ' ').replaceAll(':', '.')
      const name = folder.save(`스크린샷 ${time}.png`, { mime: 'image/png', bytes: Buffer.from(pngBase64, 'base64') })
      // The paths use the name that the folder answered, not the one that was asked for.
      captures.set(folderPath + name, name)
      thumbnails.set(thumbnailPath + name, Buffer.from(thumbnailBase64, 'base64'))
      return { filePath: folderPath + name, thumbPath: thumbnailPath + name }
    },
    readFile(path: string) {
      const bytes = thumbnails.get(path) ?? folder.get(captures.get(path) ?? '')?.bytes
      return bytes ? { pngBase64: bytes.toString('base64') } : null
    },
    deleteFile(path: string) {
      folder.remove(captures.get(path) ?? '')
      captures.delete(path)
      thumbnails.delete(path)
    },
  }
}
