/*
 * Draws one contact of the address book as a selectable row with its actions. The row holds no
 * state: the selection comes in as a prop, and each press goes out through a callback without
 * arguments, so the parent has to bind the contact. Whether a contact is still pending decides
 * both the approve button and the mark beside the name.
 */
import { Pencil, Star, Trash2 } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { classes } from '~/foundation/kit/classes'
import { RowControls } from '~/foundation/kit/lists/RowControls'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { isDesktopHost } from '~/platform/bridge/host'
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import { isPending } from './contacts'

interface ContactRowProps {
  contact: ContactRecord
  isSelected: boolean
  onToggle(): void
  /**
   * Can be called only for a pending contact on the desktop host, since the button is not rendered
   * otherwise.
   */
  onApprove(): void
  onEdit(): void
  onDelete(): void
}

/**
 * The contact's text is the checkbox's label, while the buttons stand beside the checkbox and not
 * inside it, so pressing them does not toggle the selection.
 */
export function ContactRow({ contact, isSelected, onToggle, onApprove, onEdit, onDelete }: ContactRowProps) {
  return (
    <div className={classes('has-row-controls flex items-center gap-1.5 rounded-6 px-2', isSelected ? 'bg-accent-tint' : 'hover:bg-hover')}>
      <Checkbox
        className="min-w-0 flex-1 gap-3 py-1.5"
        checked={isSelected}
        onChange={onToggle}
        label={<ContactLines contact={contact} />}
      />
      {isPending(contact) && isDesktopHost && (
        <Button size="small" {...tooltip('이 주소를 검증된 주소록으로 승인')} onClick={onApprove}>
          승인
        </Button>
      )}
      <RowControls>
        <IconButton label="수정" size="small" onClick={onEdit}>
          <Pencil />
        </IconButton>
        <IconButton label="삭제" size="small" onClick={onDelete}>
          <Trash2 />
        </IconButton>
      </RowControls>
    </div>
  )
}

/**
 * A pending contact gets the amber tag, and only one that isn't pending can get the star, so the
 * two never show together. A contact without a name shows its email in the first line as well as
 * in the second. Empty parts are left out there: with a company but no department it reads "email
 * · company", with no separator left over.
 */
function ContactLines({ contact }: { contact: ContactRecord }) {
  const { name, email, company, department, source } = contact
  return (
    <span className="min-w-0">
      <span className="flex items-center gap-1.5">
        <span className="truncate font-medium text-ink">{name || email}</span>
        {isPending(contact) ? (
          <Tag tone="amber" {...tooltip('받은 메일에서 자동 수집됨 — 아직 승인되지 않은 주소')}>
            미승인
          </Tag>
        ) : (
          source === 'auto' && <Star size={12} role="img" aria-label="자주 연락" {...tooltip('자주 연락')} className="text-faint" />
        )}
      </span>
      <span className="block truncate text-muted text-small">{[email, company, department].filter(Boolean).join(' · ')}</span>
    </span>
  )
}
