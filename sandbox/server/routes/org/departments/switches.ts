import { defineSwitch } from '../../../trouble/switch'

/** In "shadow" mode messages are matched and logged, but nobody is told. */
export type RoutingMode = 'on' | 'shadow' | 'off'

export const setRouting = defineSwitch<{ mode: RoutingMode }>('departments/routing')
