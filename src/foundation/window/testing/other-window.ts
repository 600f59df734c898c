import { onTestFinished } from 'vitest'
import { type WindowSignal, type WindowTold, windowChannelName } from '../window-signal'

/** Another window of the same desktop, for the length of a test: `heard` lists what this one told it. Both take a moment. */
export function otherWindow<Ids>(signal: WindowSignal<Ids>, user: string | null = null) {
  const heard: Ids[] = []
  const channel = new BroadcastChannel(windowChannelName)
  channel.onmessage = ({ data }) => {
    if (data.signal === signal.name) heard.push(data.ids)
  }
  onTestFinished(() => channel.close())
  return { heard, send: (ids: Ids) => channel.postMessage({ signal: signal.name, user, ids } satisfies WindowTold) }
}
