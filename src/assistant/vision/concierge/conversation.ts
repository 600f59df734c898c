import type { VisionItem, VisionProject } from '../data/records'
import type { VisionAiProvider } from '../settings/settings'
import { buildVisionBriefingPrompt, buildVisionRecommendPrompt, buildVisionStateSummary, conciergeSystemPrompt } from './prompts'
import type { VisionAiRequest } from './providers'

export interface ConciergeMessage {
  role: 'user' | 'assistant'
  content: string
  /** Who answered. */
  provider?: VisionAiProvider
  model?: string
  /** Why there is no answer. */
  error?: string
}

interface Roadmap {
  items: readonly VisionItem[]
  projects: readonly VisionProject[]
}

/** What is sent for a conversation that ends with a question. The roadmap goes along with the first one. */
export function conciergeRequest(
  conversation: readonly ConciergeMessage[],
  { items, projects }: Roadmap,
  context?: string,
): VisionAiRequest {
  const isFirst = conversation.filter(({ role }) => role === 'user').length === 1
  const system = [conciergeSystemPrompt, isFirst && buildVisionStateSummary(items, projects), context].filter(Boolean).join('\n\n')
  return { system, messages: conversation.map(({ role, content }) => ({ role, content })) }
}

interface QuickPrompt {
  label: string
  text: string
  /** Told to the model along with the question. */
  context?(roadmap: Roadmap): string
}

export const quickPrompts: readonly QuickPrompt[] = [
  { label: '오늘 brief', text: '오늘 brief 부탁해', context: ({ items, projects }) => buildVisionBriefingPrompt(items, projects) },
  {
    label: '다음 추천',
    text: '지금 시작할 작업 3개 추천해줘',
    context: ({ items, projects }) => buildVisionRecommendPrompt(items, projects, 3),
  },
  { label: '막힌 곳 분석', text: '막힌 항목들의 원인과 풀 수 있는 방법을 정리해줘' },
]
