/*
 * Shows either one scenario run or the two tabs from which runs are started and looked up.
 * useScenarioRuns holds the runs and their actions, and its shown value alone decides between the
 * two screens. The view itself remembers only the selected tab.
 */
import { useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import { Page, PageBody } from '~/foundation/kit/page/Page'
import { PageTabs } from '~/foundation/kit/page/PageTabs'
import type { PluginContext } from '~/foundation/plugins/context'
import { ScenarioHistoryList } from './history/ScenarioHistoryList'
import { ScenarioLibrary } from './library/ScenarioLibrary'
import { ScenarioRunScreen } from './run/ScenarioRunScreen'
import { useScenarioRuns } from './use-scenario-runs'

const tabs = [
  { key: 'library', label: '라이브러리' },
  { key: 'history', label: '이력' },
] as const

export function ScenarioRunnerView({ ctx }: { ctx: PluginContext }) {
  // Kept above the early return, so someone who goes back from a run finds the tab they left.
  const [tab, setTab] = useState<(typeof tabs)[number]['key']>('library')
  const runs = useScenarioRuns(ctx)
  const { shown } = runs
  if (shown) {
    return (
      <ScenarioRunScreen
        scenario={shown.scenario}
        engine={runs.engine}
        snapshot={runs.snapshot}
        isPaused={runs.isPaused}
        hasReport={runs.hasReport}
        isBusy={runs.isBusy}
        onTogglePause={() => runs.togglePause()}
        onBack={() => runs.goBack()}
        onCopy={() => void runs.copyReport()}
        onPublish={runs.publishReport}
        onRerun={(runMode) => runs.start(shown.pack, shown.scenario, runMode)}
      />
    )
  }
  // The library does not wait for the history: until it has loaded, an empty list stands in. The
  // history tab leaves the waiting to Loaded.
  return (
    <Page>
      <PageTabs label="시나리오 러너" items={tabs} selected={tab} onSelect={setTab} />
      <PageBody>
        {tab === 'library' ? (
          <ScenarioLibrary history={runs.history.data ?? []} onStart={runs.start} />
        ) : (
          <Loaded load={runs.history}>{(rows) => <ScenarioHistoryList runs={rows} />}</Loaded>
        )}
      </PageBody>
    </Page>
  )
}
