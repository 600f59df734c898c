/*
 * Serves the requests a player makes for itself: its playlist, heartbeats, play events and
 * pairing. Each handler takes the device id from askingDevice and not from the body, so a device
 * speaks only for itself. Heartbeat and pairing make a display for a device that has none; the
 * other two leave the displays alone.
 */
import { randomUUID } from 'node:crypto'
import { orientations } from '~/signage/digital-signage/records'
import type { Context } from '../../../context'
import { type Fields, fieldsOf, oneOf, textOf, timeOf } from '../../../request-fields'
import { signageOf } from './home'
import { type Display, type Report, type Signage, unassigned } from './records'
import { playerPlaylist } from './resolve'

const base = '/api/v1/signage/displays'

/**
 * Missing, non-finite and negative numbers all become 0, so sizes and durations need no further
 * check.
 */
const numberOf = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? Math.max(0, value) : 0)

function reportOf(body: Fields, at: number): Report {
  return {
    at,
    app_version: textOf(body.app_version) ?? null,
    screen_w: numberOf(body.screen_w),
    screen_h: numberOf(body.screen_h),
    current_asset_id: textOf(body.current_asset_id) ?? null,
  }
}

/**
 * Displays are keyed by their own _id, so finding one by its device takes a search.
 */
const displayOfDevice = ({ displays }: Signage, deviceId: string) => [...displays.values()].find(({ device_id }) => device_id === deviceId)

/**
 * Callers look the device up and register it with no await in between, so two requests at once
 * cannot make two displays for one device.
 */
function register({ displays }: Signage, device_id: string, report: Report): Display {
  const display: Display = {
    ...{ _id: randomUUID(), device_id, name: '', location: '', region: '', tags: [], orientation: null, group_id: null },
    ...{ assignment: unassigned, channel: 'stable', pinned_version: null, report, reportsByItself: false },
  }
  displays.set(display._id, display)
  return display
}

/** What a device asks for itself, known by its token alone. */
export function playerRoutes({ app, world, askingDevice }: Context): void {
  app.get(`${base}/me/playlist`, async (request) => {
    const signage = await signageOf(world)
    // A device without a display is no error; it gets an empty playlist with display null.
    return playerPlaylist(signage, displayOfDevice(signage, askingDevice(request).id), world.now())
  })

  /** The first one makes the device a display. */
  app.post(`${base}/me/heartbeat`, async (request) => {
    const signage = await signageOf(world)
    const { id } = askingDevice(request)
    const report = reportOf(fieldsOf(request.body), world.now())
    const display = displayOfDevice(signage, id)
    // Only the report is replaced; name, group and assignment stay as the console set them.
    if (display) display.report = report
    else register(signage, id, report)
    return { ok: true }
  })

  app.post(`${base}/me/play-events`, async (request) => {
    const signage = await signageOf(world)
    const { id } = askingDevice(request)
    const { events } = fieldsOf(request.body)
    for (const event of Array.isArray(events) ? events.map(fieldsOf) : []) {
      const asset_id = textOf(event.asset_id)
      const at = timeOf(event.played_at)
      // Unusable events are skipped and the rest still count. The time is compared with undefined
      // because 0 is a valid moment.
      if (asset_id && at !== undefined)
        signage.plays.push({ device_id: id, asset_id, at, seconds: numberOf(event.duration_shown_sec), count: 1 })
    }
    return { ok: true }
  })

  app.post(`${base}/pair`, async (request) => {
    const signage = await signageOf(world)
    const { id } = askingDevice(request)
    const body = fieldsOf(request.body)
    // A device paired before its first heartbeat starts with an empty report: sizes 0, version and
    // asset null.
    const display = displayOfDevice(signage, id) ?? register(signage, id, reportOf({}, world.now()))
    // Changes the stored display itself. Pairing again without a name or orientation resets them
    // to '' and null.
    return Object.assign(display, { name: textOf(body.name) ?? '', orientation: oneOf(orientations, body.orientation) ?? null })
  })
}
