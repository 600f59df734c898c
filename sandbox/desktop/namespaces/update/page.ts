/*
 * Gives the page the host's update methods unchanged, except that a new listener is also told of a
 * version found earlier.
 */
import type { UpdateBridge } from '~/platform/bridge/namespaces/desktop/updates'
import type { PageMembers } from '../../page/members'
import { inProcess } from '../../page/process'

const { getStatus, check, setAutoCheck, installNow, installWithPassword, getManualDownload, onEvent } = inProcess<UpdateBridge>('update')

const update: UpdateBridge = {
  getStatus,
  check,
  setAutoCheck,
  installNow,
  installWithPassword,
  getManualDownload,
  /** Whoever begins to listen also hears of a version that was found before. */
  onEvent: (listener) => {
    // The status arrives later; without this flag a listener that has already unsubscribed could
    // still be called.
    let isListening = true
    void getStatus().then(({ state }) => {
      if (isListening && (state.kind === 'available' || state.kind === 'downloaded')) listener(state)
    })
    // Subscribed without waiting for the status, so changes in the meantime are not missed.
    const unsubscribe = onEvent(listener)
    return () => {
      isListening = false
      unsubscribe()
    }
  },
}

export const members: PageMembers = () => ({ update })
