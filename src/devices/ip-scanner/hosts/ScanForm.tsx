import { Network, Search } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextField } from '~/foundation/kit/fields/TextField'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { ScanProgress } from '../scanner-service'

interface ScanFormProps {
  prefix: string
  isScanning: boolean
  progress: ScanProgress
  onPrefixChange(prefix: string): void
  onScan(): void
  onDiscover(): void
}

const discoverHint = 'ONVIF/mDNS 멀티캐스트로 같은 네트워크의 카메라·장치를 IP 대역과 무관하게 찾습니다'

export function ScanForm({ prefix, isScanning, progress, onPrefixChange, onScan, onDiscover }: ScanFormProps) {
  return (
    <div className="flex flex-wrap items-center gap-2">
      <TextField
        aria-label="서브넷 prefix"
        placeholder="서브넷 prefix (예: 192.168.1)"
        className="max-w-80 grow font-mono"
        value={prefix}
        onChange={(event) => onPrefixChange(event.target.value)}
        endElement={<span className="pr-1 font-mono text-small">.1 ~ .254</span>}
      />
      <Button variant="primary" icon={<Search size={14} />} busy={isScanning} disabled={!prefix.trim()} onClick={onScan}>
        {isScanning ? `스캔 중 ${progress.done}/${progress.total}` : '스캔'}
      </Button>
      <Button icon={<Network size={14} />} {...tooltip(discoverHint)} onClick={onDiscover}>
        장치 검색
      </Button>
    </div>
  )
}
