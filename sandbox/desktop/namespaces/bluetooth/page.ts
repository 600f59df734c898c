import type { BluetoothBridge } from '~/platform/bridge/namespaces/desktop/devices'
import type { PageMembers } from '../../page/members'
import { inProcess } from '../../page/process'
import { playedBluetooth } from './played-bluetooth'

const { onDevices, selectDevice, cancel } = inProcess<BluetoothBridge>('bluetooth')

/** In place of the machine's own radio, which is never asked. */
Object.defineProperty(navigator, 'bluetooth', { value: playedBluetooth, configurable: true })

export const members: PageMembers = () => ({ bluetooth: { onDevices, selectDevice, cancel } })
