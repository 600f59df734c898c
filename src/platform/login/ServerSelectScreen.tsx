/*
 * Shows the list of servers until one is selected, then the login panel for it, with a passing
 * alert above either. The children change nothing themselves but report through callbacks, and
 * this screen holds the selection, the alert and the custom servers. Built-in servers are joined
 * to the custom ones only for display.
 */
import { CircleAlert } from 'lucide-react'
import { useEffect, useState } from 'react'
import { isDesktopHost } from '~/platform/bridge/host'
import { TenantList } from './TenantList'
import { TenantLoginPanel } from './TenantLoginPanel'
import { builtinTenants, loadCustomTenants, saveCustomTenants, type TenantEntry } from './tenants'

const alertMs = 4000

interface ServerSelectScreenProps {
  /** Somebody has signed in on this device. */
  onDone(): void
}

/** Where people pick their company's server and sign in to it. */
export function ServerSelectScreen({ onDone }: ServerSelectScreenProps) {
  // The function itself is passed, not its result, so the saved list is loaded for the first
  // render and not again at each later one.
  const [customTenants, setCustomTenants] = useState(loadCustomTenants)
  // Null shows the list. The panel is keyed by the server's id, so another server gets a panel
  // with fresh state.
  const [selected, setSelected] = useState<TenantEntry | null>(null)
  // An object, so that the same text shown again is shown for its whole time again.
  const [alert, setAlert] = useState({ text: '' })

  // The cleanup stops the timer of the alert before. Without it, an alert raised 3 seconds after
  // another would vanish after 1 second instead of 4.
  useEffect(() => {
    // Clearing the alert also sets a new object and so runs this effect again; without this
    // return, it would start a timer every 4 seconds without end.
    if (!alert.text) return
    const timer = setTimeout(() => setAlert({ text: '' }), alertMs)
    return () => clearTimeout(timer)
  }, [alert])

  // Takes the complete list of custom servers and changes state and saved copy together. Built-in
  // ones must stay out, or they would appear twice in the list. Removal compares by identity, so
  // it needs the very object that the list was given.
  function keepTenants(tenants: TenantEntry[]) {
    setCustomTenants(tenants)
    saveCustomTenants(tenants)
  }

  return (
    <div className={isDesktopHost ? 'h-full bg-frame [-webkit-app-region:drag]' : 'h-full bg-frame'}>
      <div className="flex h-full flex-col overflow-y-auto pt-[max(28px,var(--spacing-safe-top))]">
        <main className="mx-auto w-full max-w-90 px-5 pt-[clamp(24px,18vh,200px)] pb-10 [-webkit-app-region:no-drag]">
          <header className="mb-9 text-center">
            <span
              aria-hidden="true"
              className="mx-auto grid size-12 place-items-center rounded-12 bg-accent font-bold text-[24px] text-white"
            >
              P
            </span>
            <h1 className="mt-3.5 text-display text-ink">Parlora</h1>
            <p className="text-muted">Brevant Messenger</p>
          </header>
          {selected ? (
            <TenantLoginPanel
              key={selected.id}
              tenant={selected}
              onBack={() => {
                setSelected(null)
                // An alert about the server just left would otherwise stand over the list for the
                // rest of its time.
                setAlert({ text: '' })
              }}
              onAlert={(text) => setAlert({ text })}
              onDone={onDone}
            />
          ) : (
            <TenantList
              tenants={[...builtinTenants, ...customTenants]}
              onSelect={setSelected}
              onAdd={(tenant) => {
                keepTenants([...customTenants, tenant])
                // Leads straight on to the login, without a return to the list.
                setSelected(tenant)
              }}
              onRemove={(tenant) => keepTenants(customTenants.filter((kept) => kept !== tenant))}
            />
          )}
        </main>
        <footer className="mt-auto pb-[max(20px,var(--spacing-safe-bottom))] text-center text-muted text-small">
          주식회사 Brevant · Parlora
        </footer>
      </div>
      {alert.text && (
        <div className="pointer-events-none fixed inset-x-5 bottom-14 flex justify-center">
          <div
            role="alert"
            className="flex max-w-80 animate-[row-in_0.2s_var(--ease-move)_backwards] items-center gap-2 rounded-8 bg-rose-600 px-3.5 py-2.5 font-medium text-white shadow-3"
          >
            <CircleAlert size={16} />
            {alert.text}
          </div>
        </div>
      )}
    </div>
  )
}
