/*
 * Turns the AI calendar parser on or off and shows the state of its model. The first switch-on
 * opens a notice whose confirm button runs enable; once that is acknowledged, the switch calls
 * enable directly. Enabling looks for an obstacle first and saves only when there is none. The tag
 * and that check share one model status, which can be asked for again.
 */
import { useState } from 'react'
import { calendarParserModelId } from '~/calendar/candidates/parser-model'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { Tag } from '~/foundation/kit/marks/Tag'
import { SettingsToggleRow } from '~/foundation/kit/settings/SettingsToggleRow'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { toast } from '~/foundation/toast/toast'
import type { AppSettings } from '~/platform/bridge/records'
import { saveSettings, useSavedMark } from '../saving'
import { askModelStatus, findObstacle, modelStatusText } from './ai-parser'
import type { GeneralTexts } from './texts'

interface AiParserRowProps {
  texts: GeneralTexts
  settings: AppSettings
}

/** The parser that runs a language model on this machine. Whoever turns it on for the first time is told what that takes. */
export function AiParserRow({ texts, settings }: AiParserRowProps) {
  // A failed request counts as an unknown status, null, and not as a failed load.
  const { data: status, setData: setStatus } = useLoad('model', () => askModelStatus().catch(() => null))
  const [isNoticeOpen, setIsNoticeOpen] = useState(false)
  const [isSaved, markWhile] = useSavedMark()
  const hasAcknowledged = settings.calendar_ai_parser_memory_acknowledged

  const askAgain = async () => {
    const answer = await askModelStatus().catch(() => null)
    setStatus(answer)
    return answer
  }
  const enable = () =>
    markWhile(async () => {
      // A status that is already there is reused; while it is null or still loading, it is asked
      // for first.
      const obstacle = await findObstacle(status ?? (await askAgain()))
      if (obstacle) {
        toast(obstacle, 'error')
        return false
      }
      // Both fields go into one save, because the switch shows as on only when the parser is
      // enabled and acknowledged.
      const isDone = await saveSettings({ calendar_ai_parser_enabled: true, calendar_ai_parser_memory_acknowledged: true })
      if (isDone) setIsNoticeOpen(false)
      return isDone
    })
  const change = (isOn: boolean) => {
    if (!isOn) {
      setIsNoticeOpen(false)
      // The acknowledgement is left as it is, so turning the parser on again later skips the
      // notice.
      void markWhile(() => saveSettings({ calendar_ai_parser_enabled: false }))
    } else if (hasAcknowledged) {
      void enable()
    } else {
      setIsNoticeOpen(true)
      // Refreshes the tag, and the status that enable will use, while the user reads the notice;
      // nothing is saved yet.
      void askAgain()
    }
  }

  return (
    <div>
      <SettingsToggleRow
        label={texts.aiParser}
        description={texts.aiParserDescription}
        value={settings.calendar_ai_parser_enabled && hasAcknowledged}
        saving={isSaved}
        onChange={change}
      />
      <div className="flex flex-wrap gap-1.5 pb-2.5">
        <Tag tone={status?.available ? 'emerald' : 'slate'}>{modelStatusText(status)}</Tag>
        <Tag>{calendarParserModelId}</Tag>
      </div>
      {isNoticeOpen && (
        <NoticeStrip
          level="warn"
          title={texts.modelNotice}
          className="mb-2.5"
          action={
            <>
              <Button variant="plain" size="small" onClick={() => setIsNoticeOpen(false)}>
                {texts.cancel}
              </Button>
              <Button variant="primary" size="small" disabled={isSaved} onClick={() => void enable()}>
                {texts.enable}
              </Button>
            </>
          }
        >
          {texts.modelNoticeText}
        </NoticeStrip>
      )}
    </div>
  )
}
