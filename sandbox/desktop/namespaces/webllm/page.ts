/*
 * Hands the page the host's `webllm` members unchanged.
 */
import type { PageMembers } from '../../page/members'
import { inProcess } from '../../page/process'

export const members: PageMembers = () => ({ webllm: inProcess('webllm') })
