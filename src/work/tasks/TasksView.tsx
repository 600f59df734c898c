/*
 * Shows the tasks page: a toolbar over a list on one side and the open task on the other. The
 * choice of tab, sort and search lives here; the list changes it and useTasks turns it into tasks,
 * counts and the selected task. An edit in the detail comes back through replace, while creating
 * and deleting reload the list. One state value decides whether the create dialog or the help is
 * open, so the two cannot show together.
 */
import { CircleHelp, ListTodo, Plus } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { InlineCode } from '~/foundation/kit/marks/InlineCode'
import { ListDetail } from '~/foundation/kit/page/ListDetail'
import { Page, PageBody } from '~/foundation/kit/page/Page'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { PluginContext } from '~/foundation/plugins/context'
import { readLocal, writeLocal } from '~/foundation/storage/local-storage'
import { useAppStore } from '~/foundation/store/app-store'
import { TaskCreateDialog } from './create/TaskCreateDialog'
import { TaskDetail } from './detail/TaskDetail'
import { TaskList } from './list/TaskList'
import type { TaskChoice } from './list/task-tabs'
import { TasksHelpModal } from './TasksHelpModal'
import { useTasks } from './use-tasks'

/**
 * Its mere presence in local storage counts as seen. Changing this key opens the help once more
 * for people who have already had it.
 */
const helpSeenKey = 'tasks.help.seen.v1'

export function TasksView({ ctx }: { ctx: PluginContext }) {
  // Empty until the settings hold a user tag. The create button is disabled and the create dialog
  // stays unrendered for that time.
  const me = useAppStore((state) => state.settings?.user_tag ?? '')
  const channels = useAppStore((state) => state.channels)
  const [choice, setChoice] = useState<TaskChoice>({ tab: 'mine', sort: '-updated_at', search: '' })
  const { tasks, counts, selected, select, replace } = useTasks(me, choice, ctx.log)
  // The initializer reads the key during the first render, before the effect below writes it, so a
  // first visit finds null and opens the help. The next mount finds '1' and starts with no dialog.
  const [dialog, setDialog] = useState<'create' | 'help' | null>(() => (readLocal(helpSeenKey) === null ? 'help' : null))
  useEffect(() => void writeLocal(helpSeenKey, '1'), [])

  // Uses the task's id as the key of a run, so that deletions of different tasks are told apart.
  const remove = useAction(
    async (id: string) => {
      // Awaited first: a failed deletion throws here, which leaves the task selected and the list
      // as it was.
      await api.tasks.remove(id)
      // Another task may be open by now.
      select((open) => (open?.id === id ? undefined : open))
      // Not awaited, so the deletion counts as finished without waiting for the new list.
      void tasks.reload()
    },
    { keyOf: (id) => id, errorText: '삭제 실패: ' },
  )

  // The key on TaskDetail remounts it when another task is selected, so that no edit state or
  // pending turn carries over. A newer record of the same task has the same id and keeps it
  // mounted.
  return (
    <Page>
      <div className="flex shrink-0 items-center gap-1 border-line border-b px-5 pb-2 narrow:px-4">
        <p className="min-w-0 flex-1 truncate text-muted text-small narrow:invisible">
          본인 / 다른 사용자에게 할일 / 요청을 명시적으로 트래킹
        </p>
        <IconButton label="사용법" onClick={() => setDialog('help')}>
          <CircleHelp />
        </IconButton>
        <RefreshButton loading={tasks.isLoading} onClick={tasks.reload} />
        <Button variant="primary" icon={<Plus size={14} />} disabled={!me} className="ml-1" onClick={() => setDialog('create')}>
          새 할일
        </Button>
      </div>
      <PageBody padded={false}>
        <ListDetail
          sideWidth={384}
          list={
            <TaskList
              me={me}
              choice={choice}
              onChoose={setChoice}
              tasks={tasks}
              counts={counts}
              selectedId={selected?.id}
              onSelect={select}
            />
          }
          detail={
            selected && (
              <TaskDetail
                key={selected.id}
                task={selected}
                me={me}
                onChanged={replace}
                onDelete={() => remove.run(selected.id)}
                onOpenChannel={ctx.navigation.openChannel}
              />
            )
          }
          placeholder={<NothingSelected onHelp={() => setDialog('help')} />}
          onClose={() => select(undefined)}
        />
      </PageBody>
      {dialog === 'create' && me && (
        <TaskCreateDialog me={me} channels={channels} onCreated={tasks.reload} onClose={() => setDialog(null)} />
      )}
      {dialog === 'help' && <TasksHelpModal onClose={() => setDialog(null)} />}
    </Page>
  )
}

function NothingSelected({ onHelp }: { onHelp(): void }) {
  return (
    <EmptyState
      icon={<ListTodo size={20} />}
      title="할일을 선택하세요"
      description={
        <>
          좌측 목록에서 항목을 클릭하거나 우상단 <b className="font-semibold">새 할일</b> 로 시작.
        </>
      }
      action={
        <>
          <Button onClick={onHelp}>사용법 보기</Button>
          <div className="mt-3 rounded-8 bg-sunken px-4 py-3 text-left text-small text-soft leading-6">
            <h4 className="font-semibold">슬래시 명령으로도 만들 수 있어요</h4>
            메시지 입력창 첫 글자에 <InlineCode>/할일</InlineCode> 또는 <InlineCode>/요청</InlineCode> 입력 →
            <br />
            <InlineCode>/요청 @doyun.lee 보고서 검토 ^금요일 !높음</InlineCode> → 전송 = 즉시 생성
          </div>
        </>
      }
    />
  )
}
