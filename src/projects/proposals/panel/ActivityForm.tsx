import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { isCommandEnter } from '~/foundation/kit/fields/enter-key'
import { GrowingTextArea } from '~/foundation/kit/fields/GrowingTextArea'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { type ProposalActivityKind, proposalActivityKinds } from '~/platform/bridge/tool-records/proposals'
import type { ActivityDraft } from '../service'
import { useProposalsT } from '../use-proposals-t'
import { activityKindNames } from './activity-kinds'

/** The kind stays for the next entry. */
export function ActivityForm({ onAdd }: { onAdd(draft: ActivityDraft): Promise<void> }) {
  const t = useProposalsT()
  const [kind, setKind] = useState<ProposalActivityKind>('meeting')
  const [day, setDay] = useState('')
  const [text, setText] = useState('')
  const body = text.trim()
  const add = useAction(async () => {
    if (!body) return
    await onAdd({ body, kind, occurred_at: day.trim() || undefined })
    // What was typed meanwhile is not lost.
    setText((typed) => (typed === text ? '' : typed))
    setDay((typed) => (typed === day ? '' : typed))
  })
  return (
    <div className="flex flex-col gap-1.5">
      <div className="flex gap-1.5">
        <SelectField
          aria-label={t('projects.proposals.activityKind')}
          value={kind}
          onChange={(event) => setKind(proposalActivityKinds[event.target.selectedIndex] ?? kind)}
        >
          {optionsOf(proposalActivityKinds.map((choice) => [choice, t(activityKindNames[choice])]))}
        </SelectField>
        <TextField
          aria-label={t('projects.proposals.activityDate')}
          placeholder="2026-06-09"
          className="flex-1"
          value={day}
          onChange={(event) => setDay(event.target.value)}
        />
      </div>
      <GrowingTextArea
        aria-label={t('projects.proposals.activityPlaceholder')}
        placeholder={t('projects.proposals.activityPlaceholder')}
        className="field field-tall max-h-48 min-h-14"
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={(event) => {
          if (!isCommandEnter(event)) return
          event.preventDefault()
          void add.run()
        }}
      />
      <Button size="small" className="self-end" icon={<Plus size={14} />} busy={add.isBusy} disabled={!body} onClick={() => add.run()}>
        {t(add.isBusy ? 'projects.proposals.activityAdding' : 'projects.proposals.activityAdd')}
      </Button>
    </div>
  )
}
