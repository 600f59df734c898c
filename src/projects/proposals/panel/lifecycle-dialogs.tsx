/*
 * Provides the two dialogs that move a proposal on: advancing it with an optional note, and
 * promoting it with an optional project code. Each keeps its input as a draft and hands a send
 * function to the shared MoveDialog, which runs the steps. On confirming, an optional first action
 * has to succeed, then the move is sent, and only after its answer are the draft ended, the dialog
 * closed and the owner told.
 */
import { BadgeCheck, Rocket } from 'lucide-react'
import { type Action, useAction } from '~/foundation/async/use-action'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal, type ModalProps } from '~/foundation/kit/dialogs/Modal'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { toastInMainWindow } from '~/foundation/toast/main-window-toast'
import type { ProposalRecord } from '~/platform/bridge/tool-records/proposals'
import { advanceProposal, promoteProposal } from '../service'
import { useProposalsT } from '../use-proposals-t'

interface LifecycleDialogProps {
  code: string
  onMoved(proposal: ProposalRecord): void
  onClose(): void
  /** Has to succeed before the move, and tells of its failure itself. */
  first?: Action<[]>
}

export function AdvanceProposalDialog({ code, ...dialog }: LifecycleDialogProps) {
  const t = useProposalsT()
  // The draft belongs to this proposal's code. It ends with a successful move and also when the
  // user cancels. A note of spaces alone is sent as undefined.
  const [note, setNote, endNote] = useDraft(`proposal-advance:${code}`, '')
  return (
    <MoveDialog
      {...dialog}
      icon={<Rocket size={18} />}
      title={t('projects.proposals.advanceTitle')}
      description={t('projects.proposals.advanceDesc')}
      confirmLabel={t('projects.proposals.advanceConfirm')}
      successText={t('projects.proposals.advanced')}
      send={() => advanceProposal(code, note.trim() || undefined)}
      endDraft={() => endNote()}
    >
      <TextArea
        autoFocus
        rows={3}
        label={t('projects.proposals.advanceNoteLabel')}
        placeholder={t('projects.proposals.advanceNotePlaceholder')}
        value={note}
        onChange={(event) => setNote(event.target.value)}
      />
    </MoveDialog>
  )
}

export function PromoteProposalDialog({ code, ...dialog }: LifecycleDialogProps) {
  const t = useProposalsT()
  // Kept under a key of its own, apart from the note for advancing. A field left empty sends no
  // project code.
  const [projectCode, setProjectCode, endProjectCode] = useDraft(`proposal-promote:${code}`, '')
  return (
    <MoveDialog
      {...dialog}
      variant="success"
      icon={<BadgeCheck size={18} />}
      title={t('projects.proposals.promoteTitle')}
      description={t('projects.proposals.promoteDesc')}
      confirmLabel={t('projects.proposals.promoteConfirm')}
      successText={t('projects.pending.confirmed')}
      send={() => promoteProposal(code, projectCode.trim() || undefined)}
      endDraft={() => endProjectCode()}
    >
      <TextField
        autoFocus
        className="[&_input]:font-mono"
        label={t('projects.proposals.promoteCodeLabel')}
        placeholder={t('projects.proposals.promoteCodePlaceholder')}
        value={projectCode}
        onChange={(event) => setProjectCode(event.target.value)}
      />
    </MoveDialog>
  )
}

/**
 * The proposal's code is left out because send already has it built in, so the shared dialog
 * needn't know which move it makes.
 */
interface MoveDialogProps
  extends Omit<LifecycleDialogProps, 'code'>,
    Pick<ModalProps, 'variant' | 'icon' | 'title' | 'description' | 'children'> {
  confirmLabel: string
  successText: string
  send(): Promise<ProposalRecord>
  /** Forgets what was typed. */
  endDraft(): void
}

/** Stays open, with what was typed, when the server refuses. The move may close this window, so the notice is the main one's. */
function MoveDialog({ confirmLabel, successText, send, endDraft, onMoved, onClose, first, ...modal }: MoveDialogProps) {
  const t = useProposalsT()
  const move = useAction(async () => {
    // A refusal throws here, so none of the steps below run and the dialog stays as it is. They
    // come in this order because onMoved may take away what holds the dialog: the notice is out
    // and the draft ended by then.
    const answer = await send()
    toastInMainWindow(successText)
    end()
    onMoved(answer)
  })
  // Covers both steps, so the buttons stay blocked while the first action is running and not only
  // during the move.
  const isBusy = move.isBusy || first?.isBusy === true
  // Shared by success, the cancel button and closing the dialog, so each of them also drops what
  // was typed.
  function end() {
    endDraft()
    onClose()
  }
  async function confirm() {
    // When the first action fails, nothing is moved and the dialog stays open. If the first action
    // succeeds and the move then fails, confirming again runs both. For an activity that is
    // harmless, as its draft has ended and an empty text adds nothing.
    if (!first || (await first.run())) await move.run()
  }
  return (
    <Modal
      {...modal}
      open
      size="sm"
      busy={isBusy}
      onClose={end}
      closeLabel={t('common.close')}
      footer={
        <>
          <Button disabled={isBusy} onClick={end}>
            {t('common.cancel')}
          </Button>
          <Button variant="primary" busy={isBusy} onClick={() => void confirm()}>
            {confirmLabel}
          </Button>
        </>
      }
    />
  )
}
