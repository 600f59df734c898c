import { ArrowLeft } from 'lucide-react'
import { useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { useNarrowerThan } from '~/foundation/kit/page/element-width'
import { ListDetail } from '~/foundation/kit/page/ListDetail'
import { UnderlinedTabs } from '~/foundation/kit/tabs/UnderlinedTabs'
import type { PluginContext } from '~/foundation/plugins/context'
import { useOpeningArgument } from '~/foundation/plugins/open-plugin'
import { fieldsOf, numberOf, textOf } from '~/platform/bridge/json-fields'
import { SshNewConnectionModal } from './connection/SshNewConnectionModal'
import { SshEmptyState } from './hosts/SshEmptyState'
import { SshHostDetail } from './hosts/SshHostDetail'
import { SshHostList } from './hosts/SshHostList'
import { SshCommandRecords } from './records/SshCommandRecords'
import { useSshTerminal } from './use-ssh-terminal'

const tabs = [
  { key: 'detail', label: '상세' },
  { key: 'records', label: '기록·분석' },
] as const

const listWidth = 280
const detailMinWidth = 420

export function SshTerminalView({ ctx }: { ctx: PluginContext }) {
  const [frame, isStacked] = useNarrowerThan(listWidth + detailMinWidth)
  const terminal = useSshTerminal(ctx, isStacked)
  const [tab, setTab] = useState<(typeof tabs)[number]['key']>('detail')

  useOpeningArgument('ssh-terminal', (arg) => {
    const { host, port, user } = fieldsOf(arg)
    if (textOf(host)) terminal.openDialog({ host: textOf(host), port: numberOf(port), user: textOf(user) })
  })

  const { hosts, selected } = terminal
  const openDialog = () => terminal.openDialog()
  const backToList = () => terminal.select(null)

  return (
    <div ref={frame} className="flex h-full">
      <ListDetail
        sideWidth={listWidth}
        stacked={isStacked}
        list={<SshHostList hosts={hosts} selectedId={selected?.id} onSelect={terminal.select} onAdd={openDialog} />}
        placeholder={hosts.data && <SshEmptyState hasHosts={hosts.data.length > 0} onAdd={openDialog} />}
        onClose={() => isStacked && backToList()}
        detail={
          selected && (
            <section aria-label={selected.name} className="flex h-full min-h-0 flex-col">
              <div className="flex shrink-0 items-center gap-2 border-line border-b px-5">
                {isStacked && (
                  <IconButton label="목록으로" onClick={backToList}>
                    <ArrowLeft />
                  </IconButton>
                )}
                <UnderlinedTabs label={selected.name} items={tabs} selected={tab} onSelect={setTab} />
              </div>
              <div className="min-h-0 flex-1 overflow-y-auto">
                {tab === 'detail' ? (
                  <SshHostDetail
                    key={selected.id}
                    host={selected}
                    isConnecting={terminal.isConnecting}
                    onConnect={() => void terminal.connectSaved(selected)}
                    onChange={(change) => terminal.change(selected.id, change)}
                    onDelete={() => void terminal.remove(selected)}
                  />
                ) : (
                  <SshCommandRecords ctx={ctx} host={selected} />
                )}
              </div>
            </section>
          )
        }
      />
      {terminal.dialog && (
        <SshNewConnectionModal
          key={JSON.stringify(terminal.dialog)}
          start={terminal.dialog}
          onSubmit={(request) => void terminal.addAndConnect(request)}
          onClose={() => terminal.closeDialog()}
        />
      )}
    </div>
  )
}
