/*
 * Lists an item's decisions and takes new ones, typed here or picked from a message by way of
 * onPick. The typed text lives in a draft that belongs to the item, and it is ended only once
 * onAdd answers that the decision was saved. A reference made from a message is shown as a tag,
 * any other as it stands.
 */
import { MessageSquareQuote, Plus } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { Tag } from '~/foundation/kit/marks/Tag'
import { DetailSection } from '~/foundation/kit/page/DetailPanel'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { VisionDecision } from '../data/records'
import { fullTime } from './times'

interface DecisionListProps {
  itemId: string
  decisions: readonly VisionDecision[]
  /** Answers whether the decision was saved. */
  onAdd(text: string): Promise<boolean>
  onPick(): void
}

/** What was decided about an item, oldest first, and a field for more. */
export function DecisionList({ itemId, decisions, onAdd, onPick }: DecisionListProps) {
  // The item's id is part of the key, so that text begun for one item doesn't turn up under
  // another.
  const [draft, setDraft, endDraft] = useDraft(`vision-decision:${itemId}`, '')
  const text = draft.trim()
  const adding = useAction(async () => {
    // A refused decision leaves the draft in the field for another try. What is saved is the
    // trimmed text, but the draft is ended with its untrimmed form, as it was when the adding
    // began.
    if (await onAdd(text)) endDraft(draft)
  })
  const fromMessage = (
    <Button size="small" icon={<MessageSquareQuote size={14} />} {...tooltip('채널 메시지에서 결정 등록')} onClick={onPick}>
      메시지에서
    </Button>
  )
  return (
    <DetailSection title="결정 이력" action={fromMessage}>
      {decisions.length === 0 && <p className="text-muted">결정 없음</p>}
      <ul className="space-y-3">
        {decisions.map(({ at, by, text: decision, ref }, place) => (
          <li key={place}>
            <p className="whitespace-pre-line text-body">{decision}</p>
            <p className="mt-0.5 flex flex-wrap items-center gap-x-1 text-muted text-small">
              {fullTime(at)} · {by}
              {ref && <> · {<Reference text={ref} />}</>}
            </p>
          </li>
        ))}
      </ul>
      <div className="mt-3 flex items-end gap-2">
        <TextArea
          rows={2}
          className="flex-1"
          aria-label="새 결정 사항"
          placeholder="새 결정 사항"
          value={draft}
          onChange={(event) => setDraft(event.target.value)}
        />
        <Button icon={<Plus size={14} />} busy={adding.isBusy} disabled={!text} onClick={() => void adding.run()}>
          추가
        </Button>
      </div>
    </DetailSection>
  )
}

/**
 * Must stay the same as the start of the references that decisionFromMessage writes, or they would
 * appear as plain text.
 */
const messagePrefix = 'msg:'

/**
 * Cuts off the prefix for display: msg:general:42 appears as general:42 in a tag.
 */
function Reference({ text }: { text: string }) {
  if (!text.startsWith(messagePrefix)) return text
  return (
    <Tag className="font-mono">
      <MessageSquareQuote size={12} />
      {text.slice(messagePrefix.length)}
    </Tag>
  )
}
