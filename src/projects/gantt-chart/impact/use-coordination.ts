import { useEffect, useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { coordinateGantt } from '../client'
import type { CoordinationResult, GanttFilter } from '../records'

export type Coordination = ReturnType<typeof useCoordination>

/** The last report that the model wrote. An answer can take a minute; once the panel is closed, nothing is said of it. */
export function useCoordination(ctx: PluginContext, filter: GanttFilter) {
  const [report, setReport] = useState<CoordinationResult>()
  const isOpen = useRef(false)
  useEffect(() => {
    isOpen.current = true
    return () => {
      isOpen.current = false
    }
  }, [])

  const { run, isBusy } = useAction(
    async (persist: boolean) => {
      const answer = await coordinateGantt(filter, persist)
      if (!answer.ok) throw new Error(answer.error || 'AI 조율 실패')
      setReport(answer)
      if (persist && isOpen.current) ctx.notify('조율안을 기록에 저장했습니다', 'success')
    },
    {
      onFailure(failure) {
        if (isOpen.current) ctx.notify(errorMessage(failure), 'error')
      },
    },
  )
  return { text: report?.text ?? '', model: report?.model, isRunning: isBusy, run }
}
