/*
 * Holds the activity being written for a proposal and renders the form for it. The state lives in
 * a hook apart from the form, so that an owner can also run the add action from elsewhere, as the
 * promotion dialog does. Typing goes through change into the draft, and adding hands the trimmed
 * text, kind and day to onAdd before the draft is ended.
 */
import { Plus } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { isCommandEnter } from '~/foundation/kit/fields/enter-key'
import { GrowingTextArea } from '~/foundation/kit/fields/GrowingTextArea'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { type ProposalActivityKind, proposalActivityKinds } from '~/platform/bridge/tool-records/proposals'
import { useEntryDraft } from '../../shared/entry-draft'
import type { ActivityDraft } from '../service'
import { useProposalsT } from '../use-proposals-t'
import { activityKindNames } from './activity-kinds'

const blank: { kind: ProposalActivityKind; day: string; text: string } = { kind: 'meeting', day: '', text: '' }

export type NewActivity = ReturnType<typeof useNewActivity>

/** The activity that is being written. Without a text, adding it does nothing. */
export function useNewActivity(code: string, onAdd: (draft: ActivityDraft) => Promise<void>) {
  // The draft is kept under the proposal's code, so what is typed for one proposal doesn't turn up
  // at another.
  const { fields, change, endAdded } = useEntryDraft(`proposal-activity:${code}`, blank, 'kind')
  const { kind, day, text } = fields
  const body = text.trim()
  const add = useAction(async () => {
    // An empty text ends quietly and not with an error, because the promotion dialog runs this
    // action before its move even when nothing was written.
    if (!body) return
    // The draft ends only after onAdd has succeeded, so a failure leaves the text in the form. The
    // day is passed on as typed apart from outer spaces: ' 2026-06-09 ' becomes '2026-06-09', and
    // an empty field becomes undefined.
    await onAdd({ body, kind, occurred_at: day.trim() || undefined })
    endAdded()
  })
  return { fields, change, isBlank: !body, add }
}

/**
 * The options are built from proposalActivityKinds in its own order, so the selected index leads
 * straight back to the kind. An index outside the list keeps the current one.
 */
export function ActivityForm({ activity }: { activity: NewActivity }) {
  const t = useProposalsT()
  const { fields, change, isBlank, add } = activity
  const { kind, day, text } = fields
  return (
    <div className="flex flex-col gap-1.5">
      <div className="flex gap-1.5">
        <SelectField
          aria-label={t('projects.proposals.activityKind')}
          value={kind}
          onChange={(event) => change({ kind: proposalActivityKinds[event.target.selectedIndex] ?? kind })}
        >
          {optionsOf(proposalActivityKinds.map((choice) => [choice, t(activityKindNames[choice])]))}
        </SelectField>
        <TextField
          aria-label={t('projects.proposals.activityDate')}
          placeholder="2026-06-09"
          className="flex-1"
          value={day}
          onChange={(event) => change({ day: event.target.value })}
        />
      </div>
      <GrowingTextArea
        aria-label={t('projects.proposals.activityPlaceholder')}
        placeholder={t('projects.proposals.activityPlaceholder')}
        className="field field-tall max-h-48 min-h-14"
        value={text}
        onChange={(event) => change({ text: event.target.value })}
        onKeyDown={(event) => {
          if (!isCommandEnter(event)) return
          // Keeps the key from also acting on the text while the activity is being added.
          event.preventDefault()
          void add.run()
        }}
      />
      <Button size="small" className="self-end" icon={<Plus size={14} />} busy={add.isBusy} disabled={isBlank} onClick={() => add.run()}>
        {t(add.isBusy ? 'projects.proposals.activityAdding' : 'projects.proposals.activityAdd')}
      </Button>
    </div>
  )
}
