/*
 * Draws the printer's connection as a small pill button with an icon, a title and, where known,
 * the battery level and a paper warning. The state alone picks colours and icon from a table,
 * while the wording comes from the shared status texts. Battery and paper are taken from the
 * heartbeat only while connected, so an old reading can't show beside another state.
 */
import { BatteryMedium, Bluetooth, BluetoothConnected } from 'lucide-react'
import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { HeartbeatInfo } from '../link/replies'
import type { PrinterConnectionState } from './printer-connection'
import type { PrinterRecord } from './printers'
import { batteryPercent, printerConnectionTitle, printerStatusTooltip } from './status-texts'

/**
 * The record type demands an entry for each connection state, so a newly added state won't compile
 * until it has a style. `failed` shares its icon with `connected` and differs by the rose tone
 * alone.
 */
const printerStatusStyle: Record<PrinterConnectionState, { tone: string; icon: ReactNode }> = {
  connected: { tone: 'border-emerald-200 bg-emerald-50 text-emerald-700', icon: <BluetoothConnected size={14} /> },
  connecting: { tone: 'border-indigo-200 bg-indigo-50 text-indigo-700', icon: <Spinner /> },
  failed: { tone: 'border-rose-200 bg-rose-50 text-rose-700', icon: <BluetoothConnected size={14} /> },
  idle: { tone: 'border-indigo-100 bg-sheet text-soft', icon: <Bluetooth size={14} /> },
}

interface PrinterStatusChipProps {
  state: PrinterConnectionState
  printer: PrinterRecord | undefined
  heartbeat: HeartbeatInfo | undefined
  onClick(): void
}

/** How the printer is, in a word; it leads to the printer manager. */
export function PrinterStatusChip({ state, printer, heartbeat, onClick }: PrinterStatusChipProps) {
  const { tone, icon } = printerStatusStyle[state]
  // Without a connection or a reading this unpacks an empty object: `powerLevel` is undefined and
  // hides the battery, and `paperState` falls back to 0 and hides the dot. A level of 0 is still
  // shown, since the check below is against undefined and not for truthiness.
  const { powerLevel, paperState = 0 } = (state === 'connected' && heartbeat) || {}
  return (
    <button
      type="button"
      onClick={onClick}
      {...tooltip(printerStatusTooltip(state, printer, heartbeat))}
      className={classes(
        'inline-flex h-6.5 items-center gap-1.5 rounded-full border px-2.5 font-medium text-small transition-[filter] hover:brightness-97',
        tone,
      )}
    >
      {icon}
      <span className="max-w-35 truncate">{printerConnectionTitle(state, printer)}</span>
      {powerLevel !== undefined && (
        <span className="flex items-center gap-0.5">
          <BatteryMedium size={14} aria-label="배터리" />
          {batteryPercent(powerLevel)}
        </span>
      )}
      {paperState > 0 && <StatusDot tone="rose" label="용지 이상" />}
    </button>
  )
}
