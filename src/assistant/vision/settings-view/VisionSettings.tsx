/*
 * Lays out the settings page for publishing, the morning briefing, the file agent and the AI
 * concierge. VisionSettings reads the whole record through one hook and hands the values down; a
 * control writes just its own field through saveVisionSettings, and the hook brings the change
 * back to the page. There is no draft and no save button, so closing the page discards nothing.
 * Text fields that depend on a checkbox are disabled while it is off, but keep their stored value.
 */
import { ArrowLeft, Telescope } from 'lucide-react'
import type { ReactNode } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { useEscape } from '~/foundation/kit/layers/keys'
import { InlineCode } from '~/foundation/kit/marks/InlineCode'
import { SettingsCheckbox } from '~/foundation/kit/settings/SettingsCheckbox'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import type { PluginContext } from '~/foundation/plugins/context'
import { isValidBriefingTime } from '../briefing/briefing'
import { saveVisionSettings, useVisionSettings } from '../settings/settings'
import { ConciergeSettings } from './ConciergeSettings'
import { useCoverRoadmap } from './cover'
import { pollIntervalOf } from './poll-interval'
import { TestBriefing } from './TestBriefing'
import { VisionSettingsField } from './VisionSettingsField'

interface VisionSettingsProps {
  ctx: PluginContext
  /**
   * Called by the back button and by Escape. The page has no open flag of its own, so the parent
   * has to take it away.
   */
  onClose(): void
}

/** Every change holds at once; the roadmap beneath follows it. */
export function VisionSettings({ ctx, onClose }: VisionSettingsProps) {
  // The controls show this record and not a local copy, so a typed text appears once it has been
  // saved and read back. The polling interval goes through pollIntervalOf on the way, so its field
  // shows the converted value and not the raw text.
  const settings = useVisionSettings()
  useCoverRoadmap()
  useEscape(true, onClose)
  // A briefing time is stored even when it is invalid, because a half-typed text has to pass
  // through on the way to a complete one such as 09:00. The error is therefore worked out at each
  // render, and just while the briefing is enabled. The test button below it stays usable when the
  // briefing is off.
  return (
    <div className="max-w-160 space-y-6 px-5 pt-2 pb-6 narrow:px-4">
      <header className="-ml-1.5 flex items-center gap-1">
        <IconButton label="뒤로" onClick={onClose}>
          <ArrowLeft />
        </IconButton>
        <Telescope size={18} className="text-accent" />
        <h2 className="ml-1 text-heading text-ink">비전 설정</h2>
      </header>

      <Section title="채널 게재">
        <SettingsCheckbox
          label="항목 변화 자동 게재"
          hint="진행 상태 / 완료 / 결정 추가 시 지정 채널로 알림."
          checked={settings.publishOnChange}
          onChange={(publishOnChange) => saveVisionSettings({ publishOnChange })}
        />
        <VisionSettingsField
          label="기본 게재 채널 slug"
          hint={'예: "roadmap". 프로젝트별 채널이 지정된 경우 그 값이 우선합니다.'}
          value={settings.publishChannel}
          disabled={!settings.publishOnChange}
          onChange={(publishChannel) => saveVisionSettings({ publishChannel })}
        />
      </Section>

      <Section title="Morning briefing">
        <SettingsCheckbox
          label="아침 자동 브리핑"
          hint="매 분 시각 확인 → settings 의 시각이 되면 어제 진행 / 오늘 추천 / 막힌 곳 자동 게재 (하루 1회). 데스크탑 앱이 켜져 있을 때만 동작."
          checked={settings.briefingEnabled}
          onChange={(briefingEnabled) => saveVisionSettings({ briefingEnabled })}
        />
        <VisionSettingsField
          label="브리핑 시각"
          hint="HH:MM 24시간 표기 (예: 09:00). 시각 직후 앱을 켜도 자동 발화."
          value={settings.briefingTime}
          error={
            settings.briefingEnabled && !isValidBriefingTime(settings.briefingTime)
              ? '브리핑이 발송되지 않습니다. HH:MM 으로 적어 주세요 (예: 09:00).'
              : undefined
          }
          disabled={!settings.briefingEnabled}
          onChange={(briefingTime) => saveVisionSettings({ briefingTime })}
        />
        <TestBriefing ctx={ctx} />
      </Section>

      <Section title="외부 Agent 연동" note="(파일 기반)">
        <NoticeStrip>
          <b>보안 모델</b>: HTTP/Socket 안 엽니다. <InlineCode>~/.parlora-vision/</InlineCode> 디렉토리 (권한 700, 소유자 only) 안의 파일을
          통해 같은 사용자의 다른 프로세스 (Claude Code, 자동화 스크립트) 만 접근 가능합니다. 브라우저 CSRF / 네트워크 sniff / 다른 사용자
          접근 모두 차단.
        </NoticeStrip>
        <SettingsCheckbox
          label="외부 File Agent"
          hint="ON 시 ~/.parlora-vision/state.json 에 vision 상태가 항상 최신으로 dump 되고, commands/ 디렉토리에 작성된 명령을 자동 처리합니다. 사용법은 디렉토리 안 README.md 참조."
          checked={settings.fileAgentEnabled}
          onChange={(fileAgentEnabled) => saveVisionSettings({ fileAgentEnabled })}
        />
        <VisionSettingsField
          label="Polling 주기 (ms)"
          hint="명령 디렉토리 검사 주기. 빠를수록 반응 좋고 느릴수록 CPU 절약. 최소 500."
          value={settings.fileAgentPollMs}
          disabled={!settings.fileAgentEnabled}
          onChange={(text) => saveVisionSettings({ fileAgentPollMs: pollIntervalOf(text) })}
        />
      </Section>

      <Section title="AI 컨시어지" note="(Cmd+J)">
        <ConciergeSettings settings={settings} />
      </Section>
    </div>
  )
}

/**
 * Gives the page's groups the same heading and spacing, so a new group needs just a title and its
 * controls.
 */
function Section({ title, note, children }: { title: string; note?: string; children: ReactNode }) {
  // The note resets weight and case, so a text such as Cmd+J keeps its spelling whatever style the
  // heading applies. Without a note the plain title is passed on.
  const heading = note ? (
    <>
      {title} <span className="font-normal normal-case">{note}</span>
    </>
  ) : (
    title
  )
  return (
    <SettingsSection title={heading}>
      <div className="space-y-3">{children}</div>
    </SettingsSection>
  )
}
