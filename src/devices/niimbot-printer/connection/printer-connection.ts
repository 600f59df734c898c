import { createStaleGuard } from '~/foundation/async/stale-guard'
import { reconnectKnownPrinter } from '../link/granted-devices'
import type { PrinterClient } from '../link/printer-client'
import type { HeartbeatInfo } from '../link/replies'

export type PrinterConnectionState = 'idle' | 'connecting' | 'connected' | 'failed'

export interface ConnectionStatus {
  state: PrinterConnectionState
  client?: PrinterClient
  /** The printer that was connected last; it stays when the link is gone. */
  activeId?: string
  /** The latest reading of the connected printer. */
  heartbeat?: HeartbeatInfo
}

/** The one printer that the tool is connected to, with the races between connecting, pairing and closing. */
export class PrinterConnection {
  #status: ConnectionStatus = { state: 'idle' }
  readonly #listeners = new Set<() => void>()
  readonly #attempts = createStaleGuard()

  getStatus = (): ConnectionStatus => this.#status

  subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }

  #change(change: Partial<ConnectionStatus>): void {
    this.#status = { ...this.#status, ...change }
    for (const listener of [...this.#listeners]) listener()
  }

  /** Looks for this printer first, then for any other that was paired. Another attempt, a pairing or the view's end overtakes it. */
  async reconnect(id: string | undefined): Promise<PrinterClient | 'none' | 'overtaken'> {
    const isLatest = this.#attempts.begin()
    this.#change({ state: 'connecting' })
    const client = await reconnectKnownPrinter(id)
    if (!isLatest()) {
      if (client) this.#drop(client)
      return 'overtaken'
    }
    if (!client) {
      this.#change({ state: 'idle' })
      return 'none'
    }
    this.adoptPrinterClient(client)
    return client
  }

  adoptPrinterClient(client: PrinterClient): void {
    this.#attempts.invalidate()
    const previous = this.#status.client
    this.#change({ state: 'connected', client, activeId: client.device.id, heartbeat: undefined })
    if (previous && previous !== client) this.#drop(previous)
    client.startHeartbeat((heartbeat) => {
      if (this.#status.client === client) this.#change({ heartbeat })
    })
    client.onDisconnect(() => {
      if (this.#status.client === client) this.#change({ state: 'failed', client: undefined, heartbeat: undefined })
    })
  }

  /** Two clients of one printer share its link, so only the heartbeat of the older one ends. */
  #drop(client: PrinterClient): void {
    if (client.device.id === this.#status.client?.device.id) client.stopHeartbeat()
    else client.disconnect()
  }

  disconnect(): void {
    this.#attempts.invalidate()
    const { client } = this.#status
    this.#change({ state: 'idle', client: undefined, heartbeat: undefined })
    client?.disconnect()
  }
}
