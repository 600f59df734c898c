/*
 * Shows the list of schedules beside an editor for the selected one, and creates and deletes
 * schedules. Schedules and playlists are loaded together into one shared state, and creating,
 * saving and deleting then change that state in place rather than loading it again. The selection
 * is kept as an id, from which the open schedule is looked up at each render.
 */
import { CalendarClock } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { endDraft } from '~/foundation/drafts/drafts'
import { NamePromptDialog } from '~/foundation/kit/dialogs/NamePromptDialog'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { ListDetail } from '~/foundation/kit/page/ListDetail'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { PluginContext } from '~/foundation/plugins/context'
import { useIsNarrow } from '~/foundation/window/viewport'
import { forgetOnceGone } from '../pieces/forget-once-gone'
import { tellsFailure } from '../pieces/notices'
import { RecordColumn } from '../pieces/RecordColumn'
import { arrangementSaved } from '../pieces/use-kept-edit'
import type { SignageSchedule } from '../records'
import { signageApi } from '../service'
import { scheduleDraftKey } from './merge-schedule'
import { ScheduleEditor } from './ScheduleEditor'

/**
 * Both requests run at the same time, and if one fails the whole load fails, so the editor does
 * not get schedules without their playlists.
 */
async function loadSchedules() {
  const [schedules, playlists] = await Promise.all([signageApi.listSchedules(), signageApi.listPlaylists()])
  return { schedules, playlists }
}

export function SchedulesView({ ctx }: { ctx: PluginContext }) {
  const isNarrow = useIsNarrow()
  const [selectedId, select] = useState<string>()
  const [isNaming, setIsNaming] = useState(false)
  // A later load keeps the selection that is there; the first schedule is opened only when none is
  // selected. With an empty list the selection stays undefined.
  const load = useLoad('schedules', loadSchedules, {
    ...tellsFailure(ctx),
    // In the narrow layout it would cover the list.
    onLoaded: ({ schedules }) => !isNarrow && select((id) => id ?? schedules[0]?._id),
  })
  // Loads again when an arrangement is saved, so that the list does not stay behind.
  useSubscription(arrangementSaved.listen, load.refresh)
  // Replaces the schedules within the loaded data and leaves the playlists as they are.
  const change = (next: (schedules: SignageSchedule[]) => SignageSchedule[]) =>
    load.update((data) => ({ ...data, schedules: next(data.schedules) }))

  // The selectedId here is the one from when the creation began, while id is the current one.
  // Begun on A and still on A, the new schedule opens; if the user has moved on to B, B stays
  // open. Begun with nothing selected, the new one opens in either case.
  const create = useAction(async (name: string) => {
    // The first playlist becomes the default one, or null when there is none or the list has not
    // loaded.
    const created = await signageApi.createSchedule(name, load.data?.playlists[0]?._id ?? null)
    change((schedules) => [created, ...schedules])
    // Whoever has gone on to another one may be editing it by now.
    select((id) => (selectedId && id && id !== selectedId ? id : created._id))
  }, tellsFailure(ctx))
  // Takes the name from the editor's field, so the question shows what the user sees, even if it
  // is not saved yet.
  const remove = useAction(async (id: string, name: string) => {
    if (!(await askConfirmation({ title: `'${name}' 스케줄을 삭제할까요?`, confirmLabel: '삭제', variant: 'danger' }))) return
    // Ends the kept draft along with the list entry, as it would otherwise outlive its schedule.
    // The selection is cleared only if it is still the deleted one, because the user may have
    // opened another meanwhile.
    const forget = () => {
      endDraft(scheduleDraftKey(id))
      change((schedules) => schedules.filter(({ _id }) => _id !== id))
      select((selected) => (selected === id ? undefined : selected))
    }
    // The request has already started here; the helper gets its promise together with the steps
    // that clear up afterwards.
    await forgetOnceGone(signageApi.deleteSchedule(id), forget)
  }, tellsFailure(ctx))

  // Undefined when the id is no longer in the list, which brings back the placeholder. As the
  // editor is keyed by the id, another schedule gets a fresh editor, without the label or preview
  // of the last one.
  const selected = load.data?.schedules.find(({ _id }) => _id === selectedId)
  return (
    <>
      <ListDetail
        sideWidth={240}
        onClose={() => select(undefined)}
        list={
          <RecordColumn
            title="스케줄"
            addLabel="새 스케줄"
            onAdd={() => setIsNaming(true)}
            load={load}
            itemsOf={({ schedules }) => schedules}
            emptyText="스케줄을 만들어 보세요."
            detailOf={({ rules }) => `${rules.length}개 시간대`}
            selectedId={selectedId}
            onSelect={select}
          />
        }
        detail={
          selected && (
            <ScheduleEditor
              key={selected._id}
              schedule={selected}
              playlists={load.data?.playlists ?? []}
              ctx={ctx}
              isDeleting={remove.isBusy}
              onDelete={(name) => remove.run(selected._id, name)}
              onSaved={(saved) => change((schedules) => schedules.map((schedule) => (schedule._id === saved._id ? saved : schedule)))}
            />
          )
        }
        placeholder={
          <EmptyState
            icon={<CalendarClock size={20} />}
            title="스케줄을 선택하세요"
            description="요일·시간대별로 다른 플레이리스트를 편성합니다."
          />
        }
      />
      <NamePromptDialog
        open={isNaming}
        title="새 스케줄"
        label="스케줄 이름"
        placeholder={'예: "평일 데이파팅"'}
        onClose={() => setIsNaming(false)}
        onConfirm={(name) => {
          // Closes the dialog before the request, so a failure is told in a notice and not in the
          // dialog.
          setIsNaming(false)
          void create.run(name)
        }}
      />
    </>
  )
}
