/*
 * A controlled search input over `TextField`: the caller holds the text, and typing, Escape and
 * the clear button all report through `onSearch`.
 */
import { Search, X } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { IconButton } from '../buttons/IconButton'
import { consumeEscape } from '../layers/keys'
import { TextField } from './TextField'

/**
 * The omitted props are the ones set here, so a caller can't replace the icon or the clear button.
 */
interface SearchFieldProps extends Omit<ComponentProps<typeof TextField>, 'value' | 'onChange' | 'startElement' | 'endElement'> {
  value: string
  onSearch(text: string): void
  clearLabel?: string
}

/** Narrows down a list while somebody types; the placeholder is its accessible name too. Escape clears it before it closes anything. */
export function SearchField({ value, onSearch, onKeyDown, placeholder, clearLabel, ...field }: SearchFieldProps) {
  const texts = useKitTexts()
  return (
    <TextField
      aria-label={placeholder}
      {...field}
      placeholder={placeholder}
      autoComplete="off"
      enterKeyHint="search"
      value={value}
      onChange={(event) => onSearch(event.target.value)}
      onKeyDown={(event) => {
        onKeyDown?.(event)
        // The caller's handler has run by now and keeps the key by preventing its default.
        // `consumeEscape` comes last, so with an empty field it isn't called and Escape is left to
        // whatever surrounds the field.
        if (value && !event.defaultPrevented && consumeEscape(event)) onSearch('')
      }}
      startElement={<Search size={16} />}
      endElement={
        value && (
          // The focus stays in the field.
          <IconButton
            label={clearLabel ?? texts.clearSearch}
            size="small"
            onMouseDown={(event) => event.preventDefault()}
            onClick={() => onSearch('')}
          >
            <X />
          </IconButton>
        )
      }
    />
  )
}
