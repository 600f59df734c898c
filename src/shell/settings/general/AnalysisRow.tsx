/*
 * Shows the server's setting for message analysis and changes it ahead of the answer: the switch
 * moves at once, then takes the value the server returns or goes back on failure. It stays
 * disabled until a value has loaded.
 */
import { useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { createStaleGuard } from '~/foundation/async/stale-guard'
import { useLoad } from '~/foundation/async/use-load'
import { SettingsToggleRow } from '~/foundation/kit/settings/SettingsToggleRow'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { useSavedMark } from '../saving'
import type { GeneralTexts } from './texts'

/** Whether the server reads the user's channel messages for other departments. The server keeps the choice, for all devices. */
export function AnalysisRow({ texts }: { texts: GeneralTexts }) {
  const { data: isOn, setData: setIsOn } = useLoad('analysis', () => api.routing.getAnalysisPref())
  const [isSaved, markWhile] = useSavedMark()
  // Held in state so that one guard serves the row through all its renders; a new one each time
  // would not know of earlier changes.
  const [changes] = useState(createStaleGuard)
  const [inTurn] = useState(createTurns)
  const change = async (next: boolean) => {
    const isLast = changes.begin()
    setIsOn(next)
    try {
      const saved = await inTurn(() => api.routing.setAnalysisPref(next))
      // After a quick off and on, the late answer to the first change must not flip the switch
      // back.
      if (isLast()) setIsOn(saved)
      return true
    } catch (failure) {
      if (isLast()) setIsOn(!next)
      toast(`자동 분석 설정 저장 실패: ${errorMessage(failure)}`, 'error')
      return false
    }
  }
  return (
    <SettingsToggleRow
      label={texts.analysis}
      description={texts.analysisDescription}
      value={isOn ?? true}
      disabled={typeof isOn !== 'boolean'}
      saving={isSaved}
      onChange={(next) => void markWhile(() => change(next))}
    />
  )
}
