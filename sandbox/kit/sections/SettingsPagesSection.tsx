/*
 * Shows a sample settings page twice, once in place and once inside a dialog that a button opens.
 * Both come from the same component but hold separate state, so a change in one does not show in
 * the other. The switches and tabs change only that local state, and nothing is stored.
 */
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { PageDialog } from '~/foundation/kit/dialogs/PageDialog'
import { SettingsKeyValue } from '~/foundation/kit/settings/SettingsKeyValue'
import { SettingsLinkRow } from '~/foundation/kit/settings/SettingsLinkRow'
import { SettingsNote } from '~/foundation/kit/settings/SettingsNote'
import { SettingsPage } from '~/foundation/kit/settings/SettingsPage'
import { SettingsLabel, SettingsRow } from '~/foundation/kit/settings/SettingsRow'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { SettingsToggleRow } from '~/foundation/kit/settings/SettingsToggleRow'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { Section, Specimen } from '../Specimen'

/**
 * The keys are what the tabs report on selection. The first must match the starting value in
 * SamplePage, or no tab would be selected at first.
 */
const forms = [
  { key: 'grouped', label: '그룹화' },
  { key: 'per-message', label: '메시지마다' },
]

/**
 * Brings no scroll container of its own, so the dialog wraps it in one that can shrink and scroll,
 * while the specimen only limits its width.
 */
function SamplePage() {
  const [form, setForm] = useState('grouped')
  // Drives both value and saving of the first toggle, so the saving look can be seen while it is
  // on and goes away when it is turned off. The second toggle has a fixed value and an empty
  // handler, so it stays on.
  const [isOn, setIsOn] = useState(true)
  return (
    <SettingsPage title="일반" description="앱 동작 방식을 변경합니다.">
      <SettingsSection title="메시지 표시">
        <SettingsRow stack>
          <SettingsLabel label="프로필 표시 형식" description="같은 사람의 연속 메시지는 시간만 표시할 수 있습니다." />
          <SegmentedTabs size="md" label="프로필 표시 형식" items={forms} selected={form} onSelect={setForm} />
        </SettingsRow>
        <SettingsToggleRow label="빠른 파서 사용" description="날짜와 시간을 감지합니다." value={isOn} saving={isOn} onChange={setIsOn} />
        <SettingsToggleRow label="모든 채널에 알리기" value danger onChange={() => {}} />
      </SettingsSection>
      <SettingsSection title="시스템">
        <SettingsKeyValue label="앱 버전" value="1.4.0" />
        <SettingsKeyValue label="앱 데이터 위치" value="/home/jiwoo/.config/parlora" compact />
        <SettingsLinkRow label="문서 / 가이드" action={() => {}} />
        <SettingsNote muted>등록된 기기가 없습니다.</SettingsNote>
      </SettingsSection>
    </SettingsPage>
  )
}

export function SettingsPagesSection() {
  // The dialog is mounted only while this is true. Closing it drops the inner page's state, so the
  // next opening starts again with 'grouped' and the toggle on.
  const [isOpen, setIsOpen] = useState(false)
  return (
    <Section id="settings" title="Settings">
      <Specimen name="SettingsPage" note="A page of sections and rows. The pieces are in kit/settings.">
        <div className="-mx-4 max-w-150">
          <SamplePage />
        </div>
      </Specimen>
      <Specimen name="PageDialog" note="For a dialog with pages of its own; the whole screen on the narrow layout.">
        <Button onClick={() => setIsOpen(true)}>설정</Button>
        {isOpen && (
          <PageDialog title="설정" onClose={() => setIsOpen(false)}>
            <div className="min-h-0 flex-1 overflow-y-auto">
              <SamplePage />
            </div>
          </PageDialog>
        )}
      </Specimen>
    </Section>
  )
}
