/*
 * Shows one task and lets its fields be edited in place. The pickers, the title and the
 * description all send a patch through save, and the record the server answers with goes up
 * through onChanged and returns as the task prop. Opening a text for editing can fetch the newest
 * record first, through readNewest. Comments go their own way to the server but come back as a
 * whole record too. The component relies on being mounted anew for each task, as its turns belong
 * to one id.
 */
import { ArrowUpRight, Hash, Trash2, User, UserCheck } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { isDmKey } from '~/foundation/conversations/conversation-keys'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { useInlineEdit } from '~/foundation/kit/fields/inline-edit'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { DetailPanel, DetailSection } from '~/foundation/kit/page/DetailPanel'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useAppStore } from '~/foundation/store/app-store'
import { createUserTurns } from '~/foundation/store/user-change'
import type { TaskPatch, TaskRecord } from '~/platform/bridge/tool-records/tasks'
import { longestDescription, longestTitle } from '../labels'
import { addTaskComment, getTask, updateTask } from '../service'
import { taskDraftKeys } from '../task-in-hand'
import { TaskComments } from './TaskComments'
import { TaskDuePicker, TaskPriorityPicker, TaskStatusPill } from './TaskPickers'

interface TaskDetailProps {
  task: TaskRecord
  me: string
  onChanged(task: TaskRecord): void
  onDelete(): Promise<unknown>
  onOpenChannel(slug: string): void
}

/** One task. Each change goes to the server by itself and shows when the server has answered. */
export function TaskDetail({ task, me, onChanged, onDelete, onOpenChannel }: TaskDetailProps) {
  const { id } = task
  // A channel missing from the user's own list gets no link, and neither does a task without a
  // channel.
  const isKnownChannel = useAppStore(({ channels }) => channels.some(({ slug }) => slug === task.channel_slug))
  // The key of a direct conversation is the requester's, and names another one to its other person.
  const leadsThere = isDmKey(task.channel_slug) ? task.requester_tag === me : isKnownChannel
  // A constant of its own, so that the check for null still holds inside the click handler below.
  const channel = leadsThere ? task.channel_slug : null
  const drafts = taskDraftKeys(id)
  // Of two changes to the same field the later one must reach the server last.
  const [inTurn] = useState(createUserTurns)
  // Only the request waits its turn; onChanged then passes on the record it answered with.
  const { run: save } = useAction(async (patch: TaskPatch) => onChanged(await inTurn(() => updateTask(id, patch))), {
    errorText: '업데이트 실패: ',
    overlapping: true,
    // Each patch in this component holds a single field, so { status: 'done' } has the key
    // "status" and { due_at: null } has "due_at". A patch of several fields would get a joined key
    // of its own, apart from those of the single fields.
    keyOf: (patch) => Object.keys(patch).join(),
  })
  // While this computer slept, its user may have gone on with the text on the phone.
  async function readNewest() {
    const newest = await getTask(id)
    // The whole record goes up, so that the status, the due time and the comments catch up along
    // with the text being opened.
    onChanged(newest)
    return newest
  }
  // The boolean that run resolves to is what TaskComments uses to decide whether to clear its box.
  const comment = useAction(async (text: string) => onChanged(await addTaskComment(id, text)), { errorText: '댓글 등록 실패: ' })

  // Only the requester gets the delete button; an assignee does not see it. The due picker gets
  // the promise of save back, not a voided call like the other two, because it holds its pending
  // pick until that promise settles.
  return (
    <DetailPanel
      label="할일 상세"
      title={<Title draftKey={drafts.title} title={task.title} save={save} readNewest={readNewest} />}
      actions={task.requester_tag === me && <DeleteButton onDelete={onDelete} />}
    >
      <DetailSection>
        <div className="flex flex-wrap items-center gap-2">
          <TaskStatusPill status={task.status} onChange={(status) => void save({ status })} />
          <TaskPriorityPicker priority={task.priority} onChange={(priority) => void save({ priority })} />
          <TaskDuePicker due={task.due_at} onChange={(due_at) => save({ due_at })} />
          {channel && (
            <Button
              variant="plain"
              size="small"
              icon={<Hash size={14} />}
              {...tooltip('채널로 이동')}
              onClick={() => onOpenChannel(channel)}
            >
              {channel}
              <ArrowUpRight size={14} />
            </Button>
          )}
        </div>
        <div className="mt-3 flex flex-wrap gap-x-4 gap-y-1 text-muted text-small">
          <Party icon={<User size={14} />} part="요청" tag={task.requester_tag} me={me} />
          <Party icon={<UserCheck size={14} />} part="담당" tag={task.assignee_tag} me={me} />
        </div>
      </DetailSection>
      <DetailSection title="설명">
        <Description draftKey={drafts.description} description={task.description} save={save} readNewest={readNewest} />
      </DetailSection>
      <TaskComments draftKey={drafts.comment} comments={task.comments} me={me} isSending={comment.isBusy} onSend={comment.run} />
    </DetailPanel>
  )
}

