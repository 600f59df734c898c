/*
 * Shows where a proposal stands: its approval, the wait for a decision while it is pending, and
 * the project it has become. The parts are independent of each other and picked from the record's
 * fields, so a promoted proposal that is still pending shows both the waiting box and the success
 * strip. It only displays; the actions are in the panel around it.
 */
import { CircleCheck, Hourglass, TriangleAlert } from 'lucide-react'
import { formatTimeAgo } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { classes } from '~/foundation/kit/classes'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import type { ProposalRecord } from '~/platform/bridge/tool-records/proposals'
import { useProposalsT } from '../use-proposals-t'

const roleNames = { executive: 'projects.proposals.roleExecutive', team_lead: 'projects.proposals.roleTeamLead' } as const

/** Who approved the proposal, and how far it is on its way to being a project. */
export function ProposalStanding({ proposal, isCeo }: { proposal: ProposalRecord; isCeo: boolean }) {
  const t = useProposalsT()
  const { lifecycle, approval_state, approver_role, approver_name, promoted, promoted_project_code } = proposal
  // Any state other than 'approved' is shown as unconfirmed, with the warning colour and icon.
  const isApproved = approval_state === 'approved'
  // Fills the placeholders of the approval text. Without a role that part stays empty, and without
  // a name a dash stands in for it.
  const approver = { role: approver_role ? t(roleNames[approver_role]) : '', name: approver_name || '—' }
  return (
    <>
      <p className={classes('flex items-center gap-1.5 text-small', isApproved ? 'text-emerald-700' : 'text-amber-700')}>
        {isApproved ? <CircleCheck size={14} /> : <TriangleAlert size={14} />}
        {isApproved ? t('projects.proposals.approvalApproved', approver) : t('projects.proposals.approvalUnconfirmed')}
      </p>
      {lifecycle === 'pending' && <WaitingBox proposal={proposal} />}
      {lifecycle === 'proposal' && !isCeo && <p className="text-muted text-small">{t('projects.proposals.advanceCeoOnly')}</p>}
      {promoted && (
        <NoticeStrip level="success">
          <b className="font-semibold">{t('projects.proposals.promoted')}</b>
          {promoted_project_code && (
            <>
              {` · ${t('projects.proposals.promotedTo')} `}
              <span className="font-mono">{promoted_project_code}</span>
            </>
          )}
        </NoticeStrip>
      )}
    </>
  )
}

/**
 * Tells who advanced the proposal, when, and with what note. The lines for the name and the note
 * appear only if the record has them.
 */
function WaitingBox({ proposal: { advanced_by_name, advanced_at, advance_note } }: { proposal: ProposalRecord }) {
  const t = useProposalsT()
  // Begins with its own separator because it is appended directly to the name's line. Without that
  // name the time isn't shown either.
  const since = useTimeText(() => advanced_at && ` · ${formatTimeAgo(advanced_at)}`)
  return (
    <div className="rounded-8 bg-amber-50 px-3 py-2 text-amber-800 text-small">
      <p className="flex items-center gap-1.5 font-semibold">
        <Hourglass size={14} />
        {t('projects.pending.awaiting')}
      </p>
      {advanced_by_name && <p>{t('projects.pending.advancedBy', { name: advanced_by_name }) + since}</p>}
      {advance_note && <p className="mt-1 whitespace-pre-wrap">“{advance_note}”</p>}
    </div>
  )
}
