import { useLoad } from '~/foundation/async/use-load'
import type { RosterCandidate } from '~/platform/bridge/tool-records/request-cards'
import { previewRoster } from '../service'

export interface RosterPreview {
  /** Null while loading, and after a failure. */
  candidates: RosterCandidate[] | null
  error: boolean
}

/** The people of a conversation, loaded once for a dialog. */
export function useAckRosterPreview(channelSlug: string): RosterPreview {
  const { data, error } = useLoad(channelSlug, previewRoster)
  return { candidates: data ?? null, error: error !== undefined }
}
