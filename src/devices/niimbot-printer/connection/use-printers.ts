/*
 * Ties the stored printers to one live connection for a React view. On opening, it reads the
 * printers, recalls the id used last and tries to reconnect; on closing, it disconnects. Each new
 * connection, whether reconnected or freshly paired, goes through `refreshPrinterInfo`, which
 * updates the row and reloads the list. Changes to rows are followed by a reload, because the view
 * shows the loaded list and not the database itself.
 */
import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { textOf } from '~/platform/bridge/json-fields'
import { forgetBluetoothDevice } from '../link/granted-devices'
import type { PrinterClient } from '../link/printer-client'
import { PrinterConnection } from './printer-connection'
import {
  changePrinter,
  learnFromName,
  listPrinters,
  type PrinterChange,
  type PrinterRecord,
  removePrinter,
  savePairedPrinter,
} from './printers'

const lastPrinterKey = 'last_active_printer'

/** The paired printers and the connection to one of them, which lasts as long as the view. */
export function usePrinters({ storage, notify, log }: PluginContext) {
  const load = useLoad('printers', listPrinters)
  // The initializer runs once per mounted view, so renders share one connection and the effect
  // below does not start over.
  const [connection] = useState(() => new PrinterConnection())
  const status = useSyncExternalStore(connection.subscribe, connection.getStatus)
  const [isStarting, setIsStarting] = useState(true)

  /** After each new connection; none of it is needed for printing. */
  async function refreshPrinterInfo(client: PrinterClient): Promise<void> {
    const { id, name } = client.device
    // Not awaited: a failed write costs the next automatic reconnect its hint, and nothing now.
    storage.kv.set(lastPrinterKey, id).catch((failure) => log.warn('last_active_printer', failure))
    try {
      // Looked up before the change, because `learnFromName` must see the stored size to leave a
      // chosen one alone.
      const stored = (await listPrinters()).find((printer) => printer.id === id)
      await changePrinter(id, { last_used_at: Date.now(), ...learnFromName(name, stored) })
      await load.refresh()
    } catch (failure) {
      log.warn('printer 정보 갱신 실패', failure)
    }
    const roll = await client.readRfidInfo()
    if (!roll) return
    log.info(`RFID 라벨 — serial=${roll.serial} barcode=${roll.barcode} ${roll.usedCount}/${roll.totalCount} 사용`)
    notify(`RFID 라벨 감지 — ${roll.usedCount}/${roll.totalCount}매 사용`)
  }

  /** Answers "none" when no printer could be reached. */
  async function reconnect(id: string | undefined) {
    const outcome = await connection.reconnect(id)
    // A string means that there is no new client, so there is nothing to refresh.
    if (typeof outcome === 'string') return outcome
    void refreshPrinterInfo(outcome)
    return 'connected'
  }

  const recallPrinter = useEffectEvent(async () => textOf(await storage.kv.get(lastPrinterKey)))
  const autoReconnect = useEffectEvent((id: string | undefined) => void reconnect(id))
  useEffect(() => {
    // The view may close while the printers are still being read; this keeps a late answer from
    // opening a connection that nobody would end.
    let isOpen = true
    // Without its tables the tool has no use for a printer.
    void listPrinters()
      .then(() => recallPrinter())
      .then(
        (id) => isOpen && connection.getStatus().state === 'idle' && autoReconnect(id),
        () => undefined,
      )
      .then(() => setIsStarting(false))
    return () => {
      isOpen = false
      connection.disconnect()
    }
  }, [connection])

  const forget = useAction(async (id: string) => {
    // The link goes first, so that no connection is left to a printer whose row is gone.
    if (id === connection.getStatus().activeId) connection.disconnect()
    await removePrinter(id)
    await forgetBluetoothDevice(id)
    await load.refresh()
    notify('페어링 해제됨')
  })
  const update = useAction(
    async (id: string, change: PrinterChange) => {
      await changePrinter(id, change)
      await load.refresh()
    },
    { overlapping: true },
  )

  return {
    ...status,
    printers: load.data ?? [],
    activePrinter: load.data?.find(({ id }) => id === status.activeId),
    isConnected: status.client !== undefined,
    /** The last printer is still to be looked for, or a connection is being made. */
    isConnecting: isStarting || status.state === 'connecting',

    /** Answers whether the user has to pair the printer anew. */
    async connectPrinter(id: string): Promise<boolean> {
      const { client, activeId } = connection.getStatus()
      // Picking the connected printer again keeps its link and needs no pairing.
      if (client && id === activeId) return false
      connection.disconnect()
      // Only "none" asks for pairing; any other outcome answers false.
      return (await reconnect(id)) === 'none'
    },
    disconnectPrinter: () => connection.disconnect(),

    forgetPrinter: forget.run,
    updatePrinter: (id: string, change: PrinterChange) => void update.run(id, change),

    /** Answers whether it is the first printer; nothing when it could not be stored. */
    async adoptPairedPrinter(printer: PrinterRecord, client: PrinterClient): Promise<boolean | undefined> {
      try {
        // Counted before saving, since afterwards the new row itself would be in the list.
        const isFirst = (await listPrinters()).length === 0
        // Saved before the client is adopted, so that the refresh below finds a row to update.
        await savePairedPrinter(printer)
        connection.adoptPrinterClient(client)
        void refreshPrinterInfo(client)
        const { name, label_width_mm, label_height_mm } = printer
        const size = `${label_width_mm}×${label_height_mm}mm`
        notify(`${name} 연결됨 — 라벨 크기(${size}) 가 다르면 우상단 [관리] 에서 변경하세요`, 'success')
        return isFirst
      } catch (failure) {
        // The client arrives already made, so a failure here has to end its link.
        client.disconnect()
        notify(`페어링 저장 실패: ${errorMessage(failure)}`, 'error')
        return undefined
      }
    },
  }
}
