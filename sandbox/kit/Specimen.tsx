import type { ReactNode } from 'react'

interface SectionProps {
  id: string
  title: string
  children: ReactNode
}

export function Section({ id, title, children }: SectionProps) {
  return (
    <section id={id} className="scroll-mt-6">
      <h2 className="mb-3 text-heading text-ink">{title}</h2>
      <div className="grid grid-cols-1 gap-3 lg:grid-cols-2">{children}</div>
    </section>
  )
}

interface SpecimenProps {
  /** The name to import. */
  name: string
  /** The file below `~/foundation/`, when the kit has none of that name. */
  from?: string
  /** When to take it. */
  note: string
  /** Takes the whole width. */
  wide?: boolean
  /** Fills a box of this height to its edges, as a page fills the sheet. */
  height?: number
  children: ReactNode
}

const kitFiles = Object.keys(import.meta.glob('../../src/foundation/kit/*/*.tsx'))

function kitFileOf(name: string): string {
  return kitFiles.find((file) => file.endsWith(`/${name}.tsx`))?.replace(/^.*foundation\/|\.tsx$/g, '') ?? 'kit'
}

/** One piece with its name, its use and its states. */
export function Specimen({ name, from = kitFileOf(name), note, wide = false, height, children }: SpecimenProps) {
  return (
    <article className={`min-w-0 rounded-8 border border-line bg-sheet ${wide ? 'lg:col-span-2' : ''}`}>
      <header className="border-line border-b px-4 py-2.5">
        <div className="flex flex-wrap items-baseline gap-x-2">
          <h3 className="font-semibold text-ink">{name}</h3>
          <code className="text-muted text-small">~/foundation/{from}</code>
        </div>
        <p className="text-small text-soft">{note}</p>
      </header>
      <div className={height ? 'overflow-hidden rounded-b-8' : 'p-4'} style={{ height }}>
        {children}
      </div>
    </article>
  )
}

export function Row({ children }: { children: ReactNode }) {
  return <div className="flex flex-wrap items-center gap-2 not-last:mb-3">{children}</div>
}
