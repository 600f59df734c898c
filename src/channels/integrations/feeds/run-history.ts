import { useRef, useState } from 'react'
import { toast } from '~/foundation/toast/toast'
import type { FeedRun } from '~/platform/bridge/namespaces/integrations'

const maxRuns = 50

/** The runs of one integration at a time. */
export function useRunHistory() {
  const [openId, setOpenId] = useState<string | null>(null)
  const [runs, setRuns] = useState<FeedRun[] | null>(null)
  const [isLoading, setLoading] = useState(false)
  /** As it is now, for answers that come late. */
  const shownId = useRef<string | null>(null)

  const show = (id: string | null) => {
    shownId.current = id
    setOpenId(id)
    setRuns(null)
  }
  const load = async (id: string) => {
    setLoading(true)
    const answer = await api.feedIntegrations.runs?.(id, maxRuns).catch(() => null)
    if (shownId.current !== id) return
    setRuns(answer?.data?.runs ?? [])
    setLoading(false)
  }

  return {
    openId,
    runs,
    isLoading,
    toggle(id: string): void {
      if (shownId.current === id) {
        show(null)
      } else if (api.feedIntegrations.runs) {
        show(id)
        void load(id)
      } else {
        toast('실행 기록은 앱 업데이트(다음 버전) 후 볼 수 있습니다.', 'info', { title: '실행 기록' })
        show(null)
      }
    },
    /** After a run; nothing happens while the history of another integration is open. */
    async reload(id: string): Promise<void> {
      if (shownId.current === id) await load(id)
    },
  }
}
