/*
 * Builds the page's password bridge from seven parts, each forwarded to the process under its own
 * dotted name: `part('vault')` is typed as the bridge's vault and reaches 'password.vault'.
 */
import type { PasswordBridge } from '~/platform/bridge/namespaces/desktop/passwords'
import type { PageMembers } from '../../page/members'
import { inProcess } from '../../page/process'

const part = <Name extends keyof PasswordBridge>(name: Name) => inProcess<PasswordBridge[Name]>(`password.${name}`)

export const members: PageMembers = () => ({
  password: {
    vault: part('vault'),
    pin: part('pin'),
    entries: part('entries'),
    permissions: part('permissions'),
    principals: part('principals'),
    audit: part('audit'),
    folders: part('folders'),
  },
})
