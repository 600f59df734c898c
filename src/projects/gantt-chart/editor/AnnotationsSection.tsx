/*
 * Shows the records written about an item and a small form to add another. What is typed lives in
 * a draft bound to the item; adding sends it to the service, ends the draft and asks the owner to
 * reload. The new record is not put into the list here but appears with the reloaded data.
 */
import { LoadFailure } from '~/foundation/async/LoadFailure'
import type { Load } from '~/foundation/async/use-load'
import { formatDateTimeLong } from '~/foundation/format/time'
import { Button } from '~/foundation/kit/buttons/Button'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { Tag } from '~/foundation/kit/marks/Tag'
import { DetailSection } from '~/foundation/kit/page/DetailPanel'
import { entryOf } from '~/foundation/store/entry-of'
import { useEntryDraft } from '../../shared/entry-draft'
import { annotationKindLabels, type GanttAnnotation } from '../records'
import { createGanttAnnotation } from '../service'
import type { SectionProps } from './section'

/**
 * The kinds offered for writing. Records that are read may have others, and those without a label
 * show their raw kind.
 */
const writtenKinds = ['note', 'impact', 'decision'] as const

export function AnnotationsSection({ node, annotations, change, onChanged }: SectionProps & { annotations: Load<GanttAnnotation[]> }) {
  // The key holds the node's id, so text begun for one item does not turn up under another.
  const draft = useEntryDraft(`gantt-record:${node.id}`, { kind: 'note', text: '' }, 'kind')
  const { kind, text } = draft.fields

  async function add() {
    // The order matters: if this call fails, the lines after it do not run, and the text stays in
    // the draft for another try. The body cannot be empty, since the button is disabled while the
    // trimmed text is; it is also disabled while an action runs, which prevents adding twice.
    await createGanttAnnotation({ target_id: node.id, kind, body: text.trim() })
    draft.endAdded()
    onChanged()
  }

  // The note about having no records needs data that has arrived and is empty. Before that it
  // would claim something not yet known.
  return (
    <DetailSection title="기록">
      <LoadFailure load={annotations} />
      {annotations.data?.length === 0 && <p className="text-muted text-small">기록 없음</p>}
      <ul className="flex flex-col gap-3">
        {annotations.data?.map((record) => (
          <li key={record._id}>
            <div className="flex items-center gap-1.5 text-muted text-small">
              <Tag tone="indigo">{entryOf(annotationKindLabels, record.kind) ?? record.kind}</Tag>
              <span className="min-w-0 flex-1 truncate">{record.author_tag}</span>
              {record.created_at && <time className="shrink-0">{formatDateTimeLong(Date.parse(record.created_at))}</time>}
            </div>
            <p className="mt-1 whitespace-pre-wrap text-body">{record.body}</p>
          </li>
        ))}
      </ul>
      <div className="mt-3 flex flex-col gap-2">
        <TextArea
          aria-label="기록 내용"
          rows={2}
          placeholder="영향·결정·메모를 남기세요"
          value={text}
          onChange={(event) => draft.change({ text: event.target.value })}
        />
        <div className="flex justify-between gap-2">
          <SelectField aria-label="기록 종류" value={kind} onChange={(event) => draft.change({ kind: event.target.value })}>
            {optionsOf(writtenKinds.map((value) => [value, annotationKindLabels[value]]))}
          </SelectField>
          <Button variant="secondary" disabled={change.isBusy || !text.trim()} onClick={() => void change.run('add', add)}>
            기록 추가
          </Button>
        </div>
      </div>
    </DetailSection>
  )
}
