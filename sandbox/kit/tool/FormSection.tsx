/*
 * Shows the kit's form fields, choices, notices and copy buttons with sample values. Each input is
 * controlled by its own state in FormSection, so a change goes through the setter and comes back
 * as the new value. The slider's number also feeds both progress bars. The title that is edited in
 * place lives in a component of its own, because it switches between a button and a text field.
 */
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { CopyButton } from '~/foundation/kit/buttons/CopyButton'
import { ColorChoice } from '~/foundation/kit/choices/ColorChoice'
import { RadioGroup } from '~/foundation/kit/choices/RadioGroup'
import { Slider } from '~/foundation/kit/choices/Slider'
import { Switch } from '~/foundation/kit/choices/Switch'
import { DateField } from '~/foundation/kit/date-fields/DateField'
import { DateTimeField } from '~/foundation/kit/date-fields/DateTimeField'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { GrowingTextArea } from '~/foundation/kit/fields/GrowingTextArea'
import { useInlineEdit } from '~/foundation/kit/fields/inline-edit'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { TagField } from '~/foundation/kit/fields/TagField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'
import { Row, Section, Specimen } from '../Specimen'

/**
 * The state below holds a value from this list, not a label, and starts with 'day'; renaming that
 * value means changing the start too.
 */
const leaveKinds = [
  { value: 'day', label: '연차' },
  { value: 'morning', label: '오전 반차' },
  { value: 'afternoon', label: '오후 반차' },
]

/**
 * The values are references to CSS variables, so the stored choice is the reference and the
 * stylesheet decides the shade. The starting colour below must equal one of these strings exactly,
 * or no entry would match it.
 */
const colors = [
  { value: 'var(--color-indigo-500)', name: '남색' },
  { value: 'var(--color-emerald-500)', name: '초록' },
  { value: 'var(--color-amber-500)', name: '주황' },
]

export function FormSection() {
  // A plain year-month-day string, not a Date, so no time zone can shift the day.
  const [day, setDay] = useState('2026-03-12')
  // Date and time joined by T, with no zone. It is separate from the day above, so changing one
  // field leaves the other alone.
  const [moment, setMoment] = useState('2026-03-12T15:00')
  // Null stands for an empty field, which is not the same as an amount of 0. The start is a whole
  // multiple of the field's step of 1000.
  const [amount, setAmount] = useState<number | null>(3_480_000)
  // Suggestions are filtered by what has been typed: "부" leaves only 부산, and an empty string
  // leaves both, since every string includes it.
  const [tags, setTags] = useState(['전시', '성수'])
  // One number for the slider, its text and both bars, so they move together: 60 gives the text
  // "60%" and the same 60 to each bar.
  const [share, setShare] = useState(60)
  const [kind, setKind] = useState('day')
  const [remark, setRemark] = useState('줄을 더하면 칸이 늘어납니다.')
  const [color, setColor] = useState('var(--color-indigo-500)')
  const [isOn, setOn] = useState(true)
  return (
    <Section id="forms" title="Forms and marks">
      <Specimen name="DateField, DateTimeField" from="kit/date-fields" note="Picked or typed: 0312, 내일, 930, 오후 3시 반.">
        <div className="grid grid-cols-2 gap-3">
          <DateField label="희망일" value={day} onChange={setDay} />
          <DateTimeField label="시작" className="col-span-2" value={moment} onChange={setMoment} />
        </div>
      </Specimen>
      <Specimen
        name="NumberField, TagField"
        from="kit/fields"
        note="Commas and limits come when the number is left. Enter or a comma adds a tag."
      >
        <div className="grid gap-3">
          <NumberField label="금액" unit="원" min={0} step={1000} value={amount} onChange={setAmount} />
          <TagField
            label="태그"
            value={tags}
            onChange={setTags}
            suggest={(typed) => ['부산', '한강'].filter((tag) => tag.includes(typed))}
          />
        </div>
      </Specimen>
      <Specimen
        name="FieldGroup, GrowingTextArea, useInlineEdit"
        from="kit/fields"
        note="Enter or leaving the title saves it; Escape does not."
      >
        <div className="grid gap-3">
          <FieldGroup label="제목">
            <EditableTitle />
          </FieldGroup>
          <FieldGroup label="비고">
            <GrowingTextArea
              aria-label="비고"
              className="field field-tall max-h-30"
              value={remark}
              onChange={(event) => setRemark(event.target.value)}
            />
          </FieldGroup>
        </div>
      </Specimen>
      <Specimen
        name="RadioGroup, ColorChoice, Switch, Slider, ProgressBar"
        from="kit/choices, kit/states"
        note="A switch takes effect at once."
      >
        <div className="grid gap-3">
          <RadioGroup label="종류" inline options={leaveKinds} value={kind} onChange={setKind} />
          <ColorChoice label="색상" colors={colors} value={color} onChange={setColor} className="gap-3" />
          <Switch label="종일" checked={isOn} onChange={setOn} />
          <Slider label="진행률" value={share} valueText={`${share}%`} onChange={setShare} />
          <ProgressBar label="진행률" value={share} />
          <ProgressBar label="예산" value={share} tone="amber" />
        </div>
      </Specimen>
      <Specimen name="NoticeStrip, CopyButton" from="kit/states, kit/buttons" note="A strip stays as long as what it says holds.">
        <div className="mb-3 grid gap-2">
          <NoticeStrip>승인된 요청은 고칠 수 없습니다.</NoticeStrip>
          <NoticeStrip level="warn" title="인증 갱신 중입니다" action={<Button size="small">지금 다시 시도</Button>}>
            로그인이 완료되면 자동으로 다시 불러옵니다.
          </NoticeStrip>
        </div>
        <Row>
          <CopyButton text="PR-5000" />
          <CopyButton text="PR-5000" label="번호 복사" iconOnly />
        </Row>
      </Specimen>
    </Section>
  )
}

/**
 * Holds the saved title, while the text being typed belongs to useInlineEdit. The hook supplies
 * props for both looks: `opener` goes on the button that starts the edit and `field` on the text
 * field that replaces it.
 */
function EditableTitle() {
  const [title, setTitle] = useState('실외 디스플레이 구매')
  const { isEditing, opener, field } = useInlineEdit({
    value: title,
    onSave: async (text) => {
      // Spaces at the ends are dropped, and a title left blank keeps the old one: "  새 화면 " is
      // saved as "새 화면", while "   " trims to an empty string and falls back to the current title.
      setTitle(text.trim() || title)
      // Reports success to the hook in both cases, also when a blank text left the title as it
      // was.
      return true
    },
  })
  // The label comes after the spread so that it wins over one in `field`. It is needed because the
  // field shows no label of its own here.
  if (isEditing) return <TextField {...field} aria-label="제목" />
  return (
    <Button variant="plain" {...opener}>
      {title}
    </Button>
  )
}
