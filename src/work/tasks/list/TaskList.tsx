/*
 * Draws the task column from props alone: the choice, the counts and the load come from the
 * parent, and changes go back through `onChoose` and `onSelect`. `TaskList` holds the controls and
 * passes the remaining props to `Rows`, which decides between an error, a loading sign, an empty
 * state and the list. Nothing is filtered or sorted here, so the rows appear in the order in which
 * `tasks.data` has them.
 */
import { KeyRound, ListTodo, SearchX } from 'lucide-react'
import type { Load } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { LongList } from '~/foundation/kit/lists/LongList'
import { FilterSelect } from '~/foundation/kit/page/FilterSelect'
import { PageTabs } from '~/foundation/kit/page/PageTabs'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { hasNews, useTaskReadMarks } from '~/foundation/store/unread/task-read-marks'
import type { TaskRecord } from '~/platform/bridge/tool-records/tasks'
import { isActive } from '../labels'
import { TaskRow } from './TaskRow'
import { type TaskChoice, type TaskCounts, taskSorts, taskTabs } from './task-tabs'

interface TaskListProps {
  me: string
  choice: TaskChoice
  onChoose(choice: TaskChoice): void
  tasks: Load<TaskRecord[]>
  /**
   * Undefined until the first counts arrive; the tabs then have no number.
   */
  counts: TaskCounts | undefined
  selectedId: string | undefined
  /**
   * Undefined closes the open task.
   */
  onSelect(task: TaskRecord | undefined): void
}

/** The left column: tabs, search and order, and the tasks that they give. */
export function TaskList({ counts, onChoose, ...list }: TaskListProps) {
  const { choice, onSelect } = list
  // Only received requests draw attention, and only when there is at least one: a count of 0 and
  // missing counts both give false.
  const tabs = taskTabs.map((tab) => ({ ...tab, count: counts?.[tab.key], attention: tab.key === 'received' && Boolean(counts?.received) }))
  return (
    <>
      <PageTabs
        label="할일 분류"
        items={tabs}
        shortCounts
        selected={choice.tab}
        onSelect={(tab) => {
          // The other half of the choice is kept, so a search text and an order carry over from
          // tab to tab. The selection is dropped, as the open task belonged to the tab being left.
          onChoose({ ...choice, tab })
          onSelect(undefined)
        }}
      />
      <div className="flex gap-2 px-5 pt-3 pb-2 narrow:px-4">
        <SearchField
          className="flex-1"
          placeholder="제목/내용 검색"
          value={choice.search}
          onSearch={(search) => onChoose({ ...choice, search })}
        />
        <FilterSelect label="정렬" options={taskSorts} value={choice.sort} onChange={(sort) => onChoose({ ...choice, sort })} />
      </div>
      <div className="flex min-h-0 flex-1 flex-col">
        <Rows {...list} />
      </div>
    </>
  )
}

/**
 * The load gives its error as text only, so a missing sign-in has to be recognised by its wording.
 */
const isAwaitingSignIn = (error: string) => /401|authentication required/i.test(error)

function Rows({ me, choice, tasks, selectedId, onSelect }: Omit<TaskListProps, 'counts' | 'onChoose'>) {
  const marks = useTaskReadMarks()
  // Before the first answer `data` is undefined and counts as an empty list, which the length test
  // below sorts out.
  const { data = [], error, isLoading } = tasks
  const retry = () => void tasks.reload()

  // Has to come before the general error, which would match this case too and show it as a failed
  // load.
  if (error !== undefined && isAwaitingSignIn(error)) {
    return (
      <EmptyState
        tone="amber"
        icon={<KeyRound size={20} />}
        title="인증 갱신 중입니다"
        description="로그인이 완료되면 자동으로 다시 불러옵니다."
        action={<Button onClick={retry}>지금 다시 시도</Button>}
      />
    )
  }
  // Errors are handled before the rows, so a failed reload replaces tasks that are still held from
  // before.
  if (error !== undefined) {
    const reason = (
      <span {...tooltip(error)} className="block truncate">
        {error}
      </span>
    )
    return <ErrorState title="로드 실패" description={reason} onRetry={retry} />
  }
  if (data.length === 0) {
    // Without `me` no load is started, so an empty list doesn't yet mean that there are no tasks.
    if (isLoading || !me) return <Loading />
    if (choice.search) return <EmptyState icon={<SearchX size={20} />} title="검색 결과 없음" />
    return <EmptyState icon={<ListTodo size={20} />} title={choice.tab === 'done' ? '완료된 항목 없음' : '할일이 없습니다'} />
  }
  // The key holds the whole choice, so another tab, order or search mounts a new list instead of
  // reusing the old one with its state. A reload under the same choice keeps the list.
  return (
    <LongList
      key={`${choice.tab} ${choice.sort} ${choice.search}`}
      label="할일 목록"
      items={data}
      itemKey={(task) => task.id}
      focusable={false}
    >
      {(task) => (
        <TaskRow
          task={task}
          me={me}
          isSelected={task.id === selectedId}
          isUnread={task.assignee_tag === me && isActive(task.status) && hasNews(task, marks)}
          onClick={() => onSelect(task)}
        />
      )}
    </LongList>
  )
}
