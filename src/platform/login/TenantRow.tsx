/*
 * Shows one server as a button that selects it, with a second button that removes it unless it is
 * builtin. The two are siblings in the list item, because HTML allows no button inside another and
 * a click on remove must not also select. The remove button is positioned over the row, and an
 * empty span inside the row keeps the space under it free.
 */
import { ChevronRight, X } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { TenantBadge } from './TenantBadge'
import type { TenantEntry } from './tenants'

interface TenantRowProps {
  tenant: TenantEntry
  onSelect(): void
  onRemove(): void
}

export function TenantRow({ tenant, onSelect, onRemove }: TenantRowProps) {
  return (
    <li className="group has-row-controls relative">
      <button
        type="button"
        onClick={onSelect}
        className="flex h-14 w-full items-center gap-3 rounded-8 border border-line bg-sheet pr-3.5 pl-3 text-left transition-colors group-focus-within:border-accent-line group-hover:border-accent-line"
      >
        <TenantBadge tenant={tenant} />
        {!tenant.builtin && <span className="w-7.5 shrink-0" />}
        <ChevronRight size={16} className="text-muted" />
      </button>
      {!tenant.builtin && (
        <IconButton label="이 서버 제거" onClick={onRemove} className="absolute! inset-y-0 right-10 my-auto row-control">
          <X />
        </IconButton>
      )}
    </li>
  )
}
