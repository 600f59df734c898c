import { fieldsOf, numberOf } from '~/platform/bridge/json-fields'
import type { CaptureBridge } from '~/platform/bridge/namespaces/desktop/capture'
import type { PageMembers } from '../../page/members'
import { inProcess } from '../../page/process'
import { type DrawnScreen, drawnScreens, drawScreen } from '../../screens/drawn-screens'
import { fittedSize, streamScreen } from '../../screens/moving-picture'

const host = inProcess<CaptureBridge>('capture')
const thumbnailSize = { maxWidth: 320, maxHeight: 180 }

function thumbnailOf(screen: DrawnScreen): string {
  const canvas = Object.assign(document.createElement('canvas'), fittedSize(screen, thumbnailSize))
  const surface = canvas.getContext('2d')
  if (surface) drawScreen(surface, screen, Date.now())
  return canvas.toDataURL()
}

const { mediaDevices } = navigator
const askBrowser = mediaDevices.getUserMedia.bind(mediaDevices)

/** A browser refuses to capture a desktop: such requests get the drawn one, all others what the browser has. */
mediaDevices.getUserMedia = async (wanted = {}) => {
  const { chromeMediaSource, chromeMediaSourceId, ...limits } = fieldsOf(fieldsOf(wanted.video).mandatory)
  if (chromeMediaSource !== 'desktop') return askBrowser(wanted)
  if ((await host.permission()).status !== 'granted') throw new DOMException('Permission denied by system', 'NotAllowedError')
  if (wanted.audio) throw new DOMException('The drawn screens are silent', 'NotFoundError')
  const screen = drawnScreens.find(({ id }) => id === chromeMediaSourceId)
  if (!screen) throw new DOMException('Could not start video source', 'NotReadableError')
  return streamScreen(screen, {
    maxWidth: numberOf(limits.maxWidth),
    maxHeight: numberOf(limits.maxHeight),
    maxFrameRate: numberOf(limits.maxFrameRate),
  })
}

export const members: PageMembers = () => ({
  capture: {
    permission: host.permission,
    primePermission: host.primePermission,
    openSystemPreferences: host.openSystemPreferences,
    listSources: async () =>
      drawnScreens.map((screen) => ({ id: screen.id, name: screen.name, type: screen.type, thumbnail: thumbnailOf(screen) })),
    captureSource: host.captureSource,
    region: inProcess('capture.region'),
    overlayBg: host.overlayBg,
    save: host.save,
    copy: host.copy,
    readFile: host.readFile,
    deleteFile: host.deleteFile,
    showInFolder: host.showInFolder,
  },
})
