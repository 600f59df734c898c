import { classes } from '../classes'

/** A grey bar in the shape of what will stand there: give it size and radius. Only for the start of the app and of a dashboard. */
export function Skeleton({ className }: { className?: string }) {
  return <div aria-hidden="true" className={classes('skeleton', className ?? 'h-3 rounded-6')} />
}
