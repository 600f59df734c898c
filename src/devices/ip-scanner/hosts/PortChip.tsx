import { ExternalLink, SquareTerminal } from 'lucide-react'
import type { ReactNode } from 'react'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { openPluginWith } from '~/foundation/plugins/open-plugin'
import type { OpenPort } from '../store/records'
import { webAddressOfPort } from './ports'

const sshPort = 22

/** An open port; a button where something here can connect to it. */
export function PortChip({ ip, open }: { ip: string; open: OpenPort }) {
  const { port, service } = open
  const text: ReactNode = (
    <>
      <b className="font-semibold">{port}</b> {service}
    </>
  )
  const address = webAddressOfPort(ip, port)
  if (address) {
    return (
      <Tag tone="indigo" {...tooltip(`${address} 열기`)} onClick={() => void api.openExternal(address)}>
        {text}
        <ExternalLink size={12} />
      </Tag>
    )
  }
  if (port === sshPort) {
    return (
      <Tag tone="indigo" {...tooltip(`${ip}:${port} SSH 연결`)} onClick={() => openPluginWith('ssh-terminal', { host: ip, port })}>
        {text}
        <SquareTerminal size={12} />
      </Tag>
    )
  }
  return <Tag {...tooltip(service ? `${port} · ${service}` : `${port}`)}>{text}</Tag>
}
