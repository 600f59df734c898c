import { ChevronRight, Hourglass, Presentation } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { useT } from '~/foundation/i18n/provider'
import { Button } from '~/foundation/kit/buttons/Button'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import type { ChannelRecord } from '~/platform/bridge/records'
import type { ProposalRecord } from '~/platform/bridge/tool-records/proposals'
import { ChannelToProposalDialog } from '../to-proposal/ChannelToProposalDialog'
import { InfoSection } from './rows'

interface ProposalSectionProps {
  channel: ChannelRecord
  onClosePanel(): void
}

/** The sales proposal that grew out of the channel, or the way to make one. */
export function ProposalSection({ channel, onClosePanel }: ProposalSectionProps) {
  const t = useT()
  // Making a proposal stays on offer when nobody knows of one.
  const { data: proposal, setData: setProposal } = useLoad(channel.slug, (slug) => api.proposals.forChannel(slug).catch(() => null))
  const [isPromoting, setPromoting] = useState(false)
  if (proposal === undefined) return null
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

function ProposalCard({ proposal, onClosePanel }: { proposal: ProposalRecord; onClosePanel(): void }) {
  const t = useT()
  const isPending = proposal.lifecycle === 'pending'
  const stage = isPending ? 'linkedPending' : proposal.lifecycle === 'active' ? 'linkedActive' : 'linkedProposal'
  const open = () => {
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
