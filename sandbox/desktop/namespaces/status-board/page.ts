/*
 * Hands the page the host's event for a changed day of the status board, made required here
 * because the host provides it.
 */
import type { Bridge } from '~/platform/bridge/bridge'
import type { PageMembers } from '../../page/members'
import { inProcess } from '../../page/process'

const host = inProcess<Required<Pick<Bridge, 'onStatusUpdated'>>>('statusBoard')

export const members: PageMembers = () => ({ onStatusUpdated: host.onStatusUpdated })
