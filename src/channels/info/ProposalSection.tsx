/*
 * Shows the proposal linked to a channel, or a button that opens the dialog for making one. The
 * lookup by slug has three outcomes that must stay apart: undefined while nothing has been read,
 * null when there is no proposal, and otherwise the record. A proposal made in the dialog is put
 * straight into the loaded data, so the card replaces the button without another request. Opening
 * the card switches the app's view and closes the panel.
 */
import { ChevronRight, Hourglass, Presentation } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { isGone } from '~/platform/bridge/errors'
import type { ChannelRecord } from '~/platform/bridge/records'
import type { ProposalRecord } from '~/platform/bridge/tool-records/proposals'
import { ChannelToProposalDialog } from '../to-proposal/ChannelToProposalDialog'
import { InfoSection } from './rows'
import { useChannelInfoT } from './texts'

interface ProposalSectionProps {
  channel: ChannelRecord
  onClosePanel(): void
}

/** A server may answer 404 for a channel without a proposal. */
const proposalOf = (slug: string) =>
  api.proposals.forChannel(slug).catch((failure: unknown) => {
    // Null counts as a loaded answer and brings up the button. Any other failure is thrown on, so
    // that `useLoad` reports it as an error.
    if (isGone(failure)) return null
    throw failure
  })

/** The sales proposal that grew out of the channel, or the way to make one. */
export function ProposalSection({ channel, onClosePanel }: ProposalSectionProps) {
  const t = useChannelInfoT()
  // The slug is the key of the load, and `proposalOf` sits outside the component, so it is the
  // same function on each render.
  const link = useLoad(channel.slug, proposalOf)
  const { data: proposal, setData: setProposal } = link
  const [isPromoting, setPromoting] = useState(false)
  // Tests for undefined exactly; a plain falsy test would also catch null and hide the button from
  // channels that have no proposal.
  if (proposal === undefined) {
    // A second proposal must not be on offer only because the first could not be read.
    if (link.error === undefined) return null
    // Keeps the section's title and passes the whole load on to `LoadFailure`. The button for a
    // new proposal is not reached from here.
    return (
      <InfoSection title={t('channelInfo.promoteProposal.section')}>
        <LoadFailure load={link} />
      </InfoSection>
    )
  }
  // Runs when the dialog reports the new proposal. The dialog is closed here because it is mounted
  // by `isPromoting`, not by whether a proposal exists.
  const takeOver = (created: ProposalRecord) => {
    setPromoting(false)
    setProposal(created)
    toast(t('channelInfo.promoteProposal.done'), 'success')
  }
  return (
    <InfoSection title={t('channelInfo.promoteProposal.section')}>
      {proposal ? (
        <ProposalCard proposal={proposal} onClosePanel={onClosePanel} />
      ) : (
        <Button variant="primary" onClick={() => setPromoting(true)}>
          <Presentation size={14} />
          {t('channelInfo.promoteProposal.button')}
        </Button>
      )}
      {isPromoting && <ChannelToProposalDialog channel={channel} onClose={() => setPromoting(false)} onPromoted={takeOver} />}
    </InfoSection>
  )
}

/**
 * The whole card is one button that leads to where the proposal is kept.
 */
function ProposalCard({ proposal, onClosePanel }: { proposal: ProposalRecord; onClosePanel(): void }) {
  const t = useChannelInfoT()
  const isPending = proposal.lifecycle === 'pending'
  // Picks the last part of a text key. 'pending' gives `linkedPending`, 'active' gives
  // `linkedActive`, and any other lifecycle falls back to `linkedProposal`.
  const stage = isPending ? 'linkedPending' : proposal.lifecycle === 'active' ? 'linkedActive' : 'linkedProposal'
  const open = () => {
    // Just 'pending' leads to the pending projects; an active one opens the proposals as well,
    // although its label differs.
    useAppStore.getState().setView(isPending ? 'pending-projects' : 'proposals')
    onClosePanel()
  }
  return (
    <button
      type="button"
      onClick={open}
      className="flex w-full items-center gap-3 rounded-8 border border-line-strong p-2.5 text-left transition-colors hover:bg-hover"
    >
      <span className={isPending ? 'text-amber-600' : 'text-accent'}>
        {isPending ? <Hourglass size={18} /> : <Presentation size={18} />}
      </span>
      <span className="min-w-0 flex-1">
        <span className="block font-semibold text-ink">{t(`channelInfo.promoteProposal.${stage}`)}</span>
        <code className="block truncate text-[0.92em] text-muted">{proposal.proposal_code}</code>
      </span>
      <ChevronRight size={16} className="text-faint" />
    </button>
  )
}
