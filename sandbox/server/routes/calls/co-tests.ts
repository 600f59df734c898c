/*
 * Keeps shared device tests in a map in memory and serves the routes through which a host opens,
 * changes and ends one, and colleagues join it, take turns at the controls and send input. Each
 * route but creation looks its test up with find, directly or through findOwn or findHeld, so a
 * refusal comes before any change. A device has to join before it can take control, and has to
 * hold control before its input is passed on. Control is a lease that hold grants and renews and
 * that a timer on the world's clock takes back. What the participants see of a change goes out
 * through changed.
 */
import { randomUUID } from 'node:crypto'
import type { Context } from '../../context'
import type { Device } from '../../devices'
import { Refusal } from '../../refusal'
import { fieldsOf, requiredText } from '../../request-fields'
import { canSeeChannel, visibleChannel } from '../../world/access'
import { isoTime } from '../../world/iso-time'
import { nameOf } from '../../world/records'

/** An Android device at somebody's machine that a channel tests together. */
interface CoTest {
  id: string
  host: Device
  /**
   * The host's own id for the session, handed back to it with each input so that it knows which
   * one is meant.
   */
  localSession: string
  channel: string
  deviceLabel: string
  startedAt: number
  isControlAllowed: boolean
  isOver: boolean
  /** The devices that take part, which hear of every change. */
  devices: Set<string>
  /** Who operates it, for as long as they say so. */
  holder: { device: Device; until: number } | undefined
}

interface Named {
  Params: { id: string }
}

/** Whoever operates a device says so every two seconds. */
const longestSilenceMs = 7000

