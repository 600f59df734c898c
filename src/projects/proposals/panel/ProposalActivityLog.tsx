/*
 * Shows a proposal's activities under the form for a new one, and lets entries be edited and
 * deleted. The hook loads the entries and ties the form to them, and the component only renders
 * what the hook returns. Each change goes to the server first and is then made in the loaded
 * entries, so the list doesn't show something the server has refused.
 */
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { Tag } from '~/foundation/kit/marks/Tag'
import { Loading } from '~/foundation/kit/states/Loading'
import type { ProposalActivity } from '~/platform/bridge/tool-records/proposals'
import { AuthoredEntry } from '../../shared/manage/AuthoredEntry'
import { type Entries, useEntries } from '../../shared/manage/entries'
import { InfoSection } from '../../shared/manage/InfoAside'
import { addActivity, editActivity, listActivities } from '../service'
import { useProposalsT } from '../use-proposals-t'
import { ActivityForm, useNewActivity } from './ActivityForm'
import { activityKindNames } from './activity-kinds'

/**
 * Stands apart from the component because the information panel calls it and also hands the add
 * action to the promotion dialog.
 */
export function useActivityLog(code: string) {
  const log = useEntries('activities', code, listActivities)
  const { update } = log
  const written = useNewActivity(code, async (draft) => {
    const added = await addActivity(code, draft)
    // The new entry goes on top. Filtering by its id keeps it from standing there twice if the
    // list already holds it: 8 added to 8, 7, 6 still gives 8, 7, 6.
    update((listed) => [added, ...listed.filter(({ id }) => id !== added.id)])
  })
  return { log, written }
}

/** What everybody has done to win the proposal, the latest first. */
export function ProposalActivityLog({ code, log, written }: { code: string } & ReturnType<typeof useActivityLog>) {
  const t = useProposalsT()
  // Undefined until the first load has succeeded, which is why the empty text asks for a length of
  // exactly 0. A count of 0 is left out of the section's title.
  const { data: activities } = log
  return (
    <InfoSection title={t('projects.proposals.activities')} note={activities?.length || undefined}>
      <ActivityForm activity={written} />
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
  // Replaces the entry by the server's version. A refusal rejects the promise that AuthoredEntry
  // gets from onSave, and the entry stays as it was.
  const save = async (body: string) => {
    const edited = await editActivity(code, id, body)
    update((listed) => listed.map((entry) => (entry.id === id ? edited : entry)))
  }
  const remove = useAction(async () => {
    await api.proposals.activities.remove(code, id)
    // Takes the row away altogether. Entries that the server lists as deleted do stay, without a
    // badge and with a text in place of their content.
    update((listed) => listed.filter((entry) => entry.id !== id))
  })
  const askToRemove = async () => {
    const question = {
      title: t('projects.proposals.activityDeleteConfirm'),
      confirmLabel: t('common.delete'),
      cancelLabel: t('common.cancel'),
    }
    // Nothing is sent unless the user confirms.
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
