/*
 * Turns what the user looks at into what the assistant shows and answers from: a key for the
 * conversation, a heading and, for a mail, the loaded message with its prompt. `resolveView` does
 * this once for a context, and `useAssistantView` keeps the result in step with a changing one. A
 * mail that fails to load still gets a view, only without `loaded`, and that gap is what
 * `viewToAsk` looks for before a question goes out.
 */
import type { AiCalendar, AiContext, AiMail } from '~/foundation/assistant/context'
import { useLoad } from '~/foundation/async/use-load'
import { formatMonthDayWeekday } from '~/foundation/dates/labels'
import { getMessage, listAccounts } from '~/mail/email/service'
import type { MailAccount, MailMessage } from '~/platform/bridge/tool-records/mail'
import { buildMailAiPrompt } from '../prompts/mail-prompt'

interface ViewHeading {
  /** Names the content, and keeps its conversation apart. */
  conversationKey: string
  title: string
  subtitle: string
}

/**
 * Exists only once the message itself has arrived. `account` can still be undefined, because a
 * failed account list doesn't stop the mail from loading.
 */
interface LoadedMail {
  mailSystem: string
  msg: MailMessage
  account: MailAccount | undefined
}

/** What the assistant is about. */
export type AssistantView = ViewHeading &
  (
    | { kind: 'mail'; accountId: string /** Missing when it couldn't be loaded. */; loaded?: LoadedMail }
    | { kind: 'channel'; slug: string; channelName: string }
    | { kind: 'calendar' }
  )

/**
 * Uses only what identifies the content, so a new subject or channel name keeps the conversation.
 * A calendar counts by view and date: a week view at 2026-03-05T03:00:00.000Z gives
 * `calendar|week|2026-03-05`, whatever the hour. No context gives an empty key.
 */
export function contextKeyOf(context: AiContext | null): string {
  switch (context?.kind) {
    case 'mail':
      return ['mail', context.mail.accountId, context.mail.folder, context.mail.uid].join('|')
    case 'channel':
      return `channel|${context.channel.slug}`
    case 'calendar':
      return `calendar|${context.calendar.view}|${context.calendar.cursor.slice(0, 10)}`
    default:
      return ''
  }
}

/**
 * Views without an entry, `timeline` and `agenda`, share the fallback label below.
 */
const viewLabels: Partial<Record<AiCalendar['view'], string>> = { month: '월 보기', week: '주 보기', day: '일 보기' }
const calendarViewLabel = (view: AiCalendar['view']): string => viewLabels[view] ?? '일정 보기'

function calendarSubtitle({ view, cursor }: AiCalendar): string {
  // An empty or unreadable cursor makes an invalid date whose time is NaN. The day is then left
  // out instead of being formatted, and the separator stays.
  const day = new Date(cursor)
  return `${calendarViewLabel(view)} · ${Number.isNaN(day.getTime()) ? '' : formatMonthDayWeekday(day)}`
}

/**
 * Resolves even when the mail can't be loaded, so that the heading can still be shown. Callers
 * have to look at `loaded` to tell the two outcomes apart.
 */
async function resolveMail(mail: AiMail): Promise<Omit<AssistantView & { kind: 'mail' }, 'conversationKey'>> {
  const { accountId, folder, subject, fromName, fromAddr } = mail
  try {
    // The inner catch covers the account list alone. A failing message rejects the whole pair and
    // ends in the fallback below.
    const [msg, accounts] = await Promise.all([getMessage(mail), listAccounts().catch(() => [])])
    const account = accounts.find(({ id }) => id === accountId)
    return {
      ...{ kind: 'mail', accountId },
      title: subject || '(제목 없음)',
      subtitle: `${account?.display_name || fromName || fromAddr || ''} · ${folder}`,
      loaded: { mailSystem: buildMailAiPrompt(msg), msg, account },
    }
  } catch {
    return { kind: 'mail', accountId, title: subject || '메일', subtitle: folder }
  }
}

export async function resolveView(context: AiContext): Promise<AssistantView> {
  // The key comes from the context and not from the loaded data, so it is the same before and
  // after a successful retry.
  const conversationKey = contextKeyOf(context)
  switch (context.kind) {
    case 'mail':
      return { conversationKey, ...(await resolveMail(context.mail)) }
    case 'channel': {
      const { slug, name } = context.channel
      const channelName = name || slug
      return { conversationKey, kind: 'channel', title: `#${channelName}`, subtitle: 'AI 요약 기반', slug, channelName }
    }
    case 'calendar':
      return { conversationKey, kind: 'calendar', title: context.calendar.title || '캘린더', subtitle: calendarSubtitle(context.calendar) }
  }
}

/** The view of the context before stays until the new one is there. */
export function useAssistantView(context: AiContext | null) {
  // Because the previous view is kept, `data` can belong to an earlier context while the new one
  // loads. `viewToAsk` has to compare keys for that reason.
  const { data, isLoading, setData } = useLoad(context, resolveView, { keepPrevious: true })
  return {
    view: context ? data : undefined,
    isResolving: isLoading,
    /** The view for a question: a mail that could not be loaded is tried again, and fails if it still can't be. */
    async viewToAsk(): Promise<AssistantView | undefined> {
      // Channels, calendars and loaded mails need no retry. Without a context the answer is
      // undefined, even if an old view is still held.
      if (!context || data?.kind !== 'mail' || data.loaded) return context ? data : undefined
      // Loads again only if the view shown belongs to the current context. Otherwise the question
      // would be answered from a mail the user doesn't see yet, so the old view stays and fails
      // the check below.
      const again = contextKeyOf(context) === data.conversationKey ? await resolveView(context) : data
      if (again.kind === 'mail' && !again.loaded)
        throw new Error('메일을 불러오지 못해 질문을 보내지 않았습니다. 잠시 후 다시 시도해 주세요.')
      // Puts the loaded mail into the shown view as well, so the next question finds `loaded` and
      // doesn't fetch again.
      setData(again)
      return again
    },
  }
}
