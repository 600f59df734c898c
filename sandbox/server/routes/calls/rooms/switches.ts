import { defineSwitch } from '../../../trouble/switch'

/** How the voices of calls travel that begin from now on; at first from device to device. */
export const setCallMedia = defineSwitch<'mesh' | 'media server'>('calls/media')
