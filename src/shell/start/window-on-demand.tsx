import type { ComponentType } from 'react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { BootSplashBrand } from '../about/BootSplashBrand'

/** A screen that fills the window: the splash stays until its code is there. */
export const windowOnDemand = <Props extends object>(load: () => Promise<ComponentType<Props>>) =>
  onDemand(load, 'view', <BootSplashBrand />)
