/*
 * Shows the model's last report on the schedule and the buttons that ask for one. The report, the
 * busy state and `run` come from `coordination`, which the caller owns; only whether the question
 * is open is kept here. The main button opens the question, whose answer calls `run(false)`. The
 * save button calls `run(true)` at once, which has a new report written and kept as a record
 * rather than storing the text on screen.
 */
import { Clock, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { MarkdownText } from '~/foundation/markdown-text/MarkdownText'
import type { Coordination } from './use-coordination'

export function CoordinationSection({ coordination }: { coordination: Coordination }) {
  const { text, model, isRunning, run } = coordination
  const [isAsking, setIsAsking] = useState(false)
  // The old report is hidden while a new one is being written. If that fails it appears again,
  // because `coordination` replaces its text only after a success.
  const showsText = text !== '' && !isRunning
  const idleLabel = text ? 'AI 조율안 다시 생성' : 'AI 조율안 생성'

  function start() {
    // Closing the question first brings back the button row, where the main button then shows that
    // the work is running.
    setIsAsking(false)
    void run(false)
  }

  return (
    <div className="flex min-h-0 flex-col gap-2">
      {isAsking && <Question onStart={start} onCancel={() => setIsAsking(false)} />}
      {isRunning && (
        <div role="status" className="flex gap-2 rounded-8 bg-sunken p-3 text-accent-ink *:first:mt-0.5">
          <Spinner />
          <div>
            <p>AI가 전체 일정을 분석해 조율안을 작성하고 있습니다…</p>
            <p className="mt-1 text-muted text-small">데이터 양에 따라 최대 1분 정도 걸릴 수 있어요. 창을 닫지 말고 잠시 기다려 주세요.</p>
          </div>
        </div>
      )}
      {showsText && (
        // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, also by keyboard.
        <section aria-label="AI 조율안" tabIndex={0} className="max-h-vh-38 overflow-y-auto rounded-8 bg-sunken p-3">
          <MarkdownText text={text} compact />
        </section>
      )}
      {showsText && model && <p className="text-caption text-muted">model: {model}</p>}
      {!isAsking && (
        <div className="flex justify-end gap-2">
          {showsText && (
            <Button
              {...tooltip('AI 조율안을 새로 작성해 타임라인 기록으로 저장합니다 — 나중에 노드 기록에서 다시 볼 수 있어요.')}
              onClick={() => void run(true)}
            >
              기록 저장
            </Button>
          )}
          <Button variant="primary" className="flex-1" icon={<Sparkles size={14} />} busy={isRunning} onClick={() => setIsAsking(true)}>
            {isRunning ? '조율 중…' : idleLabel}
          </Button>
        </div>
      )}
    </div>
  )
}

/**
 * Tells the user about the wait before anything is sent, as an answer can take a minute. It only
 * reports the choice; the parent closes it in both cases. The start button takes the focus, so the
 * keyboard can confirm at once.
 */
function Question({ onStart, onCancel }: { onStart(): void; onCancel(): void }) {
  return (
    <div className="flex flex-col gap-1.5 rounded-8 bg-indigo-50 p-3 text-small text-soft">
      <p className="flex items-center gap-1.5 font-semibold text-base text-ink">
        <Sparkles size={14} /> AI 조율을 시작할까요?
      </p>
      <p>
        통합 일정과 위에서 발견된 충돌·위험을 AI가 함께 검토해 <b>일정 재배열·담당 재분배·버퍼 확보·리스크 완화</b> 권고안을 한국어 리포트로
        작성합니다.
      </p>
      <p>
        <Clock size={12} className="inline" /> 전체 데이터를 분석하므로 <b>수십 초 ~ 최대 1분</b> 걸릴 수 있어요.
      </p>
      <div className="mt-1 flex justify-end gap-2">
        <Button onClick={onCancel}>취소</Button>
        <Button autoFocus variant="primary" onClick={onStart}>
          분석 시작
        </Button>
      </div>
    </div>
  )
}
