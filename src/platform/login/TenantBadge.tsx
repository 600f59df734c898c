/*
 * Lays out one server as two sibling spans in a fragment, so the caller's element must be the flex
 * row that sets their gap. The name and host are cut off when they run too long, and their titles
 * keep the full name and the full stored address. The initial is hidden from screen readers, which
 * get the name from the text beside it.
 */
import { classes } from '~/foundation/kit/classes'
import { type TenantEntry, tenantHost, tenantInitial } from './tenants'

/** A server's initial, name and host, as its row and its login panel show them. */
export function TenantBadge({ tenant }: { tenant: TenantEntry }) {
  return (
    <>
      <span
        aria-hidden="true"
        className={classes(
          'grid size-9 shrink-0 place-items-center rounded-8 font-semibold text-base',
          tenant.builtin ? 'bg-avatar text-avatar-ink' : 'bg-well text-soft',
        )}
      >
        {tenantInitial(tenant.name)}
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate font-semibold text-ink text-reading leading-5" title={tenant.name}>
          {tenant.name}
        </span>
        <span className="block truncate text-muted text-small leading-4" title={tenant.url}>
          {tenantHost(tenant.url)}
        </span>
      </span>
    </>
  )
}
