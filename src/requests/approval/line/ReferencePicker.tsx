/*
 * Collects referenced people in a list the parent owns: a pick appends one, its chip removes it,
 * and `onChange` gets a new array.
 */
import { Chip } from '~/foundation/kit/marks/Chip'
import type { ApprovalReference } from '~/platform/bridge/tool-records/approvals'
import { UserSearch } from './UserSearch'

interface ReferencePickerProps {
  references: ApprovalReference[]
  onChange(references: ApprovalReference[]): void
  onType(text: string): void
}

export function ReferencePicker({ references, onChange, onType }: ReferencePickerProps) {
  const add = (user: ApprovalReference) => {
    // The search isn't told who is taken, so the same person can be picked twice. Tags must stay
    // unique, since the chips are keyed and removed by them.
    if (!references.some(({ tag }) => tag === user.tag)) onChange([...references, user])
  }
  return (
    <>
      <UserSearch placeholder="참조자 검색" onType={onType} onPick={add} />
      <div className="mt-2 flex flex-wrap gap-1 empty:hidden">
        {references.map(({ tag, name }) => (
          <Chip key={tag} text={name} onRemove={() => onChange(references.filter((other) => other.tag !== tag))} />
        ))}
      </div>
    </>
  )
}
