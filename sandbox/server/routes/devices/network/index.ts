/*
 * Answers with a page for a device's address, registers the devices that colleagues have shared,
 * and offers a switch that crowds the office. The switch changes the world's own device list in
 * place.
 */
import { deviceAt, officeOf, officePrefix } from '../../../company/office'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { sharedSeedsOf } from '../../shell/shared-plugin-data'
import { devicePage } from './device-page'
import { seedSharedDevices } from './seed'
import { crowdOffice } from './switches'

/** The office's network as others see it: shared devices, and the page that each device would serve. */
export function routes({ app, world, onSwitch }: Context): void {
  // Stores a function, so the entries are built from the devices present when it is called.
  sharedSeedsOf(world).set('ip-scanner', () => seedSharedDevices(world))

  app.get<{ Params: { ip: string } }>('/office/devices/:ip', async (request, reply) => {
    const device = deviceAt(world, request.params.ip)
    if (!device) throw new Refusal(404, 'Nobody answers at this address.')
    return reply.type('text/html; charset=utf-8').send(devicePage(device))
  })

  onSwitch(crowdOffice, () => {
    const devices = officeOf(world)
    for (const device of devices) device.isOn = true
    const taken = new Set(devices.map(({ ip }) => ip))
    // Leaves out 0 and 255, the network and broadcast addresses.
    for (let end = 1; end <= 254; end++) {
      const ip = `${officePrefix}.${end}`
      // Known devices keep their address, and a second crowding finds the guests already there.
      if (taken.has(ip)) continue
      const mac = `02:1a:71:00:00:${end.toString(16).padStart(2, '0')}`
      devices.push({
        id: `guest-${end}`,
        ip,
        mac,
        vendor: 'Arden',
        hostname: `guest-${end}`,
        namedBy: 'dns',
        ports: [445],
        rtt: 9,
        isOn: true,
      })
    }
  })
}
