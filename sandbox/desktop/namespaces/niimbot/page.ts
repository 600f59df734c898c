/*
 * Gives the page the niimbot template-change subscription, taken straight from the process, and
 * nothing else.
 */
import type { NiimbotBridge } from '~/platform/bridge/namespaces/desktop/devices'
import type { PageMembers } from '../../page/members'
import { inProcess } from '../../page/process'

const { onTemplatesChanged } = inProcess<NiimbotBridge>('niimbot')

export const members: PageMembers = () => ({ niimbot: { onTemplatesChanged } })
