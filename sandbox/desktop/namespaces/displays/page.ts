import type { PageMembers } from '../../page/members'
import { inProcess, listen } from '../../page/process'

const host = inProcess<{ announce(): Promise<void> }>('displays')

/** The company hears whether this window is a meeting room's screen, and under which name. */
export const members: PageMembers = ({ saveSettings }) => {
  listen('session', () => void host.announce())
  void host.announce()
  return {
    async saveSettings(patch) {
      const saved = await saveSettings(patch)
      await host.announce()
      return saved
    },
  }
}
