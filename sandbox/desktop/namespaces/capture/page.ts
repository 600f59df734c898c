/*
 * Gives the page pictures and streams of drawn screens in place of real ones. Loading the module
 * replaces `getUserMedia`, and `members` offers sources, stills, region capture and saved files. A
 * region takes two windows: `start` freezes the moment in the host process, opens the overlay with
 * the session in its address and waits. The overlay fetches its background by `overlayBg`, and its
 * `finish` or `cancel` goes through the host back to the waiting `start`. Drawing happens here in
 * the page, while the host keeps permission, sessions and files.
 */
import { fromBase64, toBase64 } from '~/foundation/files/base64'
import { fieldsOf, numberOf } from '~/platform/bridge/json-fields'
import type { CaptureBridge, CapturedImage, RegionResult } from '~/platform/bridge/namespaces/desktop/capture'
import type { PageMembers } from '../../page/members'
import { openWindow } from '../../page/open-window'
import { inProcess } from '../../page/process'
import { type DrawnScreen, drawnScreens, drawScreen } from '../../screens/drawn-screens'
import { fittedSize, streamScreen } from '../../screens/moving-picture'
import { findScreen, followScreen, openScreens } from './open-screens'

interface CaptureProcess
  extends Pick<CaptureBridge, 'permission' | 'primePermission' | 'openSystemPreferences' | 'readFile' | 'deleteFile'> {
  /** Answers the session of the frozen displays. */
  freeze(): Promise<string>
  /**
   * Null once the session has ended, or if there never was one.
   */
  frozenAt(session: string): Promise<number | null>
  /**
   * Stays pending until the overlay reports a result or closes.
   */
  chosenRegion(session: string): Promise<RegionResult>
  finishRegion(result: RegionResult): Promise<void>
  save(pngBase64: string, thumbnailBase64: string): ReturnType<CaptureBridge['save']>
}

const host = inProcess<CaptureProcess>('capture')
const thumbnailSize = { maxWidth: 320, maxHeight: 180 }
/** Where the application stands: the one of double density. A browser opens one window for a click, so the other display gets no overlay. */
const ownDisplay = drawnScreens.find(({ type, density }) => type === 'screen' && density > 1)

function canvasOf(size: { width: number; height: number }, draw: (surface: CanvasRenderingContext2D) => void): HTMLCanvasElement {
  // The size is set before drawing, because setting it later would wipe the canvas. Without a 2D
  // context the canvas stays blank.
  const canvas = Object.assign(document.createElement('canvas'), size)
  const surface = canvas.getContext('2d')
  if (surface) draw(surface)
  return canvas
}

async function pngOf(canvas: HTMLCanvasElement): Promise<string> {
  // `toBlob` answers null when it can't encode the canvas, for example when a side is zero.
  const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'))
  if (!file) throw new Error('This browser makes no pictures.')
  return toBase64(file)
}

const thumbnailOf = (screen: DrawnScreen) =>
  canvasOf(fittedSize(screen, thumbnailSize), (surface) => drawScreen(surface, screen, Date.now())).toDataURL()

/** The whole source with all its pixels. */
async function pictureOf(screen: DrawnScreen, time: number): Promise<CapturedImage> {
  const size = fittedSize(screen, {})
  return { pngBase64: await pngOf(canvasOf(size, (surface) => drawScreen(surface, screen, time))), ...size }
}

async function smallCopyOf(pngBase64: string): Promise<string> {
  const picture = await createImageBitmap(new Blob([fromBase64(pngBase64)]))
  // The tighter limit wins, and small pictures are not enlarged. 1280 × 720 gives a scale of 0.25
  // and so 320 × 180, while 600 × 1800 gives 0.1 and so 60 × 180.
  const scale = Math.min(1, thumbnailSize.maxWidth / picture.width, thumbnailSize.maxHeight / picture.height)
  // A very flat picture would round to nothing: 4000 × 5 scales by 0.08, and its height of 0.4 is
  // raised to 1.
  const size = { width: Math.max(1, Math.round(picture.width * scale)), height: Math.max(1, Math.round(picture.height * scale)) }
  return pngOf(canvasOf(size, (surface) => surface.drawImage(picture, 0, 0, size.width, size.height)))
}

