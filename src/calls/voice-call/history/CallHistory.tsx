/*
 * Shows the saved calls as a list that grows by a page at a time, opens a recorded call's
 * transcript and starts a call again from its row. The limit in state is the argument of the load,
 * and a change notice from the host refreshes that same load. One redial action serves the whole
 * list, so while it is busy the phone button of each row is disabled.
 */
import { useState } from 'react'
import { pause } from '~/foundation/async/pacing/pause'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { Button } from '~/foundation/kit/buttons/Button'
import { PageBody } from '~/foundation/kit/page/Page'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { startGroupCall } from '~/foundation/people/start-call'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { TranscriptViewer } from '../recordings/TranscriptViewer'
import { CallHistoryRow } from './CallHistoryRow'
import { type CallHistoryEntry, listCalls, pageOfCalls } from './database'
import { NoCalls } from './NoCalls'
import { peersOf } from './peers'

/** After a call was started again: its window takes a moment to appear. */
const redialRestMs = 600

/** The calls of this device, kept current while calls end in other windows. */
export function CallHistory({ log }: Pick<PluginContext, 'log'>) {
  // Counts rows, not pages: 100, then 200, then 300. It becomes the query's LIMIT, so each step
  // reads the earlier rows again along with the older ones.
  const [limit, setLimit] = useState(pageOfCalls)
  const calls = useLoad(limit, listCalls, {
    keepPrevious: true,
    reportsRefreshFailure: true,
    onFailure: (failure) => log.warn('voice-call: load history failed', errorMessage(failure)),
  })
  useSubscription(api.voiceCall?.onHistoryChanged, calls.refresh)
  // Holds the whole record, so an open transcript does not depend on its row still being in the
  // list after a refresh.
  const [read, setRead] = useState<CallHistoryEntry>()
  const redial = useAction(callAgain, { errorText: '통화 창을 열지 못했습니다: ' })

  // This guard and the next ask for missing data first, so rows that are there stay on the page
  // while a later load runs or after it fails.
  if (calls.isLoading && !calls.data) return <Loading />
  if (!calls.data && calls.error !== undefined) {
    return <ErrorState title="불러오지 못했습니다" description={calls.error} onRetry={calls.reload} />
  }
  // Has to follow the guards: missing data passes this test too, and a failed load would read as
  // an empty history.
  if (!calls.data?.length) return <NoCalls />
  // More is offered when the list fills the limit: 99 rows of 100 hide the button, 100 show it,
  // even if no older call exists.
  return (
    <PageBody>
      <ul aria-label="통화 기록" className="-mx-2">
        {calls.data.map((call) => (
          <RowBoundary key={call.call_id} as="li" record={call}>
            <CallHistoryRow
              record={call}
              redialing={redial.isBusy}
              onRedial={() => void redial.run(call)}
              onTranscript={() => setRead(call)}
            />
          </RowBoundary>
        ))}
      </ul>
      {calls.data.length >= limit && (
        <Button className="mx-auto" onClick={() => setLimit(limit + pageOfCalls)}>
          더 보기
        </Button>
      )}
      {read && (
        <TranscriptViewer
          callId={read.call_id}
          transcriptId={read.transcript_id}
          peerName={read.peer_display_name ?? read.peer_tag}
          onClose={() => setRead(undefined)}
        />
      )}
    </PageBody>
  )
}

/**
 * The pause belongs to the action, which keeps the phone buttons disabled for 600 ms after the
 * start; without it a second press could start another call before the window shows. A start that
 * fails skips the pause.
 */
async function callAgain(call: CallHistoryEntry): Promise<void> {
  await startGroupCall({ invitees: peersOf(call), channel_slug: call.channel_slug ?? undefined })
  await pause(redialRestMs)
}
