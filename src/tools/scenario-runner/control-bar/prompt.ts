/*
 * Translates the state of a run into a sentence and the buttons that fit it. Answers carry their
 * action as a function of the engine, so promptOf itself changes nothing.
 */
import type { ScenarioEngine } from '../engine/scenario-engine'
import type { ScenarioRunSnapshot } from '../snapshot'

export type OverlayTone = 'ok' | 'bad' | 'plain'

interface Prompt {
  text: string
  answers: { label: string; tone: OverlayTone; give(engine: ScenarioEngine): void }[]
}

const yes = (label: string): Prompt['answers'][number] => ({ label, tone: 'ok', give: (engine) => engine.confirmAnswer(true) })

/** What the bar says, and the answers that it offers. */
export function promptOf({ awaiting, packId, activeInstruction }: ScenarioRunSnapshot): Prompt {
  // Must come before the general confirm case, which would otherwise catch it and ask a yes-or-no
  // question.
  if (awaiting === 'confirm' && packId === 'onboarding') return { text: '아래 안내를 읽고 “다음”을 누르세요', answers: [yes('다음')] }
  if (awaiting === 'confirm') {
    return {
      text: '이 단계가 맞나요?',
      answers: [yes('예'), { label: '아니오', tone: 'bad', give: (engine) => engine.confirmAnswer(false) }],
    }
  }
  // Offers only the retry, as the bar always has buttons to skip and to abort.
  if (awaiting === 'decision') {
    return { text: '단계 실패 — 어떻게 할까요?', answers: [{ label: '재시도', tone: 'ok', give: (engine) => engine.retry() }] }
  }
  return { text: activeInstruction || '안내대로 수행하면 자동으로 다음 단계로', answers: [] }
}