/** The browser takes pictures only from the window that has the focus; what it refuses is not worth a failure. */
async function copyPicture(pngBase64: string): Promise<void> {
  try {
    await navigator.clipboard.write([new ClipboardItem({ 'image/png': new Blob([fromBase64(pngBase64)], { type: 'image/png' }) })])
  } catch (refusal) {
    console.info('[sandbox] the clipboard stays as it was:', refusal)
  }
}

async function requirePermission(): Promise<void> {
  if ((await host.permission()).status !== 'granted') throw new DOMException('Permission denied by system', 'NotAllowedError')
}

async function endRegion(result: RegionResult): Promise<void> {
  // The result must arrive before the window closes. Closing settles the same session as
  // cancelled, which does nothing once the session is gone but would otherwise win.
  await host.finishRegion(result)
  close()
}

const { mediaDevices } = navigator
/**
 * Taken before the replacement below, which would otherwise call itself, and bound because the
 * browser's method needs `mediaDevices` as its `this`.
 */
const askBrowser = mediaDevices.getUserMedia.bind(mediaDevices)

/** A browser refuses to capture a desktop: such requests get the drawn one, all others what the browser has. */
mediaDevices.getUserMedia = async (wanted = {}) => {
  // Desktop requests name their source in the `mandatory` form of constraints. What remains there
  // are the limits of size and frame rate.
  const { chromeMediaSource, chromeMediaSourceId, ...limits } = fieldsOf(fieldsOf(wanted.video).mandatory)
  if (chromeMediaSource !== 'desktop') return askBrowser(wanted)
  // The permission is asked first, so a refusal is reported as such even when the source doesn't
  // exist.
  await requirePermission()
  if (wanted.audio) throw new DOMException('The drawn screens are silent', 'NotFoundError')
  const screen = await findScreen(chromeMediaSourceId)
  if (!screen) throw new DOMException('Could not start video source', 'NotReadableError')
  const size = {
    maxWidth: numberOf(limits.maxWidth),
    maxHeight: numberOf(limits.maxHeight),
    maxFrameRate: numberOf(limits.maxFrameRate),
  }
  // `followScreen` lets the stream take over a mirrored window's new look while it runs.
  return streamScreen(screen, size, followScreen(screen))
}

export const members: PageMembers = () => ({
  capture: {
    permission: host.permission,
    primePermission: host.primePermission,
    openSystemPreferences: host.openSystemPreferences,
    listSources: async () =>
      (await openScreens()).map((screen) => ({ id: screen.id, name: screen.name, type: screen.type, thumbnail: thumbnailOf(screen) })),
    captureSource: async ({ sourceId }) => {
      // The permission is read anew for each capture, not remembered from `listSources`.
      await requirePermission()
      const screen = await findScreen(sourceId)
      if (!screen) throw new Error('The source is gone.')
      return pictureOf(screen, Date.now())
    },
    region: {
      start: async () => {
        await requirePermission()
        // The session has to exist before the overlay opens, since the overlay finds the frozen
        // moment by the id in its address.
        const session = await host.freeze()
        const asked = new URLSearchParams({ 'capture-overlay': '1', display: ownDisplay?.id ?? '', session })
        openWindow(`/desktop/?${asked}`, 'capture-overlay', ownDisplay, false)
        return host.chosenRegion(session)
      },
      finish: endRegion,
      cancel: () => endRegion({ cancelled: true }),
    },
    overlayBg: async ({ session, display }) => {
      const time = await host.frozenAt(session)
      const screen = drawnScreens.find(({ id }) => id === display)
      // Compared with null because zero would be a moment like any other.
      if (time === null || !screen) return null
      const { pngBase64, width, height } = await pictureOf(screen, time)
      // The native size counts the picture's pixels and the bounds count the overlay's own units.
      // A picture 2880 wide in a window 1440 wide means two pixels for each unit dragged.
      return { pngBase64, native_width: width, native_height: height, display_bounds: { width: innerWidth, height: innerHeight } }
    },
    // The small copy is made first, so a picture that can't be decoded fails before anything is
    // stored.
    save: async ({ pngBase64 }) => host.save(pngBase64, await smallCopyOf(pngBase64)),
    copy: ({ pngBase64 }) => copyPicture(pngBase64),
    readFile: host.readFile,
    deleteFile: host.deleteFile,
    showInFolder: async () => void openWindow('/desktop/folder/', 'folder', { width: 480, height: 560 }),
  },
})
