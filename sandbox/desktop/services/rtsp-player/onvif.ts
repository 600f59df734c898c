/*
 * Answers ONVIF requests on behalf of the office's cameras: who is there, which streams a camera
 * has, and a change of its address. The last two take the same path, first finding the camera by
 * its service address, then checking the login, and then doing the work. Failures are returned as
 * values with an error text, not thrown.
 */
import { moveDevice } from '../../../server/company/office'
import { isLogin } from '../../process/camera-streams'
import type { Desktop } from '../../process/desktop'
import { devicesInEarshot, isInReach, reachDevice } from '../../process/local-network'

interface CameraRequest {
  device_xaddr: string
  username?: string
  password?: string
}

/**
 * The name travels inside a scope, not in a field of its own, so a receiver has to read it from
 * there.
 */
const hit = (ip: string, name: string, vendor_hint?: string) => ({
  ip,
  scopes: ['onvif://www.onvif.org/type/video_encoder', `onvif://www.onvif.org/name/${name}`],
  vendor_hint,
  xaddrs: [`http://${ip}/onvif/device_service`],
})

/**
 * The common part of both failures; each method adds its own streams or reboot field. needsAuth
 * tells the caller whether another login could help.
 */
const unreachable = { ok: false, needsAuth: false, error: '카메라에 연결할 수 없습니다.' }
const refused = { ok: false, needsAuth: true, error: 'ter:NotAuthorized' }

/** What the office's cameras answer to those who ask by ONVIF. */
export function onvif(desktop: Desktop) {
  // Looks a device up by the host part of its service address. An address that cannot be parsed,
  // one where no device is reached and a device without a camera all end as unreachable for the
  // callers.
  const cameraAt = (xaddr: string) => {
    const device = URL.canParse(xaddr) ? reachDevice(desktop, new URL(xaddr).hostname) : undefined
    return device?.camera && { device, camera: device.camera }
  }
  return {
    /** Of what hears the question, only cameras in reach can answer. The simulator on this machine does too. */
    discover: () => [
      ...devicesInEarshot(desktop)
        .filter(({ camera, ip }) => camera && isInReach(desktop, ip))
        .map(({ ip, hostname, id, vendor }) => hit(ip, hostname ?? id, vendor)),
      hit('127.0.0.1', 'SimCam-Front'),
      hit('127.0.0.1', 'SimCam-Garage'),
    ],
    resolve({ device_xaddr, username, password }: CameraRequest) {
      const found = cameraAt(device_xaddr)
      if (!found) return { ...unreachable, streams: [] }
      if (!isLogin(found.device, username, password)) return { ...refused, streams: [] }
      // The main stream is chosen after the filter: if the stills came first in the list, the
      // stream behind them would get place 0 and be the main one.
      const streams = found.camera.streams
        .filter(({ view }) => view !== 'garage-stills')
        .map(({ path, view }, place) => {
          // The gate view is 1280 by 720, each other one 640 by 360.
          const [width, height] = view === 'gate' ? [1280, 720] : [640, 360]
          return { rtsp_url: `rtsp://${found.device.ip}:554${path}`, is_main: place === 0, width, height }
        })
      return { ok: true, needsAuth: false, error: null, streams }
    },
    /** The camera is at its new address from then on, for everybody. */
    setAddress({ device_xaddr, username, password, address }: CameraRequest & { address: string }) {
      const found = cameraAt(device_xaddr)
      if (!found) return { ...unreachable, reboot: false }
      if (!isLogin(found.device, username, password)) return { ...refused, reboot: false }
      // Comes after the login check, so a wrong login moves nothing. When the move is turned down,
      // ok is false and the error names the address as the reason.
      const ok = moveDevice(desktop.world, found.device, address)
      return { ok, needsAuth: false, reboot: false, error: ok ? null : 'ter:InvalidIPv4Address' }
    },
  }
}
