import type { ComponentProps } from 'react'
import { TextField } from '~/foundation/kit/fields/TextField'

/** A line of the project's form. Its hint stands below; one that is required says so. */
export function ProjectFormField({ label, ...field }: ComponentProps<typeof TextField>) {
  const marked = (
    <>
      {label} <span className="text-rose-700">*</span>
    </>
  )
  return <TextField {...field} label={field.required ? marked : label} />
}
