import type { VaultBridge } from '~/platform/bridge/namespaces/desktop/library'

/** The user's stored files. Only the desktop host keeps any. */
export function vaultApi(): VaultBridge {
  if (!api.vault) throw new Error('window.api.vault 사용 불가 (preload 미적용)')
  return api.vault
}
