import type { AckRequestDetail, AckRosterEntry } from '~/platform/bridge/tool-records/request-cards'

/** Those who have left the company are not waited for: `base` is the rest. */
export function signingProgress({ total, signed, waived }: AckRequestDetail['counts']) {
  const base = Math.max(total - waived, 0)
  return { total, signed, released: waived, base, percent: base > 0 ? Math.round((signed / base) * 100) : 100 }
}

export const maySign = ({ is_required, my_ack, status }: AckRequestDetail): boolean =>
  is_required && !my_ack?.content_valid && status !== 'closed'

const hasValidSignature = ({ acked, content_valid }: AckRosterEntry) => acked && content_valid

/** Everybody stands in exactly one list. A signature under an older text counts as none. */
export function splitRoster(roster: AckRosterEntry[]): Record<'signed' | 'unsigned' | 'released', AckRosterEntry[]> {
  const open = roster.filter((entry) => !hasValidSignature(entry))
  return {
    signed: roster.filter(hasValidSignature),
    unsigned: open.filter((entry) => !entry.waived),
    released: open.filter((entry) => entry.waived),
  }
}