interface TextProps {
  draftKey: string
  /**
   * Resolves to whether the change was stored, which onSave passes on to the inline edit.
   */
  save(patch: TaskPatch): Promise<boolean>
  readNewest(): Promise<TaskRecord>
}

function Title({ draftKey, title, save, readNewest }: TextProps & { title: string }) {
  const { isEditing, opener, field } = useInlineEdit({
    draftKey,
    value: title,
    readStored: async () => (await readNewest()).title,
    // A title that is blank or unchanged after trimming counts as done without a request, so a
    // title cannot be emptied here. With "Report" stored, "Report " sends nothing, while " Report
    // 2" is saved as "Report 2".
    onSave: async (text, stored) => ['', stored].includes(text.trim()) || save({ title: text.trim() }),
  })
  if (isEditing) return <TextField {...field} aria-label="제목" maxLength={longestTitle} />
  return (
    <h2>
      <button
        type="button"
        {...opener}
        {...tooltip('클릭해서 편집')}
        className="-ml-1.5 block max-w-full truncate rounded-6 px-1.5 py-1 hover:bg-hover"
      >
        {title}
      </button>
    </h2>
  )
}

function Description({ draftKey, description, save, readNewest }: TextProps & { description: string }) {
  const { isEditing, opener, field } = useInlineEdit({
    draftKey,
    value: description,
    multiline: true,
    readStored: async () => (await readNewest()).description,
    // Compared and saved untrimmed, unlike the title: line breaks and spaces are part of the text,
    // and an empty text is a valid way to remove the description.
    onSave: async (text, stored) => text === stored || save({ description: text }),
  })
  if (isEditing) {
    return (
      <TextArea
        {...field}
        aria-label="설명"
        placeholder="설명을 입력하세요 (선택)"
        maxLength={longestDescription}
        rows={5}
        className="max-w-170 *:min-h-25"
      />
    )
  }
  // The placeholder text gives an empty description something to click on, and takes the place of
  // the tooltip's hint.
  return (
    <button
      type="button"
      {...opener}
      {...tooltip(description && '클릭해서 편집')}
      className="-mx-1.5 block w-full max-w-170 whitespace-pre-wrap rounded-6 px-1.5 py-1 text-left text-reading hover:bg-hover"
    >
      {description || <span className="text-muted">설명 추가하기…</span>}
    </button>
  )
}

/**
 * Hands the promise of onDelete to the popover, so that the confirmation can follow the deletion.
 */
function DeleteButton({ onDelete }: Pick<TaskDetailProps, 'onDelete'>) {
  return (
    <ConfirmPopover
      variant="danger"
      placement="bottom-end"
      title="할일 삭제"
      description="삭제하면 복구할 수 없습니다. 단순 보관 목적이면 '취소' 상태로 변경하세요."
      confirmLabel="삭제"
      onConfirm={onDelete}
    >
      <IconButton label="삭제">
        <Trash2 />
      </IconButton>
    </ConfirmPopover>
  )
}

/**
 * When the user is both requester and assignee, both parties carry the mark.
 */
function Party({ icon, part, tag, me }: { icon: ReactNode; part: string; tag: string; me: string }) {
  return (
    <span className="flex items-center gap-1">
      {icon} {part} <span className="font-medium text-body">{tag}</span>
      {tag === me && <span className="text-amber-700">(나)</span>}
    </span>
  )
}
