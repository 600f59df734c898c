/*
 * Holds the selection and the actions of the mirroring tool. Devices and sessions are polled every
 * five seconds, while the selection is kept apart as a serial and a session id that are looked up
 * in the newest answer. Sharing creates a co-test, puts the window on air, stores the pair of ids
 * and posts the card, in that order. Starting, stopping and switching control then use the stored
 * pairs to bring the co-tests of a session along.
 */
import { useEffect, useState } from 'react'
import { usePolling } from '~/foundation/async/polling'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import type { PluginContext } from '~/foundation/plugins/context'
import { createPluginSettings } from '~/foundation/storage/plugin-settings'
import { endWithWindow } from '~/foundation/window/end-with-window'
import { errorMessage } from '~/platform/bridge/errors'
import { fieldOf, idOf, listOf, type Read, recordOf } from '~/platform/bridge/json-fields'
import { isCoTestGone } from './labels'
import { type MirrorDevice, type MirrorOptions, type MirrorSession, mirrorService } from './mirror-service'
import { MirrorBroadcast } from './sharing/mirror-broadcast'
import { postCoTestCard } from './sharing/share-card'
import { useInvitation } from './use-invitation'

const refreshMs = 5000

/**
 * session_id names the co-test, local_session_id the mirroring session it was shared from. A
 * session that is shared twice has two entries with the same local_session_id.
 */
const readCoTest = recordOf({ session_id: idOf, local_session_id: idOf })

/** The tests that shares have begun. They go on without the tool, which has to end them when it is open again. */
const shared = createPluginSettings('android-mirror', (stored): { coTests: Read<typeof readCoTest>[] } => ({
  coTests: fieldOf('coTests', listOf(readCoTest))(stored),
}))

/**
 * Ends the stored co-tests of one session and forgets them. A failed ending is swallowed and its
 * entry goes all the same, so the start or stop that called this can carry on.
 */
async function endCoTests(sessionId: string): Promise<void> {
  const ended = shared.load().coTests.filter(({ local_session_id }) => local_session_id === sessionId)
  await Promise.all(ended.map(({ session_id }) => mirrorService.endCoTest(session_id).catch(() => undefined)))
  // Loaded again, because a share of another session may have been stored while the endings were
  // awaited; saving the earlier list would lose it.
  shared.save({ coTests: shared.load().coTests.filter(({ local_session_id }) => local_session_id !== sessionId) })
}

/**
 * Passes the control switch on to one co-test. When that co-test is gone, its entry is dropped and
 * nothing is thrown; other failures go to the caller.
 */
async function allowControl(coTestId: string, isAllowed: boolean): Promise<void> {
  try {
    await mirrorService.allowControl(coTestId, isAllowed)
  } catch (failure) {
    if (!isCoTestGone(failure)) throw failure
    shared.save({ coTests: shared.load().coTests.filter(({ session_id }) => session_id !== coTestId) })
  }
}

export type Mirroring = ReturnType<typeof useMirroring>

