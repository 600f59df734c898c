import { perWorld } from '../world/per-world'

/** What a change says about itself. */
export interface AuditNote {
  action: string
  target_type: string
  target_id: string
  note?: string
}

export interface AuditEntry extends AuditNote {
  id: string
  actor: string
  at: number
}

/** Who changed what in the organisation, the oldest first. */
export const auditOf = perWorld(async (world): Promise<AuditEntry[]> => (await import('../../people/seeds/audit')).seedAudit(world))
