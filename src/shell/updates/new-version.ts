import { readLocal, writeLocal } from '~/foundation/storage/local-storage'
import type { UpdateState } from '~/platform/bridge/namespaces/desktop/updates'

const newVersionAckedKey = 'parlora:new-version-acked'

/** The last version the user has read the notice of. */
export const readAckedVersion = (): string | null => readLocal(newVersionAckedKey)
export function acknowledgeVersion(version: string): void {
  writeLocal(newVersionAckedKey, version)
}

export interface NewVersion {
  version: string
  notes: string
  isDownloaded: boolean
}

/** What the notice is to show after an event of the host; once downloaded, a version stays ready to install. */
export function nextNewVersion(shown: NewVersion | null, state: UpdateState, acknowledged: string | null): NewVersion | null {
  if (state.kind !== 'available' && state.kind !== 'downloaded') return shown
  if (!state.version || state.version === acknowledged) return shown
  return {
    version: state.version,
    notes: state.releaseNotes?.trim() ?? '',
    isDownloaded: state.kind === 'downloaded' || shown?.isDownloaded === true,
  }
}
