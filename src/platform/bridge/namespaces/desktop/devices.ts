import type { Subscribe } from '../../events'

/** Answers the page's pending request for a Bluetooth device. */
export interface BluetoothBridge {
  /** The whole list of candidates, on each change. */
  onDevices: Subscribe<{ deviceId: string; deviceName: string }[]>
  selectDevice(deviceId: string): Promise<unknown>
  /** The page's request then fails as cancelled by the user. */
  cancel(): Promise<unknown>
}

/** Label templates, whose editor has a window of its own. */
export interface NiimbotBridge {
  onTemplatesChanged: Subscribe<{ kind: string; templateId: number | string; autoPrint?: boolean }>
}
