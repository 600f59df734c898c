import { useAppStore } from '~/foundation/store/app-store'
import { parseApprovalSlash } from './approval-command'

/** Opens the approval tool, which takes from there. Submitting a draft stays with the user. */
export function runApprovalCommand(command: string): void {
  const { mode, text } = parseApprovalSlash(command)
  const { setPluginInitArg, setCurrentPlugin } = useAppStore.getState()
  setPluginInitArg({ plugin_id: 'approval', arg: mode === 'draft' ? { aiText: text } : { openBox: 'pending' } })
  setCurrentPlugin('approval')
}
