/*
 * Decides what a model is told, and by whom a channel question is answered, for the view the
 * assistant is about. A mail brings its instructions along, a channel's are fetched for each
 * question, and the calendar's are built from the current time. The panel's hints and ready
 * questions are chosen by the same kinds of view.
 */
import { hostPart } from '~/platform/bridge/host-part'
import type { ChatTurn } from '~/platform/bridge/namespaces/assistant'
import { buildChannelAiPrompt, readChannelAiContext } from '../prompts/channel-prompt'
import type { AiQuickAction } from '../prompts/quick-prompts'
import { calendarExamplePrompts, channelQuickPrompts, mailQuickPrompts } from '../prompts/quick-prompts'
import { buildCalendarAiPrompt } from '../quick-add/calendar-prompt'
import type { AssistantView } from './assistant-view'

type ChannelView = AssistantView & { kind: 'channel' }

async function channelSystem({ slug, channelName }: ChannelView, question: string): Promise<string> {
  try {
    // The question goes to the host as well, since the context includes messages that match it.
    return buildChannelAiPrompt(channelName, readChannelAiContext(await hostPart('ai').channelContext(slug, question)))
  } catch {
    // A failed fetch doesn't stop the question: the model is told that the context is missing and
    // asked for general help.
    return `#${channelName} 채널 컨텍스트를 불러오지 못했습니다. 일반적인 도움을 제공하세요.`
  }
}

/** What the engine is told for a question about the view. */
export async function systemTextFor(view: AssistantView | undefined, question: string): Promise<string> {
  switch (view?.kind) {
    case 'mail':
      // Empty until the mail has loaded.
      return view.loaded?.mailSystem ?? ''
    case 'channel':
      return channelSystem(view, question)
    case 'calendar':
      return buildCalendarAiPrompt(new Date())
    default:
      return ''
  }
}

/** The answer of the server's own agent, which knows the whole channel. Where it has none, the engine answers. */
export async function askChannelAgent({ slug }: ChannelView, question: string, history: ChatTurn[]): Promise<string | undefined> {
  const answer = await hostPart('ai').channelAsk(slug, question, history)
  // Undefined hands the question to the engine. A call that rejects is not caught here and reaches
  // the caller.
  return answer?.ok && !answer.unavailable ? answer.text : undefined
}

interface PanelTexts {
  quickActions: AiQuickAction[]
  emptyHint: string
  placeholder: string
}

const mailTexts: PanelTexts = {
  quickActions: mailQuickPrompts,
  emptyHint: '이 메일에 대해 무엇이든 물어보세요.',
  placeholder: '메일에 대해 물어보세요 (Enter)',
}

/**
 * The extra key none stands for having no view, and shares the mail's texts.
 */
export const panelTexts: Record<AssistantView['kind'] | 'none', PanelTexts> = {
  mail: mailTexts,
  none: mailTexts,
  channel: {
    quickActions: channelQuickPrompts,
    emptyHint: '이 채널 대화에 대해 무엇이든 물어보세요.',
    placeholder: '채널 대화에 대해 물어보세요 (Enter)',
  },
  calendar: {
    quickActions: calendarExamplePrompts,
    emptyHint: '자연어로 일정을 말해보세요. AI 답변에서 바로 등록하거나 검토할 수 있습니다.',
    placeholder: '일정을 자연어로 입력하세요 (Enter)',
  },
}
