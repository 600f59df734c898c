/*
 * Shows the finished summary, a waiting line, or the button that leads to a request. Which one is
 * decided mostly by the status in the card's payload; local state adds only the error of the last
 * request and the button at which the confirmation is open. A click opens the confirmation, and
 * only its `onConfirm` sends the request.
 */
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { MailCardPayload } from '~/platform/bridge/card-records'
import { MailSummaryConfirm } from './MailSummaryConfirm'
import { requestMailSummary, summaryFailedText } from './request-summary'

/** The assistant's summary of a mail, or the way to it. Everybody in the channel sees the same one. */
export function MailSummary({ card }: { card: MailCardPayload }) {
  const { card_id, summary, summary_status } = card
  const [error, setError] = useState<string>()
  // Holds the clicked button itself, as the popover needs it for an anchor. Null means closed, so
  // a second click closes it.
  const [question, setQuestion] = useState<Element | null>(null)
  const { run: request, isBusy: requesting } = useAction(async () => {
    setQuestion(null)
    // Sets the text of a problem, or clears an earlier one when the request returns none.
    setError(await requestMailSummary(card_id))
  })

  // A completed summary without text falls through to the button, so it can be asked for again.
  if (summary_status === 'completed' && summary) {
    return (
      <div className="rounded-6 bg-sunken px-3 py-2 text-small">
        <p className="flex items-center gap-1.5 font-semibold text-accent-ink">
          <Sparkles size={14} /> AI 요약
        </p>
        <p className="mt-0.5 whitespace-pre-wrap">{summary}</p>
      </div>
    )
  }
  // `requesting` bridges the time until the payload itself says 'pending'.
  if (requesting || summary_status === 'pending') {
    return (
      <p role="status" className="flex h-6.5 items-center gap-1.5 text-accent-ink text-small">
        <Spinner /> AI가 요약 중…
      </p>
    )
  }

  const failed = summary_status === 'failed'
  // The text of the last request goes before the general one for a failed summary.
  const problem = error ?? (failed ? summaryFailedText : undefined)
  return (
    <div className="flex flex-wrap items-center gap-x-2 gap-y-1 text-small">
      {!failed && (
        <Button size="small" onClick={({ currentTarget }) => setQuestion(question ? null : currentTarget)}>
          <Sparkles size={14} />
          AI 요약
        </Button>
      )}
      {problem && <span className="text-rose-700">{problem}</span>}
      {failed && (
        <button
          type="button"
          className="font-semibold text-accent-ink hover:underline"
          onClick={({ currentTarget }) => setQuestion(question ? null : currentTarget)}
        >
          다시 시도
        </button>
      )}
      {question && <MailSummaryConfirm anchor={question} onCancel={() => setQuestion(null)} onConfirm={request} />}
    </div>
  )
}
