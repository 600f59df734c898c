/*
 * Takes a name and an address for a server and hands the finished entry to its parent. What was
 * typed is judged on submit by `newTenant`, which gives either an entry or an error to show under
 * the fields. The form stores nothing itself; keeping the new server is up to `onAdd`.
 */
import { type SubmitEvent, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { newTenant, type TenantEntry } from './tenants'

interface AddTenantFormProps {
  /** The servers already in the list. */
  known: TenantEntry[]
  onAdd(tenant: TenantEntry): void
  onCancel(): void
}

const field = 'field h-10 w-full px-3 text-reading narrow:h-11 narrow:text-[16px]'

export function AddTenantForm({ known, onAdd, onCancel }: AddTenantFormProps) {
  const [name, setName] = useState('')
  const [address, setAddress] = useState('')
  // Empty for no error. Typing doesn't clear it: the text stays until another failed submit
  // replaces it or the form goes away.
  const [error, setError] = useState('')

  function submit(event: SubmitEvent) {
    // Otherwise the browser would send the form itself and load the page anew.
    event.preventDefault()
    // The form is `noValidate`, so the browser doesn't hold back an address it dislikes, and
    // whatever was typed gets here.
    const tenant = newTenant(name, address, known)
    if ('error' in tenant) setError(tenant.error)
    else onAdd(tenant)
  }

  return (
    <form onSubmit={submit} noValidate className="mt-6" aria-labelledby="add-tenant">
      <h2 id="add-tenant" className="font-semibold text-base text-ink">
        새 서버 추가
      </h2>
      <input
        autoFocus
        value={name}
        onChange={(event) => setName(event.target.value)}
        placeholder="회사·서비스 이름 (예: 우리회사)"
        aria-label="회사·서비스 이름"
        className={`${field} mt-2.5`}
      />
      <input
        type="url"
        value={address}
        onChange={(event) => setAddress(event.target.value)}
        placeholder="https://chat.example.com"
        aria-label="서버 주소"
        aria-describedby={error ? 'add-tenant-error' : undefined}
        className={`${field} mt-2`}
      />
      {error && (
        <p id="add-tenant-error" role="alert" className="mt-2 text-rose-700 text-small">
          {error}
        </p>
      )}
      <div className="mt-4 flex justify-end gap-2">
        <Button onClick={onCancel}>취소</Button>
        <Button type="submit" variant="primary" disabled={!name.trim() || !address.trim()}>
          추가
        </Button>
      </div>
    </form>
  )
}
