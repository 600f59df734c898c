/*
 * Plays the Bluetooth radio of the desktop: a window asks for devices, hears them one by one, and
 * its page answers with `selectDevice` or `cancel`, which settles the promise that `requestDevice`
 * returned. A chosen device goes into `granted`, which all windows share and which `connect`
 * demands. Links are kept for each window, so `write` works only from the window that connected.
 * Frames go to the printer through `write` and come back as notifications from the `Central` made
 * in `connect`. Closing a window cancels its request and disconnects its links.
 */
import { minuteMs } from '~/foundation/dates/durations'
import type { BluetoothBridge } from '~/platform/bridge/namespaces/desktop/devices'
import type { Central, PlayedPrinter } from '../../../server/label-printers/played-printer'
import { labelPrintersOf } from '../../../server/label-printers/printers'
import type { Desktop } from '../../process/desktop'
import type { Answered, HostWindow } from '../../process/windows'

/** What the page's request says of the devices it wants. */
interface DeviceWish {
  acceptsAll: boolean
  services: string[]
  prefixes: string[]
}

export interface DeviceName {
  id: string
  name: string
}

/** The radio as the page's `navigator.bluetooth` uses it; bytes cross as Base64. */
export interface Radio {
  requestDevice(wish: DeviceWish): Promise<DeviceName>
  grantedDevices(): Promise<DeviceName[]>
  forget(id: string): Promise<void>
  connect(id: string): Promise<void>
  disconnect(id: string): Promise<void>
  write(id: string, frame: string): Promise<void>
}

const printerService = 'e7810a71-73ae-499d-8c15-faa9aef0c3f2'

/** What else is in the air of an office. Nobody can print on it. */
const otherDevices: DeviceName[] = [
  { id: 'hx0PqVb1Zr8sTtEarbuds==', name: 'Buds 3 (한지우)' },
  { id: 'pL9dKe4mUu6yWwBeacon0==', name: '' },
]

/** Devices are heard one after the other. */
const hearingMs = 400

/**
 * The open chooser of one window. Either method ends it: the timers stop and the entry leaves
 * `requests` before the promise settles.
 */
interface Request {
  choose(id: string): void
  cancel(): void
}

export function members(desktop: Desktop): Answered<BluetoothBridge> & { radio: Radio } {
  const { world, windows } = desktop
  const requests = new Map<HostWindow, Request>()
  const granted = new Map<string, DeviceName>()
  const links = new Map<HostWindow, Map<string, Central>>()
  const printerOf = (id: string): PlayedPrinter | undefined => labelPrintersOf(world).find((printer) => printer.id === id)

  function isWanted({ id, name }: DeviceName, { acceptsAll, services, prefixes }: DeviceWish): boolean {
    // Only printers offer the service, so the other devices show up just for `acceptsAll` or a
    // matching name prefix.
    const offersService = printerOf(id) !== undefined && services.includes(printerService)
    return acceptsAll || offersService || prefixes.some((prefix) => name.startsWith(prefix))
  }

  function request(window: HostWindow, wish: DeviceWish): Promise<DeviceName> {
    const printers = labelPrintersOf(world).filter((printer) => printer.isAdvertising())
    const near = [...printers, ...otherDevices].filter((device) => isWanted(device, wish)).map(({ id, name }) => ({ id, name }))
    const tell = (heard: DeviceName[]) =>
      window.tell(
        'bluetooth.onDevices',
        heard.map(({ id, name }) => ({ deviceId: id, deviceName: name })),
      )
    // The empty list comes first, so that the page starts without the devices of an earlier
    // request.
    tell([])
    return new Promise((resolve, reject) => {
      // The list grows by one device at a time and is sent whole. With three devices near, the
      // page hears one at 400 ms, two at 800 ms and three at 1200 ms.
      const stops = near.map((_, place) => world.at(world.now() + hearingMs * (place + 1), () => tell(near.slice(0, place + 1))))
      // Stopping the timers matters for the next request too: the ten-minute timer looks up the
      // window's current request, and a leftover one would cancel a newer chooser.
      const end = () => {
        for (const stop of stops) stop()
        requests.delete(window)
      }
      // A forgotten request would keep the radio busy.
      stops.push(world.at(world.now() + 10 * minuteMs, () => requests.get(window)?.cancel()))
      requests.set(window, {
        choose(id) {
          const device = near.find((known) => known.id === id)
          // An id that was not near leaves the chooser open.
          if (!device) return
          end()
          granted.set(id, device)
          resolve(device)
        },
        cancel() {
          end()
          reject(new Error('NotFoundError: User cancelled the requestDevice() chooser.'))
        },
      })
    })
  }

  windows.onClose((window) => {
    requests.get(window)?.cancel()
    // `loseLink` deletes from this same map, which a Map allows while it is being iterated.
    for (const [id, central] of links.get(window) ?? []) printerOf(id)?.disconnect(central)
    links.delete(window)
  })

  return {
    async selectDevice(this: HostWindow, id) {
      requests.get(this)?.choose(id)
    },
    async cancel(this: HostWindow) {
      requests.get(this)?.cancel()
    },
    radio: {
      requestDevice(this: HostWindow, wish) {
        // A window has one chooser at most. A second request rejects the first before it takes its
        // place.
        requests.get(this)?.cancel()
        return request(this, wish)
      },
      grantedDevices: async () => [...granted.values()],
      // Later calls of `connect` for this id fail until the user has chosen the device again.
      forget: async (id) => void granted.delete(id),
      async connect(this: HostWindow, id) {
        const printer = printerOf(id)
        // The other devices can be chosen and granted, but no printer stands behind them, so
        // connecting fails here.
        if (!granted.has(id) || !printer) throw new Error('NetworkError: Connection attempt failed.')
        const central: Central = {
          hear: (frame) => this.tell('bluetooth.radio.onNotification', { id, frame: frame.toString('base64') }),
          // The entry goes before the page is told, so a `write` that answers the event already
          // finds no link.
          loseLink: () => {
            links.get(this)?.delete(id)
            this.tell('bluetooth.radio.onDisconnected', id)
          },
        }
        // The link is noted after connecting, so a `connect` that throws leaves no entry that
        // `write` would accept.
        printer.connect(central)
        links.set(this, (links.get(this) ?? new Map()).set(id, central))
      },
      async disconnect(this: HostWindow, id) {
        const central = links.get(this)?.get(id)
        if (central) printerOf(id)?.disconnect(central)
      },
      async write(this: HostWindow, id, frame) {
        if (!links.get(this)?.has(id)) throw new Error('NetworkError: GATT Server is disconnected. Cannot perform GATT operations.')
        printerOf(id)?.receive(Buffer.from(frame, 'base64'))
      },
    },
  }
}
