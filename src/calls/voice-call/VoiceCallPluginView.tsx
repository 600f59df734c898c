/*
 * Renders the voice call page with two tabs, the history and the recordings, and a button that
 * opens the picker for a new call. The button sits in the tab bar, so it stays reachable from both
 * tabs.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Page } from '~/foundation/kit/page/Page'
import { PageTabs } from '~/foundation/kit/page/PageTabs'
import type { PluginContext } from '~/foundation/plugins/context'
import { useAppStore } from '~/foundation/store/app-store'
import { CallHistory } from './history/CallHistory'
import { CallPickerDialog } from './picker/CallPickerDialog'
import { RecordingsBox } from './recordings/RecordingsBox'

/**
 * `as const` keeps the keys literal: the tab state below takes its type from them, so a new tab
 * needs an entry here and a branch in the page.
 */
const tabs = [
  { key: 'history', label: '기록' },
  { key: 'recordings', label: '녹화함' },
] as const

export function VoiceCallPluginView({ ctx }: { ctx: PluginContext }) {
  // Without a tag the button is disabled and no picker is rendered.
  const me = useAppStore((state) => state.settings?.user_tag)
  const [tab, setTab] = useState<(typeof tabs)[number]['key']>('history')
  const [isPicking, setIsPicking] = useState(false)
  return (
    <Page>
      <PageTabs label="음성통화" items={tabs} selected={tab} onSelect={setTab}>
        <Button variant="primary" icon={<Plus size={14} />} disabled={!me} onClick={() => setIsPicking(true)}>
          새 통화
        </Button>
      </PageTabs>
      {tab === 'history' ? <CallHistory log={ctx.log} /> : <RecordingsBox />}
      {isPicking && me && <CallPickerDialog self_user_tag={me} onClose={() => setIsPicking(false)} />}
    </Page>
  )
}
