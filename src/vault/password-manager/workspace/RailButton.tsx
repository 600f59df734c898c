import type { ComponentProps, ReactNode } from 'react'
import { ListRow } from '~/foundation/kit/lists/ListRow'

/** What stands at the foot of the rail. */
export function RailButton({ icon, children, ...button }: Omit<ComponentProps<typeof ListRow>, 'title'> & { icon: ReactNode }) {
  return <ListRow {...button} startElement={icon} title={children} className="shrink-0 @max-xl:w-auto" />
}
