/*
 * Takes a free text through prompt, model and cleaning to a draft that fits a template. Device and
 * server get the same prompt and both return plain text, so reading the answer does not depend on
 * where it came from.
 */
import { toYmd } from '~/foundation/dates/local-days'
import { deviceModel } from '~/foundation/server/device-model'
import type { ApprovalTemplate } from '~/platform/bridge/tool-records/approvals'
import { type ApprovalAiSettings, runsOnDevice, settingOrDefault } from '../settings/ai-settings'
import { type AiDraft, extractDraftJson, normalizeDraft } from './normalize'
import { ollamaChat } from './ollama'
import { buildApprovalPrompt } from './prompt'

/**
 * Goes to the device model only; the Ollama request sets its own limit.
 */
const maxTokens = 1024
const ollamaChatTimeoutMs = 60_000

interface Conversion extends Omit<ApprovalAiSettings, 'aiDraftEnabled'> {
  freeText: string
  templates: ApprovalTemplate[]
}

/**
 * Read for each conversion, so an app left open past midnight still resolves "tomorrow" from the
 * right day.
 */
const todayIso = () => toYmd(new Date())

/** Has a language model fill one of the templates from a free text. Every error has a text that is meant for the user. */
export async function convertToDraft({ freeText, templates, ...settings }: Conversion): Promise<AiDraft> {
  const user = freeText.trim()
  if (!user) throw new Error('변환할 내용을 입력하세요.')
  if (templates.length === 0) throw new Error('사용 가능한 결재 양식이 없습니다.')

  const system = buildApprovalPrompt(templates, todayIso())
  const answer = runsOnDevice(settings)
    ? await deviceModel.generate({ modelId: settingOrDefault(settings, 'webllmModel'), system, user, maxTokens })
    : await ollamaChat(
        settingOrDefault(settings, 'ollamaEndpoint'),
        settingOrDefault(settings, 'ollamaModel'),
        system,
        user,
        ollamaChatTimeoutMs,
      )

  const json = extractDraftJson(answer)
  // An empty object would otherwise pass as a draft of the first template with nothing filled in.
  if (Object.keys(json).length === 0)
    throw new Error('모델이 올바른 형식으로 답하지 않았습니다. 다시 시도하거나 내용을 더 명확히 적어보세요.')
  return normalizeDraft(json, templates)
}
