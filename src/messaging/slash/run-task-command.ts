import { shortUserTag } from '~/foundation/people/user-tag'
import { sameUserGuard } from '~/foundation/store/user-change'
import { createFailureNotices } from '~/foundation/toast/failure-notices'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { parseSlashTask, type SlashTask } from './task-command'
import { formatTaskSummaryLine } from './task-summary'

/** The conversation that the command was typed in, also when another one is open by the time it ends. */
interface TaskCommandContext {
  /** A slug, or "dm:" and the peer's tag; null in the thread of a direct message. */
  conversationKey: string | null
  onSend(message: { body: string; attachments: [] }): Promise<void>
  /** Called before the conversation is told, since the command may not run again from here on. */
  onCreated(): void
}

/** By the conversation: the command may be what is put right. */
const failures = createFailureNotices()

/** Creates the task, then tells the conversation about it. False when there is none and the text is still needed. */
export async function runTaskCommand(command: string, { conversationKey, onSend, onCreated }: TaskCommandContext): Promise<boolean> {
  const result = parseSlashTask(command)
  if (!result.ok) {
    toast(result.error, 'warn')
    return false
  }
  const { parsed } = result
  const isSameUser = sameUserGuard()
  const assignee = await resolveAssignee(parsed.assignee_tag)
  if (!isSameUser()) return false
  if (!assignee.found) {
    toast(assignee.reason, 'warn')
    return false
  }
  const task = { ...parsed, assignee_tag: assignee.tag }
  try {
    await createFromCommand(task, conversationKey)
    if (!isSameUser()) return true
    failures.takeBack(conversationKey)
  } catch (failure) {
    if (isSameUser()) failures.add(conversationKey, toast(`할일 생성 실패: ${errorMessage(failure)}`, 'error'))
    return false
  }
  onCreated()
  await announce(task, conversationKey, onSend)
  return true
}

type Assignee = { found: true; tag?: string } | { found: false; reason: string }

/** People type a name's beginning or the short form of a tag; the task needs the whole tag. */
async function resolveAssignee(word: string | undefined): Promise<Assignee> {
  if (!word || word.includes('@')) return { found: true, tag: word }
  let users: { user_tag: string }[]
  try {
    users = await api.searchUsers(word, 10)
  } catch (failure) {
    console.warn('[slash-task] user resolve failed', errorMessage(failure))
    return { found: true, tag: word }
  }
  const tags = users.map((user) => user.user_tag)
  const fullTags = tags.filter((tag) => tag.includes('@'))
  const candidates = fullTags.length > 0 ? fullTags : tags
  const [first] = candidates
  if (first === undefined) return { found: false, reason: `"${word}" 와 일치하는 사용자가 없습니다.` }
  if (candidates.length === 1) return { found: true, tag: first }
  const exact = candidates.find((tag) => shortUserTag(tag) === word)
  if (exact) return { found: true, tag: exact }
  const examples = candidates.slice(0, 3).join(', ')
  return { found: false, reason: `"${word}" 와 일치하는 사용자가 여럿 (${examples}…). 정확한 user_tag 를 입력해 주세요.` }
}

/** Creating needs no word of the command: a request is a task with somebody else as assignee. */
async function createFromCommand({ title, assignee_tag, priority, due_at, channel_slug }: SlashTask, conversationKey: string | null) {
  await api.tasks.create({
    title,
    ...(assignee_tag && { assignee_tag }),
    ...(priority && { priority }),
    ...(due_at && { due_at }),
    channel_slug: channel_slug ?? conversationKey,
  })
}

async function announce(task: SlashTask, conversationKey: string | null, onSend: TaskCommandContext['onSend']) {
  const isElsewhere = task.channel_slug !== undefined && task.channel_slug !== conversationKey
  if (conversationKey !== null && !isElsewhere) {
    const isSameUser = sameUserGuard()
    try {
      await onSend({ body: formatTaskSummaryLine(task), attachments: [] })
    } catch (failure) {
      if (isSameUser()) toast(`할일은 생성됐지만 채널 메시지 발송 실패: ${errorMessage(failure)}`, 'warn')
    }
    return
  }
  const whom = task.assignee_tag ? `${task.assignee_tag} 에게` : '본인에게'
  const byHand = isElsewhere ? ` (#${task.channel_slug} 채널 메시지는 수동으로 보내주세요)` : ''
  toast(`할일 생성됨 — ${whom}: ${task.title}${byHand}`, 'success')
}
