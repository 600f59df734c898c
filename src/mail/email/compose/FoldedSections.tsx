/*
 * Provides the two foldable parts of the compose sheet: an account's header or signature with a
 * preview, and the quoted original with a field to edit it. Each starts folded and remembers by
 * itself whether it is open, while the text and the choice to include it belong to the caller and
 * change through callbacks. Both use the same toggle button.
 */
import { ChevronDown, ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { BlockPreview } from '../signature/BlockPreview'

/**
 * Holds no state: it is told whether the section is open and asks for the opposite.
 * `aria-expanded` tells screen readers what the direction of the chevron shows.
 */
function FoldToggle({ label, isOpen, onChange }: { label: string; isOpen: boolean; onChange(isOpen: boolean): void }) {
  const Chevron = isOpen ? ChevronDown : ChevronRight
  return (
    <Button variant="plain" size="small" icon={<Chevron size={14} />} aria-expanded={isOpen} onClick={() => onChange(!isOpen)}>
      {label}
    </Button>
  )
}

interface BlockSectionProps {
  name: '머리글' | '서명'
  html: string
  isIncluded: boolean
  onInclude(isIncluded: boolean): void
}

/** Whether the account's header or signature goes with the mail. */
export function BlockSection({ name, html, isIncluded, onInclude }: BlockSectionProps) {
  // Outlasts the checkbox: unticking hides the toggle and the preview, which needs both flags, and
  // ticking again brings an opened preview back.
  const [isOpen, setOpen] = useState(false)
  return (
    <div>
      <div className="flex min-h-9 items-center gap-2 text-small">
        <Checkbox label={`${name} 포함`} checked={isIncluded} onChange={onInclude} />
        {isIncluded && <FoldToggle label="미리보기" isOpen={isOpen} onChange={setOpen} />}
      </div>
      {isIncluded && isOpen && <BlockPreview html={html} label={`${name} 미리보기`} />}
    </div>
  )
}

interface QuotedSectionProps {
  label: string
  quoted: string
  onChange(quoted: string): void
}

/** The text of the mail that is answered or forwarded, which can be shortened or left out. */
export function QuotedSection({ label, quoted, onChange }: QuotedSectionProps) {
  // The compose sheet renders this section just while there is quoted text. So the button, like
  // deleting the last character by hand, makes the whole section go, and this state with it.
  const [isOpen, setOpen] = useState(false)
  return (
    <div>
      <div className="-mx-2.5 flex min-h-9 items-center justify-between">
        <FoldToggle label={label} isOpen={isOpen} onChange={setOpen} />
        {isOpen && (
          <Button variant="plain" size="small" onClick={() => onChange('')}>
            원문 빼고 보내기
          </Button>
        )}
      </div>
      {isOpen && (
        <TextArea aria-label={label} rows={6} className="pb-2" value={quoted} onChange={(event) => onChange(event.target.value)} />
      )}
    </div>
  )
}
