import { readVaultPinState, type VaultPinState } from '~/platform/bridge/tool-records/passwords'
import type { Bytes } from '../crypto/bytes'
import { newDeviceSalt, wrapMasterBitsWithPin } from '../crypto/master-key'
import { passwordBridge } from '../service'

export const defaultPinState: VaultPinState = readVaultPinState(undefined)

export const isPin = (text: string | undefined): text is string => /^\d{4}$/.test(text ?? '')

/** Lets the PIN open what these bits open, in place of the PIN that there is. */
export async function savePin(pin: string, masterBits: Bytes): Promise<VaultPinState> {
  const deviceSalt = newDeviceSalt()
  const wrapped = await wrapMasterBitsWithPin(masterBits, pin, deviceSalt)
  return readVaultPinState(await passwordBridge().pin.save({ deviceSalt, wrapped }))
}
