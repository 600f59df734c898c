import type { ReactNode } from 'react'

/** One step before the vault is open, in the middle of its place. A dialog is frame enough. */
export function VaultCard({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="in-[[role=dialog]]:p-0! flex h-full overflow-y-auto p-5 narrow:p-4">
      <section
        aria-label={label}
        className="in-[[role=dialog]]:border-0 m-auto flex w-full max-w-105 flex-col gap-4 rounded-12 border border-line in-[[role=dialog]]:p-0 p-5"
      >
        {children}
      </section>
    </div>
  )
}
