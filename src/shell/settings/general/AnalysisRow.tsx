import { SettingsToggleRow } from '~/foundation/kit/settings/SettingsToggleRow'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { useAnswer } from '~/shell/answer'
import { useSavedMark } from '../saving'
import type { GeneralTexts } from './texts'

/** Whether the server reads the user's channel messages for other departments. The server keeps the choice, for all devices. */
export function AnalysisRow({ texts }: { texts: GeneralTexts }) {
  const [isOn, setIsOn] = useAnswer(() => api.routing.getAnalysisPref())
  const [isSaved, markWhile] = useSavedMark()
  const change = async (next: boolean) => {
    setIsOn(next)
    try {
      setIsOn(await api.routing.setAnalysisPref(next))
      return true
    } catch (failure) {
      setIsOn(isOn)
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
