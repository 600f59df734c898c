import { Fragment } from 'react'
import { classes } from '~/foundation/kit/classes'
import { Caption, smallCapitals } from '../Caption'
import { Inline } from './inline'
import type { BlockOf } from './records'

export function ListBlock({ items, ordered }: BlockOf<'list'>) {
  const List = ordered ? 'ol' : 'ul'
  return (
    <List className="flex flex-col gap-1">
      {items.map((item, index) => (
        <li key={index} className="flex gap-2">
          <span aria-hidden="true" className="shrink-0 font-mono text-muted">
            {ordered ? `${index + 1}.` : '·'}
          </span>
          <span className="min-w-0">
            <Inline text={item} />
          </span>
        </li>
      ))}
    </List>
  )
}

export function KeyValueBlock({ items }: BlockOf<'kvList'>) {
  return (
    <dl className="grid grid-cols-[120px_minmax(0,1fr)] items-baseline gap-x-3 gap-y-1.5">
      {items.map(({ k, v }, index) => (
        <Fragment key={index}>
          <dt className={smallCapitals}>{k}</dt>
          <dd>
            <Inline text={v} />
          </dd>
        </Fragment>
      ))}
    </dl>
  )
}

export function MetricsBlock({ items }: BlockOf<'metricRow'>) {
  return (
    <div className="grid grid-cols-2 gap-3 md:grid-cols-3">
      {items.map(({ value, label, sub }, index) => (
        <div key={index} className="rounded-8 border border-line p-3">
          <p className="font-semibold text-[24px] text-ink tabular-nums leading-8 tracking-[-0.02em]">{value}</p>
          <p className="text-soft">{label}</p>
          {sub && <p className="text-muted text-small">{sub}</p>}
        </div>
      ))}
    </div>
  )
}

export function TagsBlock({ items }: BlockOf<'tags'>) {
  return (
    <ul className="flex flex-wrap gap-1.5">
      {items.map((item, index) => (
        <li key={index} className="rounded-4 bg-slate-100 px-2 py-0.5 text-slate-700 text-small">
          {item}
        </li>
      ))}
    </ul>
  )
}

const wideColumns: Record<number, string> = { 2: 'lg:grid-cols-2', 4: 'lg:grid-cols-4' }

export function CardsBlock({ items, columns }: BlockOf<'cards'>) {
  return (
    <div className={classes('grid grid-cols-1 gap-3 sm:grid-cols-2', wideColumns[columns] ?? 'lg:grid-cols-3')}>
      {items.map(({ title, body, meta }, index) => (
        <div key={index} className="flex flex-col gap-1 rounded-8 border border-line p-3">
          <p className="font-semibold text-ink">{title}</p>
          <p className="flex-1 text-[12.5px] text-soft">
            <Inline text={body} />
          </p>
          <Caption text={meta} />
        </div>
      ))}
    </div>
  )
}
