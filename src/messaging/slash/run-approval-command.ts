import { openPluginWith } from '~/foundation/plugins/open-plugin'
import { parseApprovalSlash } from './approval-command'

/** Opens the approval tool, which takes from there. Submitting a draft stays with the user. */
export function runApprovalCommand(command: string): void {
  const { mode, text } = parseApprovalSlash(command)
  openPluginWith('approval', mode === 'draft' ? { aiText: text } : { openBox: 'pending' })
}
