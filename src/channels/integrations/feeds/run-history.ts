/*
 * Keeps which integration's run history is open and loads the runs for that id. Toggling the open
 * id closes it, and toggling another one replaces it.
 */
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { toast } from '~/foundation/toast/toast'
import type { FeedRun } from '~/platform/bridge/namespaces/integrations'

const maxRuns = 50

async function fetchRuns(id: string): Promise<FeedRun[]> {
  // The bridge may lack this method, in which case the result is an empty list; a status of 400 or
  // more is thrown so that the load fails.
  const answer = await api.feedIntegrations.runs?.(id, maxRuns)
  if (answer && answer.status >= 400) throw new Error(`HTTP ${answer.status}`)
  return answer?.data?.runs ?? []
}

/** The runs of one integration at a time. */
export function useRunHistory() {
  const [openId, setOpenId] = useState<string | null>(null)
  const load = useLoad(openId, fetchRuns)
  return {
    openId,
    load,
    toggle(id: string): void {
      if (api.feedIntegrations.runs) setOpenId(openId === id ? null : id)
      else toast('실행 기록은 앱 업데이트(다음 버전) 후 볼 수 있습니다.', 'info', { title: '실행 기록' })
    },
  }
}
