import { useState } from 'react'
import { useDebouncedCall } from '~/foundation/async/pacing/debounce'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { hostPart } from '~/platform/bridge/host-part'
import { listOf } from '~/platform/bridge/json-fields'
import type { RecordingConfig, SshServer } from '~/platform/bridge/namespaces/desktop/ssh'
import { readCommandRecord } from '~/platform/bridge/tool-records/ssh'
import { sessionChanged } from '../connection/when-connected'
import { isSameAddress, type SshAddress } from '../hosts/addresses'

export const mostRecords = 300
/** Commands often come several at once. */
const refreshAfterMs = 350

const readRecords = listOf(readCommandRecord)

interface RecordQuery extends SshServer {
  text: string
  onlyFailures: boolean
}

async function queryRecords({ host, port, text, onlyFailures }: RecordQuery) {
  const { recordings } = hostPart('ssh')
  const filter = { host, port, text: text || undefined, onlyFailures: onlyFailures || undefined, limit: mostRecords }
  const [{ records, truncatedScan = false }, stats] = await Promise.all([recordings.query(filter), recordings.stats({ host, port })])
  return { host, port, records: readRecords(records), truncatedScan, stats }
}

/** With the id of an open session there, as this user. */
async function findSession({ host, port, user }: SshAddress) {
  const address = { host, port, user }
  const sessions = await hostPart('ssh').listSessions()
  const open = sessions.find((session) => isSameAddress(session, address) && session.state === 'connected')
  return { address, id: open?.id ?? null }
}

const staysAsItWas = { keepPrevious: true }

/** What ran on one server, narrowed down by a search, and what can be done about it. */
export function useCommandRecords(ctx: PluginContext, { host, port, user }: SshAddress) {
  const [search, setSearch] = useState('')
  const [onlyFailures, setOnlyFailures] = useState(false)
  const query = { host, port, user, text: search.trim(), onlyFailures }
  const found = useLoad(query, queryRecords, { ...staysAsItWas, onFailure: (failure) => ctx.log.warn('rec query failed', failure) })
  const session = useLoad(query, findSession, staysAsItWas)
  const config = useLoad(query, () => hostPart('ssh').recordings.config.get(), staysAsItWas)

  const isHere = (event: SshServer) => event.host === host && event.port === port
  const refreshSoon = useDebouncedCall(() => found.refresh(), refreshAfterMs)
  const follow = (event: SshServer) => {
    if (isHere(event)) refreshSoon()
  }
  useSubscription(api.ssh?.onCommand, follow)
  useSubscription(api.ssh?.onCommandAnalysis, follow)
  // The host may still be closing a session whose window has gone.
  const findSessionSoon = useDebouncedCall(() => session.refresh(), refreshAfterMs)
  useSubscription(sessionChanged.listen, (event) => isHere(event) && findSessionSoon())

  const analyze = useAction(
    async (id: string) => {
      await hostPart('ssh').recordings.analyze({ host, port, id })
      await found.refresh()
    },
    { keyOf: (id) => id, onFailure: (failure) => ctx.notify(`분석 실패: ${errorMessage(failure)}`, 'error') },
  )

  async function changeConfig(change: Partial<RecordingConfig>): Promise<void> {
    try {
      config.setData(await hostPart('ssh').recordings.config.set(change))
    } catch (failure) {
      // The switch stays as it was, which says enough.
      ctx.log.warn('recording config', failure)
    }
  }

  return {
    search,
    setSearch,
    onlyFailures,
    setOnlyFailures,
    found,
    /** Of this server only: another one's stay until its own have come. */
    shown: found.data && isHere(found.data) ? found.data : undefined,
    /** A command must not run on the server, or as the user, that was chosen before. */
    sessionId: session.data && isSameAddress(session.data.address, { host, port, user }) ? session.data.id : null,
    findSessionAgain: session.refresh,
    config: config.data,
    changeConfig,
    analyze,
  }
}