/** Tests of an Android device that colleagues take part in: who joins, and whose turn it is. */
export function routes({ app, world, connections, asker, askingDevice }: Context): void {
  const tests = new Map<string, CoTest>()

  const recordOf = (test: CoTest) => ({
    session_id: test.id,
    local_session_id: test.localSession,
    channel_slug: test.channel,
    host_user_tag: test.host.owner,
    host_device_id: test.host.id,
    host_name: nameOf(world, test.host.owner),
    device_label: test.deviceLabel,
    started_at: isoTime(test.startedAt),
    status: test.isOver ? 'ended' : 'live',
    control_allowed: test.isControlAllowed,
    controller: test.holder
      ? {
          holder_device_id: test.holder.device.id,
          holder_name: nameOf(world, test.holder.device.owner),
          holder_user_tag: test.holder.device.owner,
        }
      : null,
  })

  // Pushes the record to the participants and returns the same record, so a route's answer and the
  // pushed frame agree. Call it after the fields have been set.
  function changed(test: CoTest) {
    const session = recordOf(test)
    for (const device of test.devices) connections.pushToDevice(device, { type: 'android.session', session })
    return session
  }

  // An ended test stays in the map but is refused like an unknown id. A test whose host is offline
  // is refused too, yet nothing is removed, so it can be found again once the host is back.
  function find(id: string): CoTest {
    const test = tests.get(id)
    if (!test || test.isOver || !connections.isDeviceOnline(test.host.id)) throw new Refusal(404, 'not_found')
    return test
  }
  function findOwn(id: string, device: Device): CoTest {
    const test = find(id)
    if (test.host.id !== device.id) throw new Refusal(403, '공유한 기기에서만 바꿀 수 있습니다.')
    return test
  }
  // Without a holder the optional chain gives undefined, which equals no device id, so a free
  // device is refused just like one that somebody else holds.
  function findHeld(id: string, device: Device): CoTest {
    const test = find(id)
    if (test.holder?.device.id !== device.id) throw new Refusal(409, '제어권이 없습니다.')
    return test
  }

  // Grants or renews the lease. Each call leaves its own timer running: taken at 0 the lease ends
  // at 7000, renewed at 2000 it ends at 9000. The timer at 7000 finds 9000 and does nothing; the
  // one at 9000 frees the device.
  function hold(test: CoTest, device: Device): void {
    const until = world.now() + longestSilenceMs
    test.holder = { device, until }
    world.at(until, () => {
      // The end time serves as the lease's mark. It also differs when control was released or
      // taken over in the meantime, so an old timer can't end somebody else's turn.
      if (test.holder?.until !== until) return
      test.holder = undefined
      changed(test)
    })
  }

  app.post('/api/v1/co-tests', async (request) => {
    const host = askingDevice(request)
    const body = fieldsOf(request.body)
    const test: CoTest = {
      id: `co-test-${randomUUID()}`,
      host,
      localSession: requiredText(body, 'local_session_id'),
      channel: visibleChannel(world, requiredText(body, 'channel_slug'), asker(request)).slug,
      deviceLabel: requiredText(body, 'device_label'),
      startedAt: world.now(),
      isControlAllowed: body.control_allowed === true,
      isOver: false,
      devices: new Set([host.id]),
      holder: undefined,
    }
    tests.set(test.id, test)
    // Nobody but the host takes part yet, and it gets the record as the answer, so nothing is
    // pushed.
    return recordOf(test)
  })
  app.patch<Named>('/api/v1/co-tests/:id', async (request) => {
    const test = findOwn(request.params.id, askingDevice(request))
    test.isControlAllowed = fieldsOf(request.body).control_allowed === true
    // Forbidding control ends the current turn at once; the holder's next input or renewal then
    // gets a 409.
    if (!test.isControlAllowed) test.holder = undefined
    return changed(test)
  })
  app.delete<Named>('/api/v1/co-tests/:id', async (request) => {
    const test = findOwn(request.params.id, askingDevice(request))
    // Set before changed runs, so that the record pushed to the participants says 'ended'. From
    // here on find refuses the test.
    test.isOver = true
    test.holder = undefined
    changed(test)
    for (const { cards } of world.messages.values()) {
      const card = fieldsOf(cards.android_mirror)
      // The card is replaced by a copy that keeps its other fields, so the message shows the end
      // of the test as well.
      if (card.session_id === test.id) cards.android_mirror = { ...card, status: 'ended' }
    }
    return {}
  })

  app.post<Named>('/api/v1/co-tests/:id/members', async (request) => {
    const test = find(request.params.id)
    const channel = world.channels.get(test.channel)
    // Whether the channel is visible is checked on joining. Taking control later asks only whether
    // the device is among the participants.
    if (!channel || !canSeeChannel(channel, asker(request))) throw new Refusal(403, '이 테스트에 참여할 권한이 없습니다.')
    test.devices.add(askingDevice(request).id)
    return recordOf(test)
  })
  app.post<Named>('/api/v1/co-tests/:id/control', async (request) => {
    const test = find(request.params.id)
    const device = askingDevice(request)
    if (!test.devices.has(device.id)) throw new Refusal(403, '먼저 테스트에 참여하세요.')
    if (!test.isControlAllowed) throw new Refusal(403, '원격 제어가 허용되지 않았습니다.')
    // A holder that asks again doesn't count as a rival and simply renews. Another device needs
    // force, and the former holder learns of it from the pushed record.
    const isTaken = test.holder && test.holder.device.id !== device.id
    if (isTaken && fieldsOf(request.body).force !== true) throw new Refusal(409, '다른 사람이 제어하고 있습니다.')
    hold(test, device)
    return { session: changed(test) }
  })
  app.put<Named>('/api/v1/co-tests/:id/control', async (request) => {
    const device = askingDevice(request)
    // Nothing is pushed on renewal, since the end of the lease isn't part of the record.
    hold(findHeld(request.params.id, device), device)
    return {}
  })
  app.delete<Named>('/api/v1/co-tests/:id/control', async (request) => {
    const test = findHeld(request.params.id, askingDevice(request))
    test.holder = undefined
    return changed(test)
  })
  app.post<Named>('/api/v1/co-tests/:id/input', async (request) => {
    const test = findHeld(request.params.id, askingDevice(request))
    // The input goes to the host as it came. It doesn't prolong the lease; only hold does that.
    connections.pushToDevice(test.host.id, {
      type: 'android.input',
      local_session_id: test.localSession,
      input: fieldsOf(request.body).input,
    })
    return {}
  })
}