/** The devices at this machine, what is mirrored of them, and the one that is shared. */
export function useMirroring({ notify, manifest }: PluginContext) {
  const [{ serial, sessionId }, setChosen] = useState<{ serial?: string; sessionId?: string }>({})
  const { coTests } = shared.useSettings()
  const [viewers, setViewers] = useState<number | null>(null)
  // Made in the initializer, so later renders keep the same broadcast and with it the window on
  // air.
  const [broadcast] = useState(() => new MirrorBroadcast(setViewers))
  useEffect(() => endWithWindow(() => broadcast.close()), [broadcast])

  // What was selected stays so when it goes, or the next press would hit another.
  const diagnostics = useLoad('diagnostics', mirrorService.diagnostics, {
    onLoaded({ devices, sessions }) {
      // Prefers the device that is already mirrored to the first in the list. With devices A and B
      // and a first session on B, B is selected, unless a choice was made before.
      const mirrored = devices.find(({ label }) => label === sessions[0]?.deviceLabel)
      setChosen((now) => ({ serial: now.serial ?? (mirrored ?? devices[0])?.serial, sessionId: now.sessionId ?? sessions[0]?.id }))
    },
  })
  usePolling(diagnostics.refresh, refreshMs)
  const { devices = [], sessions = [] } = diagnostics.data ?? {}
  // The selected ids may point at something that has gone. Then these are undefined: start does
  // nothing and share throws.
  const device = devices.find((one) => one.serial === serial)
  const session = sessions.find(({ id }) => id === sessionId)
  const coTestsOf = (id?: string) => coTests.filter(({ local_session_id }) => local_session_id === id)

  const errorTitle = manifest.name
  const invitation = useInvitation(notify)
  const start = useAction(
    async (options: MirrorOptions) => {
      if (!device) return
      requireReadFields()
      const started = await mirrorService.start({ ...options, serial: device.serial })
      // The host may count its sessions anew with each start.
      await endCoTests(started.id)
      // Another device may have been chosen since, maybe to share it.
      setChosen((now) => (now.serial === device.serial ? { ...now, sessionId: started.id } : now))
      notify('Android 미러링을 시작했습니다', 'success')
      await diagnostics.reload()
    },
    { keyOf: () => device?.serial ?? '', errorTitle },
  )
  const stop = useAction(
    async ({ id }: MirrorSession) => {
      // The co-tests and the picture end before the host stops mirroring. When that last step
      // fails, they are over already.
      await endCoTests(id)
      broadcast.stop()
      await mirrorService.stop(id)
      notify('Android 미러링을 중지했습니다', 'success')
      await diagnostics.reload()
    },
    { inline: true },
  )
  const clearErrors = () => {
    start.clearError()
    stop.clearError()
    invitation.dismiss()
  }

  const toggleControl = useAction(
    async ({ id, controlEnabled }: MirrorSession) => {
      // Only switching control on asks first; switching it off goes ahead at once.
      if (!controlEnabled && !(await confirmControl())) return
      // The host switches first, so a failure here leaves the co-tests as they were.
      const changed = await mirrorService.setControlEnabled(id, !controlEnabled)
      try {
        // The host has switched by now, so a failure is only reported and the steps below still
        // run.
        await Promise.all(coTestsOf(id).map(({ session_id }) => allowControl(session_id, !controlEnabled)))
      } catch (failure) {
        notify(`서버 원격 세션 동기화 실패: ${errorMessage(failure)}`, 'error')
      }
      // The host's answer may carry another session id. The selection follows it only while it is
      // still on this session.
      setChosen((now) => (now.sessionId === id ? { ...now, sessionId: changed.id } : now))
      await diagnostics.reload()
    },
    { errorTitle },
  )

  async function share(channel: string, memo: string): Promise<void> {
    if (!session) throw new Error('실행 중인 미러링 세션이 없습니다.')
    const { id, deviceLabel, controlEnabled } = session
    const created = await mirrorService.createCoTest({
      channel_slug: channel,
      local_session_id: id,
      device_label: deviceLabel,
      control_allowed: controlEnabled,
    })
    const screen = await broadcast.show(session)
    // Stored before the card is posted, so the co-test can still be ended when the posting fails.
    // The list is loaded here because the one from the render may have aged during the awaits.
    shared.save({ coTests: [...shared.load().coTests, { session_id: created.session_id, local_session_id: id }] })
    await postCoTestCard(channel, memo, created, screen)
    notify('채널에 공유했습니다', 'success')
  }

  return {
    diagnostics,
    devices,
    device,
    selectDevice({ serial, label }: MirrorDevice) {
      // The selected session is tried first, so it stays when it already belongs to this device,
      // even if an earlier one in the list has the same label. Without a running match the
      // selection of the session doesn't change.
      const own = [session, ...sessions].find((one) => one?.deviceLabel === label && one.status !== 'stopped')
      setChosen((now) => ({ serial, sessionId: own?.id ?? now.sessionId }))
      void diagnostics.reload()
    },
    sessions,
    session,
    selectSession({ id, deviceLabel }: MirrorSession) {
      // Two devices may have the same label, so the selected one is tried before the rest.
      const own = [device, ...devices].find((one) => one?.label === deviceLabel)
      setChosen((now) => ({ serial: own?.serial ?? now.serial, sessionId: id }))
      void diagnostics.reload()
    },
    /** Of the selected session, when it is shared. */
    coTestId: coTestsOf(session?.id).at(-1)?.session_id,
    /** Null while nothing is on air. */
    viewers,
    isBusy: start.isBusy || stop.isBusy || invitation.isJoining,
    error: start.error ?? stop.error ?? invitation.error ?? diagnostics.error,
    // Old errors are cleared first. The result shows a single error, with that of start ahead of
    // stop, invitation and diagnostics, so a stale one could hide a newer one.
    start(options: MirrorOptions) {
      clearErrors()
      void start.run(options)
    },
    stop(stopped: MirrorSession) {
      clearErrors()
      void stop.run(stopped)
    },
    toggleControl,
    share,
    refresh() {
      clearErrors()
      void diagnostics.reload()
    },
  }
}

const confirmControl = () =>
  askConfirmation({
    title: '원격 제어를 허용할까요?',
    description: '이 세션에서는 Android 기기를 원격 조작할 수 있습니다. 호스트 PC 자체는 제어하지 않습니다.',
    confirmLabel: '허용',
  })
