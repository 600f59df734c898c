/*
 * Asks for the name, client, expected amount and approval of a proposal and has the server make it
 * from a channel. All fields live in one draft, which starts from the channel's data and is
 * changed piece by piece through a single function that the approval part shares. Confirming turns
 * the draft into a request, checks it, sends it, ends the draft and hands the new proposal to the
 * caller.
 */
import { CircleCheck, CircleHelp, Presentation } from 'lucide-react'
import type { ReactNode } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import type { ChannelRecord } from '~/platform/bridge/records'
import type { ProposalRecord } from '~/platform/bridge/tool-records/proposals'
import { useChannelInfoT } from '../info/texts'
import { readAmount } from './amount'
import { type ProposalDraft, proposalDraft, proposalRequest } from './proposal-draft'

interface ChannelToProposalDialogProps {
  channel: ChannelRecord
  onClose(): void
  /**
   * Called only after the server has made the proposal. The dialog does not call `onClose` then,
   * so closing it is up to the caller.
   */
  onPromoted(proposal: ProposalRecord): void
}

/** Makes a sales proposal of a channel, which stays the place to talk about it. */
export function ChannelToProposalDialog({ channel, onClose, onPromoted }: ChannelToProposalDialogProps) {
  const t = useChannelInfoT()
  // The key contains the slug, so that drafts for two channels do not mix.
  const [draft, setDraft, endDraft] = useDraft(`channel-proposal:${channel.slug}`, proposalDraft(channel))
  // Merges into the draft held at that moment, so a change to one field leaves the others as they
  // are.
  const change = (part: Partial<ProposalDraft>) => setDraft((held) => ({ ...held, ...part }))
  // The amount stays the text that was typed, and `NaN` marks text that cannot be read as a
  // number. This is worked out on each render but objected to only on confirming, so half-typed
  // amounts raise no error.
  const isAmountUnread = Number.isNaN(readAmount(draft.amount))

  // Both checks throw before anything is sent. The draft ends only after the server has answered,
  // so a refused request leaves the entries in place for another try.
  const { run: promote, isBusy } = useAction(async () => {
    const request = proposalRequest(channel.slug, draft)
    if (!request.name) throw new Error(t('channelInfo.promoteProposal.nameRequired'))
    if (isAmountUnread) throw new Error(t('channelInfo.promoteProposal.amountUnread'))
    const proposal = await api.proposals.fromChannel(request)
    endDraft()
    onPromoted(proposal)
  })
  // Closing does not stop a request under way. The draft is then left alone, since the request may
  // still fail and the entries would be lost; if it succeeds, `promote` ends the draft itself.
  const close = () => {
    if (!isBusy) endDraft()
    onClose()
  }
  return (
    <Modal
      open
      onClose={close}
      size="sm"
      icon={<Presentation size={18} />}
      title={t('channelInfo.promoteProposal.title')}
      description={t('channelInfo.promoteProposal.desc')}
      footer={
        <>
          <Button disabled={isBusy} onClick={close}>
            {t('common.cancel')}
          </Button>
          <Button variant="primary" busy={isBusy} onClick={promote}>
            {t('channelInfo.promoteProposal.confirm')}
          </Button>
        </>
      }
    >
      <div className="flex flex-col gap-3">
        <TextField
          autoFocus
          label={t('projects.proposals.fName')}
          value={draft.name}
          onChange={(event) => change({ name: event.target.value })}
        />
        <div className="flex gap-3">
          <TextField
            className="flex-1"
            label={t('projects.proposals.fClient')}
            value={draft.client}
            onChange={(event) => change({ client: event.target.value })}
          />
          <TextField
            className="flex-1"
            label={t('projects.proposals.fExpected')}
            placeholder="₩"
            inputMode="numeric"
            value={draft.amount}
            onChange={(event) => change({ amount: event.target.value })}
          />
        </div>
        <Approval draft={draft} onChange={change} />
      </div>
    </Modal>
  )
}

/**
 * Choosing "unconfirmed" hides the approver's role and name but changes only `isApproved`. Both
 * are still in the draft if the user switches back. The select yields a plain string, so comparing
 * it with `team_lead` narrows it to the two roles, with `executive` for anything else.
 */
function Approval({ draft, onChange }: { draft: ProposalDraft; onChange(part: Partial<ProposalDraft>): void }) {
  const t = useChannelInfoT()
  return (
    <fieldset className="min-w-0">
      <div className="flex gap-2">
        <ApprovalChoice
          selected={!draft.isApproved}
          look="has-checked:border-amber-500 has-checked:bg-amber-50 has-checked:text-amber-700"
          icon={<CircleHelp size={16} />}
          label={t('projects.proposals.approvalRadioUnconfirmed')}
          onSelect={() => onChange({ isApproved: false })}
        />
        <ApprovalChoice
          selected={draft.isApproved}
          look="has-checked:border-emerald-500 has-checked:bg-emerald-50 has-checked:text-emerald-700"
          icon={<CircleCheck size={16} />}
          label={t('projects.proposals.approvalRadioApproved')}
          onSelect={() => onChange({ isApproved: true })}
        />
      </div>
      {draft.isApproved && (
        <div className="mt-2 flex gap-2">
          <SelectField
            value={draft.approverRole}
            onChange={(event) => onChange({ approverRole: event.target.value === 'team_lead' ? 'team_lead' : 'executive' })}
          >
            <option value="executive">{t('projects.proposals.roleExecutive')}</option>
            <option value="team_lead">{t('projects.proposals.roleTeamLead')}</option>
          </SelectField>
          <TextField
            className="flex-1"
            aria-label={t('projects.proposals.approverNamePlaceholder')}
            placeholder={t('projects.proposals.approverNamePlaceholder')}
            value={draft.approverName}
            onChange={(event) => onChange({ approverName: event.target.value })}
          />
        </div>
      )}
    </fieldset>
  )
}

interface ApprovalChoiceProps {
  selected: boolean
  /** Its colours when selected. */
  look: string
  icon: ReactNode
  label: string
  onSelect(): void
}

/**
 * The real radio input is hidden from sight but still takes focus and the checked state, which the
 * label shows through its `has-` classes. Lying inside the label, it is selected by a press
 * anywhere on it. The shared name `approval` makes the two choices one group, so the arrow keys
 * move between them.
 */
function ApprovalChoice({ selected, look, icon, label, onSelect }: ApprovalChoiceProps) {
  return (
    <label
      className={`relative flex h-9 flex-1 cursor-pointer items-center justify-center gap-1.5 rounded-8 border border-line-strong font-medium text-small text-soft outline-accent transition-colors has-focus-visible:outline-2 has-focus-visible:outline-offset-2 narrow:h-11 ${look}`}
    >
      <input type="radio" name="approval" checked={selected} onChange={onSelect} className="sr-only" />
      {icon}
      {label}
    </label>
  )
}
