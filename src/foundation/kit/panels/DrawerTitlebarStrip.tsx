import { classes } from '../classes'

/** Tops every full-height drawer and panel: room for the window controls that the desktop host draws there, none elsewhere. */
export function DrawerTitlebarStrip({ className }: { className?: string }) {
  return <div aria-hidden="true" className={classes('drawer-wc-strip', className)} />
}
