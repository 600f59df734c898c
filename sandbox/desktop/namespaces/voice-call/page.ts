/*
 * Gives the page the host's methods for calls and adds the opening of the call window. The
 * signals, recordings and busy state are the host's; only the window is opened from here, with the
 * request written into its address.
 */
import type { VoiceCallBridge } from '~/platform/bridge/namespaces/desktop/calls'
import type { PageMembers } from '../../page/members'
import { openWindow } from '../../page/open-window'
import { inProcess } from '../../page/process'

const host = inProcess<VoiceCallBridge>('voiceCall')
const { sendSignal, onSignal, getIceServers, getMedia, voicePath, sdpExchange, isBusy, setActive } = host
const { notifyHistoryChanged, onHistoryChanged } = host
const { createTranscript, getTranscript, putTranscript, listMyRecordings, retryTranscript, deleteRecording } = host

/** Lists cross as JSON texts, and what was left out stays out. */
const openCallWindow: VoiceCallBridge['openWindow'] = async (request) => {
  const shown = new URLSearchParams()
  // An object or list becomes JSON, so `['a','b']` is sent as `["a","b"]` and has to be parsed by
  // the call window; a number such as 3 becomes plain `3`.
  for (const [name, value] of Object.entries(request)) {
    if (value !== undefined && value !== null) shown.set(name, typeof value === 'object' ? JSON.stringify(value) : String(value))
  }
  // The parameters stand behind the `#`, so they are not in `location.search` and the browser
  // doesn't send them with the request.
  openWindow(`/desktop/#voice-call-active?${shown}`, `call:${request.room_id}`, { width: 420, height: 620 })
}

export const members: PageMembers = () => ({
  voiceCall: {
    sendSignal,
    onSignal,
    getIceServers,
    getMedia,
    voicePath,
    sdpExchange,
    openWindow: openCallWindow,
    isBusy,
    setActive,
    notifyHistoryChanged,
    onHistoryChanged,
    createTranscript,
    getTranscript,
    putTranscript,
    listMyRecordings,
    retryTranscript,
    deleteRecording,
  },
})
