/*
 * Draws the form for a department, new or existing, in a modal. The dialog holds no department
 * data: each field shows a value of the draft and reports its change to the owner, which must put
 * it back into the draft. What the dialog does keep is a record of the texts standing in the two
 * member searches. Pressing save checks that record first and calls the owner only if no search
 * text is left over.
 */
import { type ReactNode, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { classes } from '~/foundation/kit/classes'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Fold } from '~/foundation/kit/panels/Fold'
import { createSearches, unpickedWarning } from '~/foundation/pickers/unpicked'
import { toast } from '~/foundation/toast/toast'
import { type DepartmentRecord, readNotifyPolicy, readPriority } from '../records'
import { CommaListField } from './CommaListField'
import { DepartmentMemberPicker } from './DepartmentMemberPicker'

interface DepartmentEditorDialogProps {
  /**
   * The one source of what the fields show. An owner that ignored onChange would leave the text
   * inputs stuck at their old value.
   */
  draft: DepartmentRecord
  /** Only a new department's slug can be set. */
  isNew: boolean
  /**
   * Marks the modal as busy and disables the cancel button while a save runs.
   */
  isSaving: boolean
  /**
   * Gets just the fields that changed, to be merged into the draft, so one field's edit need not
   * repeat the others.
   */
  onChange(fields: Partial<DepartmentRecord>): void
  onClose(): void
  /**
   * Called only after the check for leftover search text. Checks of the slug and the name are not
   * made here but belong to the save itself.
   */
  onSave(): void
  /** Above the fields. */
  notice?: ReactNode
}

export function DepartmentEditorDialog({ draft, isNew, notice, onChange: change, ...props }: DepartmentEditorDialogProps) {
  // createSearches is passed uncalled, so React runs it once and the same object serves every
  // render. There is no setter because the pickers write their text into that object through
  // note().
  const [searches] = useState(createSearches)
  const save = () => {
    // A name typed into a picker but not chosen is in neither lead_tags nor members, and saving
    // would drop it without a word. The pickers note their text under separate keys, 'lead' and
    // 'member', so emptying one does not hide what is left in the other.
    const warning = unpickedWarning(searches.unpicked())
    if (warning) toast(warning, 'warn')
    else props.onSave()
  }
  // The slug can be typed only for a new department, since later updates use it to address the
  // department; the focus therefore starts on the slug for a new one and on the name otherwise.
  // Both selects pass their string through the readers of the records, which narrows it to a known
  // value. Confidence runs from 0 to 1 in steps of 0.05, and an emptied field is stored as 0, not
  // as a missing value.
  return (
    <Modal
      open
      onClose={props.onClose}
      busy={props.isSaving}
      size="lg"
      title={isNew ? '부서 추가' : `부서 수정 — ${draft.name}`}
      bodyClassName="space-y-3"
      footer={
        <>
          <Button disabled={props.isSaving} onClick={props.onClose}>
            취소
          </Button>
          <Button variant="primary" onClick={save}>
            저장
          </Button>
        </>
      }
    >
      {notice}
      <div className="grid grid-cols-2 gap-3 narrow:grid-cols-1">
        <TextField
          autoFocus={isNew}
          label="slug"
          placeholder="general-affairs"
          autoCapitalize="none"
          spellCheck={false}
          readOnly={!isNew}
          className={classes('[&_input]:font-mono', !isNew && '[&_input]:text-muted')}
          value={draft.slug}
          onChange={(event) => change({ slug: event.target.value })}
        />
        <TextField
          autoFocus={!isNew}
          label="부서 이름"
          placeholder="총무팀"
          value={draft.name}
          onChange={(event) => change({ name: event.target.value })}
        />
      </div>
      <TextArea
        label="업무 설명 (AI 분류 기준)"
        placeholder="비품/소모품, 사무실 환경, 출입증, 우편/택배, 시설 등"
        rows={2}
        value={draft.description}
        onChange={(event) => change({ description: event.target.value })}
      />
      <CommaListField
        label="키워드 (쉼표 구분)"
        placeholder="토너, 소모품, 비품, 택배"
        value={draft.keywords}
        onChange={(keywords) => change({ keywords })}
      />
      <div className="grid grid-cols-3 gap-3 narrow:grid-cols-1">
        <SelectField
          label="알림 정책"
          value={draft.notify_policy}
          onChange={(event) => change({ notify_policy: readNotifyPolicy(event.target.value) })}
        >
          <option value="lead">담당자(리드)만</option>
          <option value="all">부서원 전원</option>
        </SelectField>
        <SelectField
          label="알림 중요도"
          value={draft.priority}
          onChange={(event) => change({ priority: readPriority(event.target.value) })}
        >
          <option value="low">낮음</option>
          <option value="normal">보통</option>
          <option value="high">높음</option>
        </SelectField>
        <NumberField
          label="최소 신뢰도"
          min={0}
          max={1}
          step={0.05}
          decimals={4}
          value={draft.min_confidence}
          onChange={(confidence) => change({ min_confidence: confidence ?? 0 })}
        />
      </div>
      <Checkbox label="AI 분류 사용 (끄면 키워드 매칭만)" checked={draft.ai_enabled} onChange={(ai_enabled) => change({ ai_enabled })} />
      <DepartmentMemberPicker
        label="담당자(리드)"
        tags={draft.lead_tags}
        onChange={(lead_tags) => change({ lead_tags })}
        onType={(text) => searches.note('lead', text)}
      />
      <DepartmentMemberPicker
        label="부서원"
        tags={draft.members}
        onChange={(members) => change({ members })}
        onType={(text) => searches.note('member', text)}
      />
      <Fold title="고급: 채널 스코프">
        <div className="space-y-3">
          <CommaListField
            label="허용 채널 (쉼표, 비우면 전체)"
            placeholder="general, facilities"
            value={draft.channel_allowlist}
            onChange={(channel_allowlist) => change({ channel_allowlist })}
          />
          <CommaListField
            label="제외 채널 (쉼표)"
            placeholder="random"
            value={draft.channel_blocklist}
            onChange={(channel_blocklist) => change({ channel_blocklist })}
          />
        </div>
      </Fold>
    </Modal>
  )
}
