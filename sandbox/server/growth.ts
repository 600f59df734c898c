import { defineSwitch } from './trouble/switch'

/**
 * Starts the world afresh, as a company of 500 people with years behind it. Turn it before anybody signs in. What a tool
 * would have by then, its family of routes adds with `onGrowth`.
 */
export const growCompany = defineSwitch('company/grow')
