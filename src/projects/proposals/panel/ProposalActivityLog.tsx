import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { Tag } from '~/foundation/kit/marks/Tag'
import { Loading } from '~/foundation/kit/states/Loading'
import type { ProposalActivity } from '~/platform/bridge/tool-records/proposals'
import { AuthoredEntry } from '../../shared/manage/AuthoredEntry'
import { type Entries, useEntries } from '../../shared/manage/entries'
import { InfoSection } from '../../shared/manage/InfoAside'
import { type ActivityDraft, addActivity, editActivity, listActivities } from '../service'
import { useProposalsT } from '../use-proposals-t'
import { ActivityForm } from './ActivityForm'
import { activityKindNames } from './activity-kinds'

/** What everybody has done to win the proposal, the latest first. */
export function ProposalActivityLog({ code }: { code: string }) {
  const t = useProposalsT()
  const log = useEntries('activities', code, listActivities)
  const { data: activities, update } = log
  const add = async (draft: ActivityDraft) => {
    const added = await addActivity(code, draft)
    update((listed) => [added, ...listed.filter(({ id }) => id !== added.id)])
  }
  return (
    <InfoSection title={t('projects.proposals.activities')} note={activities?.length || undefined}>
      <ActivityForm code={code} onAdd={add} />
      {log.isLoading && !activities && <Loading text={t('common.loading')} />}
      <LoadFailure load={log} />
      {activities?.length === 0 && (
        <div className="py-6 text-center text-muted">
          <p className="font-medium text-soft">{t('projects.proposals.activityEmpty')}</p>
          <p className="text-small">{t('projects.proposals.activityEmptyDesc')}</p>
        </div>
      )}
      <ul className="mt-1 divide-y divide-well">
        {activities?.map((activity) => (
          <ProposalActivityItem key={activity.id} code={code} activity={activity} log={log} />
        ))}
      </ul>
    </InfoSection>
  )
}

interface ProposalActivityItemProps {
  code: string
  activity: ProposalActivity
  log: Entries<ProposalActivity>
}

function ProposalActivityItem({ code, activity, log }: ProposalActivityItemProps) {
  const { update } = log
  const t = useProposalsT()
  const { id, kind, occurred_at, deleted } = activity
  const save = async (body: string) => {
    const edited = await editActivity(code, id, body)
    update((listed) => listed.map((entry) => (entry.id === id ? edited : entry)))
  }
  const remove = useAction(async () => {
    await api.proposals.activities.remove(code, id)
    update((listed) => listed.filter((entry) => entry.id !== id))
  })
  const askToRemove = async () => {
    const question = {
      title: t('projects.proposals.activityDeleteConfirm'),
      confirmLabel: t('common.delete'),
      cancelLabel: t('common.cancel'),
    }
    if (await askConfirmation({ ...question, variant: 'danger' })) await remove.run()
  }
  return (
    <AuthoredEntry
      draftKey={`proposal-activity-edit:${id}`}
      entry={activity}
      badge={!deleted && <Tag tone="indigo">{t(activityKindNames[kind])}</Tag>}
      detail={occurred_at}
      deletedText={deleted ? t('projects.proposals.activityDeleted') : undefined}
      isOvertaken={(edit) => log.isOvertaken(id, edit)}
      onSave={save}
      onDelete={askToRemove}
      isDeleting={remove.isBusy}
    />
  )
}
