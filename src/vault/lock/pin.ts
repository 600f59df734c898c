import { readVaultPinState, type VaultPinState } from '~/platform/bridge/tool-records/passwords'

export const defaultPinState: VaultPinState = readVaultPinState(undefined)

export const isPin = (text: string | undefined): text is string => /^\d{4}$/.test(text ?? '')
