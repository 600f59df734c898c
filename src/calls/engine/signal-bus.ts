import type { Subscribe, Unsubscribe } from '~/platform/bridge/events'
import { hostPart } from '~/platform/bridge/host-part'
import { textOf } from '~/platform/bridge/json-fields'
import type { ReceivedSignal, Signal } from '~/platform/bridge/namespaces/desktop/calls'

type SignalListener = (signal: ReceivedSignal) => void

/** The namespace of the host that carries one kind of signal. */
interface SignalCarrier {
  sendSignal(signal: Signal): Promise<{ ok: boolean }>
  onSignal: Subscribe<ReceivedSignal>
}

/**
 * Hands the host's signals to everything in this window that wants them, over one subscription, which lasts as long as
 * somebody listens.
 */
class SignalBus {
  private readonly byCallId = new Map<string, Set<SignalListener>>()
  private readonly wildcards = new Set<SignalListener>()
  private unsubFromBridge: Unsubscribe | null = null
  private refCount = 0
  private readonly carrier: () => SignalCarrier

  constructor(carrier: () => SignalCarrier) {
    this.carrier = carrier
  }

  /** The returned function is to be called once. */
  subscribe(callId: string, listener: SignalListener): Unsubscribe {
    const ofCall = this.byCallId.get(callId) ?? new Set()
    this.byCallId.set(callId, ofCall)
    ofCall.add(listener)
    this.ensureBridge()
    return () => {
      ofCall.delete(listener)
      if (ofCall.size === 0 && this.byCallId.get(callId) === ofCall) this.byCallId.delete(callId)
      this.maybeReleaseBridge()
    }
  }

  /** Also hears signals that belong to no call. */
  subscribeAll(listener: SignalListener): Unsubscribe {
    this.wildcards.add(listener)
    this.ensureBridge()
    return () => {
      this.wildcards.delete(listener)
      this.maybeReleaseBridge()
    }
  }

  /** Whether the host has accepted the signal for delivery. */
  async send(signal: Signal): Promise<boolean> {
    return (await this.carrier().sendSignal(signal)).ok
  }

  private ensureBridge(): void {
    this.refCount += 1
    this.unsubFromBridge ??= this.carrier().onSignal((signal) => this.dispatch(signal))
  }

  private maybeReleaseBridge(): void {
    this.refCount = Math.max(0, this.refCount - 1)
    if (this.refCount > 0) return
    this.unsubFromBridge?.()
    this.unsubFromBridge = null
  }

  private dispatch(signal: ReceivedSignal): void {
    tellAll(this.wildcards, signal)
    const callId = textOf(signal.call_id)
    if (callId) tellAll(this.byCallId.get(callId), signal)
  }
}

function tellAll(listeners: Set<SignalListener> | undefined, signal: ReceivedSignal): void {
  for (const listener of listeners ?? []) {
    try {
      listener(signal)
    } catch {
      // One call's trouble with a signal, which anybody may have sent, is no other's.
    }
  }
}

/** "screen:" signals. */
export const signalBus = new SignalBus(() => api.screenShare)

/** "call:" signals. */
export const callSignalBus = new SignalBus(() => hostPart('voiceCall'))
