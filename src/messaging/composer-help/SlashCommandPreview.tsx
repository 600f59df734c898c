/*
 * Turns the text of the message field into a coloured card that says what sending it would lead
 * to. The trimmed text is sorted in a fixed order: approval command, then anything that is no task
 * command, then a task that parses, then one that does not. Each outcome has its own content, and
 * all of them are drawn through one shared card, which also decides whether the Enter hint
 * applies. Nothing is created or sent here; the parsers are asked again on each render.
 */
import { Command, FileCheck, ListTodo, type LucideIcon, Send, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatDateTimeNumeric } from '~/foundation/format/time'
import { classes } from '~/foundation/kit/classes'
import { InlineCode } from '~/foundation/kit/marks/InlineCode'
import { useIsCoarsePointer } from '~/foundation/window/viewport'
import { useSendKeyMode } from '~/messaging/composer/send-key'
import { isApprovalSlashCommand, parseApprovalSlash } from '~/messaging/slash/approval-command'
import { isTaskSlashCommand, parseSlashTask, type SlashTask } from '~/messaging/slash/task-command'

/** Shows what sending would do with a text that begins with "/". */
export function SlashCommandPreview({ value }: { value: string }) {
  const text = value.trim()
  // Approval has to be asked about first: the next line sends whatever is not a task command to
  // the grammar card, and approval commands would end there too. Within approval, the mode 'draft'
  // gets the drafting card and any other mode the inbox card.
  if (isApprovalSlashCommand(text)) return <ApprovalCard isDraft={parseApprovalSlash(text).mode === 'draft'} />
  // Catches a lone "/" and commands still being typed, which get the list of what can be written
  // instead of an error.
  if (!isTaskSlashCommand(text)) return <GrammarCard />
  const result = parseSlashTask(text)
  // A parsed task is there just when ok is true; otherwise the result carries the error, which the
  // amber card shows as it is.
  if (result.ok) return <TaskCard task={result.parsed} />
  return (
    <Card tone="amber" icon={TriangleAlert} heading="슬래시 명령 — 입력 보강 필요">
      {result.error}
    </Card>
  )
}

/**
 * The class names stand in full because Tailwind finds them by scanning the source; names put
 * together from a colour at run time would get no styles. The keys are also the values a card's
 * tone may take.
 */
const tones = {
  slate: 'border-slate-200 bg-slate-50 text-slate-700',
  violet: 'border-violet-200 bg-violet-50 text-violet-700',
  amber: 'border-amber-200 bg-amber-50 text-amber-800',
  emerald: 'border-emerald-200 bg-emerald-50 text-emerald-800',
}

interface CardProps {
  tone: keyof typeof tones
  icon: LucideIcon
  heading: string
  /** What Enter does, where it sends by itself. */
  hint?: string
  children: ReactNode
}

/**
 * Reads the send key mode and pointer itself, so callers pass a hint without knowing the settings.
 * The hint shows just in 'enter' mode without touch, as Enter alone does not send elsewhere.
 */
function Card({ tone, icon: Icon, heading, hint, children }: CardProps) {
  const sendKeyMode = useSendKeyMode()
  const isTouch = useIsCoarsePointer()
  return (
    <section aria-live="polite" className={classes('mx-2 mt-2 rounded-8 border px-3 py-2 text-small', tones[tone])}>
      <header className="flex items-center gap-1.5 font-semibold">
        <Icon size={14} />
        {heading}
        {hint && sendKeyMode === 'enter' && !isTouch && <span className="ml-auto font-normal text-caption">{hint}</span>}
      </header>
      <div className="mt-1 text-body">{children}</div>
    </section>
  )
}

function ApprovalCard({ isDraft }: { isDraft: boolean }) {
  return isDraft ? (
    <Card tone="violet" icon={FileCheck} heading="결재 비서 — AI 기안 초안" hint="Enter">
      적은 내용으로 AI가 기안 초안을 채운 <b>작성창</b>을 엽니다. 상신은 검토 후 직접 하세요.
    </Card>
  ) : (
    <Card tone="violet" icon={FileCheck} heading="전자결재 — 결재함 열기" hint="Enter">
      전자결재 <b>결재함</b>(결재대기)을 엽니다.
    </Card>
  )
}

function GrammarCard() {
  return (
    <Card tone="slate" icon={Command} heading="슬래시 명령">
      <p>
        <InlineCode>/할일 제목 [^마감] [!우선순위] [@담당자] [#채널]</InlineCode> — 본인 할일
      </p>
      <p>
        <InlineCode>/요청 @user 제목 ^금요일 !높음</InlineCode> — 다른 사용자에게 요청
      </p>
      <p>
        <InlineCode>/결재 내용</InlineCode> — AI 기안 초안 (예: <InlineCode>/결재 다음주 화수 연차</InlineCode>)
      </p>
      <p className="mt-1 text-caption text-muted">
        예시: <InlineCode>/할일 보고서 검토 ^내일 !높음</InlineCode>
      </p>
    </Card>
  )
}

/**
 * The dots between items come from CSS on each item but the first, so optional items can drop out
 * without leaving a stray dot. A title with high priority and nothing else reads: title · 담당 본인 ·
 * 높음. Any priority besides 'high' and 'low' adds no item.
 */
function TaskCard({ task }: { task: SlashTask }) {
  const { command, title, assignee_tag, due_at, priority, channel_slug } = task
  const isRequest = command === 'request'
  return (
    <Card tone="emerald" icon={isRequest ? Send : ListTodo} heading={isRequest ? '요청 미리보기' : '할일 미리보기'} hint="Enter 로 생성">
      <ul className="flex flex-wrap items-center *:not-first:before:mx-1.5 *:not-first:before:text-muted *:not-first:before:content-['·']">
        <li className="font-semibold text-ink">{title}</li>
        <li>담당 {assignee_tag ? `@${assignee_tag}` : '본인'}</li>
        {due_at && <li>마감 {formatDateTimeNumeric(Date.parse(due_at))}</li>}
        {priority === 'high' && <Priority dot="bg-rose-500" word="높음" />}
        {priority === 'low' && <Priority dot="bg-slate-400" word="낮음" />}
        {channel_slug && <li>#{channel_slug}</li>}
      </ul>
    </Card>
  )
}

function Priority({ dot, word }: { dot: string; word: string }) {
  return (
    <li>
      <span className={classes('mr-1 inline-block size-1.5 rounded-full align-middle', dot)} />
      {word}
    </li>
  )
}
