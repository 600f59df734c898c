/*
 * Shows the proposals of one lifecycle in a list column and, once one is chosen, its conversation
 * and information panel beside it. The chosen record is kept here, but what is shown is the
 * freshest copy at hand: the one in the list, else one loaded on its own, else the record as it
 * was picked. Answers from the panel come back through applyAnswer and applyMove, which bring
 * those copies up to date together.
 */
import { FileText, Hourglass, MessageSquareOff } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { PageHeader } from '~/foundation/kit/page/PageHeader'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { useAppStore } from '~/foundation/store/app-store'
import { openInAppWindow } from '~/foundation/window/app-window'
import type { ProposalRecord } from '~/platform/bridge/tool-records/proposals'
import { ConversationFrame } from '../../shared/manage/ConversationFrame'
import { useFrameLayout } from '../../shared/manage/frame-layout'
import { useStoredCollapse } from '../../shared/stored-choice'
import { ProposalInfoPanel } from '../panel/ProposalInfoPanel'
import { afterAnswer } from '../pipeline'
import { listLimit, loadProposal } from '../service'
import { useProposalsT } from '../use-proposals-t'
import { ProposalCards } from './ProposalCards'
import { ProposalFilterBar } from './ProposalFilterBar'
import { useProposalList } from './use-proposal-list'

/**
 * Both widths go to useFrameLayout. Its answer decides below whether a proposal may open in a
 * window of its own and whether the panel fills the area.
 */
const proposalWideMinWidth = 1080
const proposalNarrowMaxWidth = 760

interface ProposalsManageViewProps {
  lifecycle?: 'proposal' | 'pending'
  /** Stands at the right of the header; compact while the list is a side column. */
  modeSegment?(compact: boolean): ReactNode
  /** Opened once, also where the list doesn't hold it. */
  initialCode?: string
  /** A proposal was opened in a window of its own. */
  onOpenedApart?(): void
}

function enterChannel(slug: string): void {
  useAppStore.getState().openChannelInPlace(slug)
  // The conversation can be read without joining it.
  api.subscribeChannel(slug).catch(() => undefined)
}

/** The proposals of one lifecycle, and the open one's conversation beside its information. */
export function ProposalsManageView({ lifecycle = 'proposal', modeSegment, initialCode, onOpenedApart }: ProposalsManageViewProps) {
  const t = useProposalsT()
  const [frameRef, layout] = useFrameLayout(proposalWideMinWidth, proposalNarrowMaxWidth)
  const [collapsed, toggleCollapsed] = useStoredCollapse('proposals.infoCollapsed')
  const [chosen, setChosen] = useState<ProposalRecord | null>(null)
  // Read from the prop on the first render only, so a later change of initialCode opens nothing.
  const [awaitedCode, setAwaitedCode] = useState(initialCode)

  function open(proposal: ProposalRecord) {
    // Whichever comes first, the awaited one or the user's own choice.
    setAwaitedCode(undefined)
    // In a layout that isn't wide a window of its own is tried first. If that works, nothing is
    // chosen here and the owner is told; otherwise the proposal opens in place like in a wide
    // layout.
    if (!layout.isWide && openInAppWindow(lifecycle, proposal.channel_slug)) return onOpenedApart?.()
    setChosen(proposal)
    if (proposal.channel_slug) enterChannel(proposal.channel_slug)
  }

  const list = useProposalList(lifecycle)
  // The key stays null while the list is loading, so that the code is looked up there first and
  // only a proposal the list lacks costs a request. A failure gives up the awaited code, and the
  // view simply stays without a chosen proposal.
  useLoad(
    list.isLoading ? null : awaitedCode,
    async (code) => list.proposals.find(({ proposal_code }) => proposal_code === code) ?? loadProposal(code),
    { onLoaded: open, onFailure: () => setAwaitedCode(undefined) },
  )
  const listed = list.proposals.find(({ proposal_code }) => proposal_code === chosen?.proposal_code)
  // A filter keeps it from the list, or somebody else has moved it on: it stays open, and shows what it is by now.
  const unlisted = useLoad(listed ? null : chosen?.proposal_code, loadProposal)
  useSubscription(api.onProposalChanged, unlisted.refresh)
  useSubscription(api.onWsReconnected, unlisted.refresh)
  // The order matters: the list follows changes at once, the record loaded alone comes next, and
  // the picked one bridges the time until that has arrived.
  const selected = chosen && (listed ?? unlisted.data ?? chosen)

  // Any of the three copies may be the one on show, so all of them take the answer. The codes are
  // compared because an answer can arrive after the user has opened another proposal, which it
  // must not replace.
  function applyAnswer(answer: ProposalRecord) {
    list.applyAnswer(answer)
    unlisted.update((shown) => (shown.proposal_code === answer.proposal_code ? answer : shown))
    setChosen((shown) => (shown?.proposal_code === answer.proposal_code ? answer : shown))
  }
  // The second update sees the result of the first. Where afterAnswer finds that the record no
  // longer belongs to this lifecycle, it yields nothing and the conversation closes.
  function applyMove(answer: ProposalRecord) {
    applyAnswer(answer)
    setChosen((shown) => shown && afterAnswer(shown, answer, lifecycle))
  }

  const isPending = lifecycle === 'pending'
  // A list that has reached listLimit may not be complete, so its count gets a different wording.
  const countText = list.proposals.length < listLimit ? 'projects.proposals.count' : 'projects.proposals.countLatest'
  return (
    <ConversationFrame
      frameRef={frameRef}
      layout={layout}
      list={
        <>
          <PageHeader
            icon={isPending ? <Hourglass /> : <FileText />}
            title={t(isPending ? 'projects.pending.title' : 'projects.proposals.title')}
            badge={<span className="shrink-0 text-muted text-small">{t(countText, { n: list.proposals.length })}</span>}
          >
            {modeSegment?.(selected !== null)}
          </PageHeader>
          <ProposalFilterBar list={list} />
          <ProposalCards list={list} isPending={isPending} selectedCode={selected?.proposal_code} onOpen={open} />
        </>
      }
      open={
        selected && {
          code: selected.proposal_code,
          slug: selected.channel_slug ?? undefined,
          info: (
            <ProposalInfoPanel
              proposal={selected}
              fullWidth={layout.isTabbed}
              collapsed={collapsed}
              onToggleCollapse={toggleCollapsed}
              onUpdated={applyAnswer}
              onMoved={applyMove}
            />
          ),
        }
      }
      onClose={() => setChosen(null)}
      infoLabel={t('projects.proposals.info')}
      firstTab="info"
      withoutChannel={
        <EmptyState
          icon={<MessageSquareOff size={20} />}
          title={t('projects.proposals.noChannel')}
          description={t('projects.proposals.noChannelDesc')}
        />
      }
    />
  )
}
