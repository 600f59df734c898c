import type { SshBridge } from '~/platform/bridge/namespaces/desktop/ssh'
import type { PageMembers } from '../../page/members'
import { inProcess } from '../../page/process'

export const members: PageMembers = () => ({ ssh: inProcess<SshBridge>('ssh') })
