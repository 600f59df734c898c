/*
 * Edits grades that are plain labels, ordered from junior to senior. `WorkingList` holds a local
 * copy and the text being typed; nothing reaches the server until saving, which merges the copy
 * into the newest list and then reloads. Unlike the editor of definitions it keeps no draft, so
 * cancelling or leaving drops the changes.
 */
import { useState } from 'react'
import { mergeList } from '~/foundation/edits/merge'
import { Button } from '~/foundation/kit/buttons/Button'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Chip } from '~/foundation/kit/marks/Chip'
import { toast } from '~/foundation/toast/toast'
import { iamApi } from '../iam/service'
import { useWrites } from '../iam/use-writes'
import { Section } from '../pieces/sections'
import { EditButton, GradeChip, SaveButtons } from './grade-pieces'
import { noGradeLeft } from './grades'

interface GradeListEditorProps {
  grades: readonly string[]
  mayManage: boolean
  /** Also ends the editing. */
  reload(): unknown
}

/**
 * `place` counts from zero: the first grade, `사원`, reads `1. 사원`.
 */
const numbered = (grade: string, place: number) => `${place + 1}. ${grade}`

/** For a server that keeps grades as a plain list of labels. */
export function GradeListEditor({ grades, mayManage, reload }: GradeListEditorProps) {
  const [isEditing, setEditing] = useState(false)
  return (
    <Section
      title="직급 목록"
      hint={isEditing ? '왼쪽 → 오른쪽 = 낮은 → 높은 서열' : undefined}
      actions={mayManage && !isEditing && <EditButton onClick={() => setEditing(true)} />}
    >
      {isEditing ? (
        <WorkingList grades={grades} reload={reload} onCancel={() => setEditing(false)} />
      ) : (
        <ul className="flex flex-wrap gap-1.5">
          {grades.map((grade, place) => (
            <GradeChip key={grade}>{numbered(grade, place)}</GradeChip>
          ))}
        </ul>
      )}
    </Section>
  )
}

function WorkingList({ grades, reload, onCancel }: Omit<GradeListEditorProps, 'mayManage'> & { onCancel(): void }) {
  // Takes `grades` once, at mounting. A new load round remounts the editor from `LeadershipTab`;
  // without that, the list and the base of the merge could come from different loads.
  const [list, setList] = useState(grades)
  const [typed, setTyped] = useState('')
  const { write, isBusy } = useWrites(reload)
  const entry = typed.trim()
  // Labels must stay unique, because they serve as React keys and have no other identity. With
  // `사원` listed, typing ` 사원 ` is not new, but ` 책임 ` is.
  const isNew = entry !== '' && !list.includes(entry)
  const add = () => {
    // A label already listed stays in the field, where it can be altered.
    if (!isNew) return
    setList([...list, entry])
    setTyped('')
  }
  // Who goes straight to "저장" means what still stands in the field, too.
  const edited = isNew ? [...list, entry] : list
  const send = async () => {
    // If the newest list cannot be loaded, the one opened here stands in for it.
    const newest = await iamApi.leadership().catch(() => ({ grades }))
    return iamApi.setGrades(mergeList(grades, edited, newest.grades))
  }
  const save = () => {
    // Tests `edited`, not `list`: with every chip removed, a new label still in the field is
    // enough to save.
    if (edited.length === 0) toast(noGradeLeft, 'warn')
    else void write({ send, done: '직급 목록을 저장했습니다' })
  }
  return (
    <>
      <div className="flex flex-wrap gap-1.5">
        {list.map((grade, place) => (
          <Chip key={grade} text={numbered(grade, place)} onRemove={() => setList(list.toSpliced(place, 1))} />
        ))}
      </div>
      <div className="flex flex-wrap gap-1.5">
        <TextField
          aria-label="직급 추가"
          placeholder="직급 추가 (예: 수석)"
          className="max-w-64 grow"
          value={typed}
          onChange={(event) => setTyped(event.target.value)}
          onKeyDown={(event) => isEnter(event) && add()}
        />
        <Button disabled={!entry} onClick={add}>
          추가
        </Button>
        <SaveButtons isBusy={isBusy} onCancel={onCancel} onSave={save} />
      </div>
    </>
  )
}
