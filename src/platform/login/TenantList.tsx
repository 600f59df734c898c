/*
 * Shows the servers as rows, and below them either a button or the form that adds another. The
 * parent owns the list: choosing, adding and removing are passed up to it, and the rows follow the
 * tenants it hands back.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { AddTenantForm } from './AddTenantForm'
import { TenantRow } from './TenantRow'
import type { TenantEntry } from './tenants'

interface TenantListProps {
  tenants: TenantEntry[]
  onSelect(tenant: TenantEntry): void
  onAdd(tenant: TenantEntry): void
  /**
   * Never called for a builtin server, since its row has no remove button.
   */
  onRemove(tenant: TenantEntry): void
}

export function TenantList({ tenants, onSelect, onAdd, onRemove }: TenantListProps) {
  // Decides which of the two stands below the list; in here only the form's onCancel sets it back
  // to false.
  const [adding, setAdding] = useState(false)
  return (
    <section aria-labelledby="tenants">
      <h2 id="tenants" className="font-medium text-small text-soft">
        로그인할 회사·서비스
      </h2>
      <ul className="mt-2.5 grid gap-2">
        {tenants.map((tenant) => (
          <TenantRow key={tenant.id} tenant={tenant} onSelect={() => onSelect(tenant)} onRemove={() => onRemove(tenant)} />
        ))}
      </ul>
      {adding ? (
        <AddTenantForm known={tenants} onAdd={onAdd} onCancel={() => setAdding(false)} />
      ) : (
        <button
          type="button"
          onClick={() => setAdding(true)}
          className="mt-2 flex h-11 w-full items-center justify-center gap-2 rounded-8 border border-slate-400 border-dashed text-soft transition-colors hover:bg-hover active:bg-press"
        >
          <Plus size={16} />
          다른 서버 추가
        </button>
      )}
    </section>
  )
}
