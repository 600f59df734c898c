import { useCopied } from '~/foundation/actions/use-copied'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { CopiedMark } from '../marks/CopiedMark'
import { Button, type ButtonProps } from './Button'
import { IconButton } from './IconButton'

interface CopyButtonProps extends Pick<ButtonProps, 'variant' | 'disabled' | 'className'> {
  text: string
  label?: string
  copiedLabel?: string
  /** The label is then its tooltip. */
  iconOnly?: boolean
  /** How long it says that it has copied. */
  shownMs?: number
  /** For a notice of the caller's own, above all about a failure. */
  onDone?(worked: boolean): void
}

/** A small button that copies a text and says so for a moment, if it really did. */
export function CopyButton({ text, label, copiedLabel, iconOnly = false, shownMs, onDone, variant, ...button }: CopyButtonProps) {
  const texts = useKitTexts()
  const { copied, copy } = useCopied(shownMs)
  const press = async () => {
    const worked = await copy(text)
    onDone?.(worked)
  }
  if (iconOnly) {
    return (
      <IconButton {...button} size="small" label={label ?? texts.copy} onClick={press}>
        <CopiedMark copied={copied} />
      </IconButton>
    )
  }
  return (
    <Button {...button} variant={variant} size="small" onClick={press}>
      <CopiedMark copied={copied} />
      {copied ? (copiedLabel ?? texts.copied) : (label ?? texts.copy)}
    </Button>
  )
}
