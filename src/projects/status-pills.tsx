/*
 * Show a status as a pill whose tone is looked up from the same text; an empty status renders
 * nothing.
 */
import { Pill } from '~/foundation/dashboard/Pill'
import { contractBadgeClass, statusBadgeClass } from '~/foundation/dashboard/project-status'

export function ProgressPill({ status }: { status: string }) {
  return status && <Pill tone={statusBadgeClass(status)}>{status}</Pill>
}

export function ContractPill({ status }: { status: string }) {
  return status && <Pill tone={contractBadgeClass(status)}>{status}</Pill>
}
