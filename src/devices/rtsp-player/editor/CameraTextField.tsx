import type { ComponentProps } from 'react'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'

interface CameraTextFieldProps extends Omit<ComponentProps<typeof TextField>, 'value' | 'onChange' | 'label' | 'required'> {
  caption: string
  required?: boolean
  value: string | undefined
  onChange(value: string): void
}

/** A captioned field that reports what is typed; Enter leaves it. */
export function CameraTextField({ caption, required = false, value = '', onChange, ...field }: CameraTextFieldProps) {
  return (
    <TextField
      autoComplete="off"
      {...field}
      label={<FieldCaption caption={caption} required={required} />}
      aria-required={required || undefined}
      spellCheck={false}
      value={value}
      onChange={(event) => onChange(event.target.value)}
      onKeyDown={(event) => isEnter(event) && event.currentTarget.blur()}
    />
  )
}

function FieldCaption({ caption, required }: { caption: string; required: boolean }) {
  return (
    <>
      {caption}
      {required && (
        <span aria-hidden="true" className="ml-0.5 text-rose-600">
          *
        </span>
      )}
    </>
  )
}
