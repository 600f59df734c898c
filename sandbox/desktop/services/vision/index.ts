/*
 * Offers the roadmap's native calls, which share one folder and one flag. Installing makes the
 * folder and starts collecting; writing state or results needs that first, while polling and
 * reading the audit answer with empty lists without it.
 */
import type { Fields } from '../../../server/request-fields'
import type { Desktop, Service } from '../../process/desktop'
import { type AgentFolder, createAgentFolder } from './agent-folder'
import { claudeChat } from './claude-chat'

/** The roadmap's native part: the folder for other programs, and the way to the company's language model. */
export function service(desktop: Desktop): Service {
  // The promise is kept rather than the folder, so two installs at the same time share one.
  let folder: Promise<AgentFolder> | undefined
  let isCollecting = false
  desktop.onForgetUser(() => {
    // A folder that is still being made is removed as soon as it exists.
    void folder?.then((made) => made.remove())
    folder = undefined
    isCollecting = false
  })

  async function installed(): Promise<AgentFolder> {
    if (!folder) throw new Error('agent.install comes first')
    return folder
  }

  return {
    async 'agent.install'() {
      folder ??= createAgentFolder()
      isCollecting = true
      return { base_dir: (await folder).path }
    },
    'agent.write-state': async (state: string) => (await installed()).writeState(state),
    'agent.poll-commands': async () => ({ commands: isCollecting ? await (await installed()).takeCommands() : [] }),
    'agent.write-result': async ({ id, result }: { id: string; result: Fields }) => (await installed()).writeResult(id, result),
    'agent.uninstall'() {
      // The folder stays, so its audit can still be read, and waiting commands are collected after
      // the next install.
      isCollecting = false
    },
    // The total counts the whole log, not just the entries returned.
    async 'agent.read-audit'({ lines }: { lines: number }) {
      const entries = folder ? await (await folder).audit() : []
      return { ok: true, lines: entries.slice(-lines), total: entries.length }
    },
    'ai.claude-chat': claudeChat(desktop),
  }
}
