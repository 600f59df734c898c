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
  const change = async (next: boolean) => {
    setIsOn(next)
    try {
      setIsOn(await api.routing.setAnalysisPref(next))
      return true
    } catch (failure) {
      setIsOn(!next)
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
