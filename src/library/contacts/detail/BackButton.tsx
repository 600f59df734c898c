/*
 * An icon-only back button; the label names it, and the caller decides where it leads.
 */
import { ArrowLeft } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'

export function BackButton({ onClick }: { onClick(): void }) {
  return (
    <IconButton label="돌아가기" className="-ml-2" onClick={onClick}>
      <ArrowLeft />
    </IconButton>
  )
}
