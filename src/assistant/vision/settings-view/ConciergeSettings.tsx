/*
 * Lets the user choose the AI provider for the concierge and shows the fields that belong to the
 * choice. The components keep no state of their own: they show what the settings prop holds, save
 * a change at once as a record with just the changed field, and rely on the parent to pass the new
 * settings down.
 */
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { saveVisionSettings, type VisionAiProvider, type VisionSettingsRecord } from '../settings/settings'
import { OllamaSettings } from './OllamaSettings'
import { VisionSettingsField, VisionSettingsRow } from './VisionSettingsField'

/**
 * The keys are the values stored as aiProvider. 'none' matches neither of the branches below, so
 * no further fields appear for it.
 */
const providers: { key: VisionAiProvider; label: string }[] = [
  { key: 'none', label: '비활성' },
  { key: 'ollama', label: 'Ollama (로컬)' },
  { key: 'claude', label: 'Claude (회사)' },
]

export function ConciergeSettings({ settings }: { settings: VisionSettingsRecord }) {
  return (
    <>
      <NoticeStrip>
        자연어로 vision 상태를 질문/조작. <b>Ollama</b> = 로컬/사내 실행 (데이터 외부 미전송 — 사내 시장 권장).<b> Claude</b> = 회사 AI
        게이트웨이 (per-user 키 불필요 — 회사 서버가 Claude Code 로 처리. vision 상태 + 질문이 회사 서버로 전송).
      </NoticeStrip>
      <VisionSettingsRow label="Provider">
        <SegmentedTabs
          size="md"
          label="Provider"
          items={providers}
          selected={settings.aiProvider}
          onSelect={(aiProvider) => saveVisionSettings({ aiProvider })}
        />
      </VisionSettingsRow>
      {settings.aiProvider === 'ollama' && <OllamaSettings settings={settings} />}
      {settings.aiProvider === 'claude' && <ClaudeSettings settings={settings} />}
    </>
  )
}

/**
 * Both texts are saved while they are being typed, so half-finished and empty ones get stored as
 * well. An empty address is a valid entry: the hint offers it as the way to use the app's own
 * server.
 */
function ClaudeSettings({ settings }: { settings: VisionSettingsRecord }) {
  return (
    <>
      <p className="text-emerald-700 text-small">✓ per-user API 키가 필요 없습니다. 회사 서버가 Claude Code 로 처리합니다.</p>
      <VisionSettingsField
        label="AI 게이트웨이 주소"
        hint="비워두면 앱 서버 주소를 사용합니다. dev/사내 별도 서버를 쓸 때만 입력 (예: http://localhost:4931)."
        value={settings.claudeEndpoint}
        onChange={(claudeEndpoint) => saveVisionSettings({ claudeEndpoint })}
      />
      <VisionSettingsField
        label="Claude 모델"
        hint="sonnet (권장) / haiku (빠름·저렴) / opus (최고)."
        value={settings.claudeModel}
        onChange={(claudeModel) => saveVisionSettings({ claudeModel })}
      />
    </>
  )
}
