/*
 * Shows the user's own answer to an invitation and sends a new one at a click. The server's event
 * goes to the parent, and the answer is kept here as well.
 */
import { useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { useAction } from '~/foundation/async/use-action'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { toast } from '~/foundation/toast/toast'
import { type CalendarEvent, type RsvpStatus, rsvpStatuses } from '~/platform/bridge/tool-records/calendar'
import { answerInvitation } from '../service'
import { FormRow } from './FormRow'

const rsvpLabels: Record<RsvpStatus, string> = { accepted: '참석', tentative: '미정', declined: '불참' }

interface RsvpRowProps {
  event: CalendarEvent
  myTag: string | null | undefined
  onSaved(event: CalendarEvent): void
}

/** Nothing for somebody who is not invited. */
export function RsvpRow({ event, myTag, onSaved }: RsvpRowProps) {
  const [given, setGiven] = useState<RsvpStatus>()
  // Of two quick answers the later one counts.
  const [inTurn] = useState(createTurns)
  const answering = useAction(
    async (status: RsvpStatus) => {
      // The answer goes to the series even when one occurrence is open. If it fails, the lines
      // below are skipped and the earlier answer stays pressed.
      onSaved(await inTurn(() => answerInvitation(event.series_id, status)))
      setGiven(status)
      toast(event.recurring ? '전체 시리즈의 참석 여부를 저장했습니다' : '참석 여부를 저장했습니다', 'success')
    },
    { errorText: '저장 실패: ', overlapping: true },
  )
  // An answer given here outranks the one in the event, which may be older. The check of myTag
  // keeps an unknown user from matching an attendee who has no user_tag either.
  const answer = given ?? event.attendees.find(({ user_tag }) => myTag && user_tag === myTag)?.status
  if (!answer) return null
  return (
    <div className="shrink-0 border-line border-t px-4 py-2.5">
      <FormRow label="참석 여부">
        {rsvpStatuses.map((status) => (
          <ToggleButton key={status} pressed={status === answer} className="flex-1 justify-center" onClick={() => answering.run(status)}>
            {rsvpLabels[status]}
          </ToggleButton>
        ))}
      </FormRow>
    </div>
  )
}
