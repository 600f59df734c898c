import type { ReactNode } from 'react'
import { TextField } from '~/foundation/kit/fields/TextField'
import { toast } from '~/foundation/toast/toast'
import type { Naming } from '../iam/service'

type TypedNaming = Required<Naming>

export const emptyNaming: TypedNaming = { slug: '', name: '', description: '' }

/** What is sent of the three fields; null, after a warning, while slug or name is missing. */
export function checkedNaming(typed: TypedNaming): Naming | null {
  const naming = { slug: typed.slug.trim(), name: typed.name.trim(), description: typed.description.trim() || undefined }
  if (naming.slug && naming.name) return naming
  toast('slug 과 이름은 필수', 'warn')
  return null
}

interface NamingFieldsProps {
  value: TypedNaming
  onChange(value: TypedNaming): void
  examples: Naming
  /** Stands between the name and the description. */
  children?: ReactNode
}

/** The fields that new teams, groups and roles share. */
export function NamingFields({ value, onChange, examples, children }: NamingFieldsProps) {
  return (
    <>
      <TextField
        autoFocus
        label="slug *"
        autoCapitalize="none"
        placeholder={examples.slug}
        value={value.slug}
        onChange={(event) => onChange({ ...value, slug: event.target.value.toLowerCase() })}
      />
      <TextField
        label="이름 *"
        placeholder={examples.name}
        value={value.name}
        onChange={(event) => onChange({ ...value, name: event.target.value })}
      />
      {children}
      <TextField
        label="설명"
        placeholder="(선택)"
        className="col-span-full"
        value={value.description}
        onChange={(event) => onChange({ ...value, description: event.target.value })}
      />
    </>
  )
}
