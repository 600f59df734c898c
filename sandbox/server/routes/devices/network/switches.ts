import { defineSwitch } from '../../../trouble/switch'

/** Puts a device at every free address of the office. */
export const crowdOffice = defineSwitch('office/crowd')
