/*
 * Loads the route modules from each subsystem's folder under `routes/`.
 */
import type { RouteModule } from './context'
import { loadBySubsystem } from './find-modules'

export const routeFamilies = () => loadBySubsystem<RouteModule>(new URL('./routes/', import.meta.url))
