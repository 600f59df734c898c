/*
 * Draws a floating cheat sheet for the message field: slash commands, the marks that go inside
 * them, formatting shortcuts, and the ways to send and attach. Its body is fixed text cut into
 * titled sections; just the part on sending is worded from the props, by send key mode and kind of
 * pointer. Key combinations are passed as lists of labels and drawn as key caps. The texts are
 * written out by hand, so a command or shortcut that changes elsewhere has to be changed here too.
 */
import { CircleQuestionMark } from 'lucide-react'
import { Fragment, type ReactNode } from 'react'
import { windowSize } from '~/foundation/geometry/measure'
import { InlineCode } from '~/foundation/kit/marks/InlineCode'
import { KeyCap } from '~/foundation/kit/marks/KeyCap'
import { FloatingPanel } from '~/foundation/kit/panels/FloatingPanel'
import { commandKey as mod } from '~/foundation/window/command-key'
import type { SendKeyMode } from '~/messaging/composer/send-key'

interface ComposerHelpPanelProps {
  sendKeyMode: SendKeyMode
  /** People type on a screen keyboard here. */
  touchPrimary: boolean
  onClose(): void
}

/** What the field understands, to be kept open while trying it out. */
export function ComposerHelpPanel({ sendKeyMode, touchPrimary, onClose }: ComposerHelpPanelProps) {
  // The starting y is the window height less 500, but at least 60, so that the title stays
  // reachable in a low window: a height of 900 gives 400, while 540 gives 60 instead of 40.
  return (
    <FloatingPanel
      title="입력창 도움말"
      icon={<CircleQuestionMark size={16} />}
      width={340}
      initial={{ x: 16, y: Math.max(60, windowSize().height - 500) }}
      closeOnEsc
      onClose={onClose}
    >
      <div className="flex flex-col gap-4 text-small">
        <Section title="슬래시 명령">
          <p>
            <InlineCode>/할일 제목 ^마감 !우선순위 @담당자 #채널</InlineCode> — 내 할일
          </p>
          <p>
            <InlineCode>/요청 @담당자 제목</InlineCode> — 다른 사람에게 요청
          </p>
          <p>
            <InlineCode>/결재 내용</InlineCode> — AI 기안 초안 · <InlineCode>/결재</InlineCode> — 결재함
          </p>
          <p className="text-caption text-muted">
            예: <InlineCode>/할일 보고서 검토 ^내일 !높음</InlineCode>
          </p>
        </Section>
        <Section title="입력 도우미 (슬래시 명령 입력 중)">
          <p>
            <InlineCode>@</InlineCode> 사람 · <InlineCode>#</InlineCode> 채널 · <InlineCode>^</InlineCode> 날짜·마감 ·{' '}
            <InlineCode>!</InlineCode> 우선순위
          </p>
          <p className="text-caption text-muted">
            <KeyCap>↑</KeyCap> <KeyCap>↓</KeyCap> 선택 · <KeyCap>Enter</KeyCap>/<KeyCap>Tab</KeyCap> 확정 · <KeyCap>Esc</KeyCap> 닫기
          </p>
        </Section>
        <Section title="텍스트 서식">
          <p>
            <Keys of={[mod, 'B']} /> 굵게 · <Keys of={[mod, 'I']} /> 기울임
          </p>
          <p>
            <Keys of={[mod, 'E']} /> 코드 · <Keys of={[mod, '⇧', 'X']} /> 취소선
          </p>
        </Section>
        <Section title="전송 / 줄바꿈">
          <SendKeys mode={sendKeyMode} touchPrimary={touchPrimary} />
        </Section>
        <Section title="첨부">
          <p>
            파일을 끌어다 놓거나, 이미지를 <Keys of={[mod, 'V']} /> 로 붙여넣기
          </p>
        </Section>
      </div>
    </FloatingPanel>
  )
}

function SendKeys({ mode, touchPrimary }: { mode: SendKeyMode; touchPrimary: boolean }) {
  // Touch is decided before the mode, which has no say here: Enter breaks the line and the button
  // sends. The note about changing the send key is left out for the same reason.
  if (touchPrimary) {
    return (
      <p>
        전송 버튼으로 전송 · <KeyCap>Enter</KeyCap> 줄바꿈
      </p>
    )
  }
  return (
    <>
      <p>
        <Keys of={mode === 'mod-enter' ? [mod, 'Enter'] : ['Enter']} /> 전송 ·{' '}
        <Keys of={mode === 'mod-enter' ? ['Enter'] : ['⇧', 'Enter']} /> 줄바꿈
      </p>
      <p className="text-caption text-muted">설정 &gt; 일반에서 전송 키를 바꿀 수 있어요</p>
    </>
  )
}

function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="flex flex-col gap-1.5">
      <h3 className="font-semibold text-ink">{title}</h3>
      {children}
    </section>
  )
}

/**
 * Puts a plus before each key but the first, so ['⇧', 'Enter'] reads ⇧+Enter. The label doubles as
 * the React key, so one combination must not hold the same label twice.
 */
function Keys({ of }: { of: string[] }) {
  return of.map((key, index) => (
    <Fragment key={key}>
      {index > 0 && '+'}
      <KeyCap>{key}</KeyCap>
    </Fragment>
  ))
}
