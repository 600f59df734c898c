/*
 * Shows a library file as a card with two buttons, one to view it and one to download it. Both go
 * through one `useAction`, so they share the busy state.
 */
import { Download, Eye, FileText } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { downloadVaultFile, viewVaultFile } from '~/foundation/files/vault-file-actions'
import { formatBytes } from '~/foundation/format/bytes'
import { Button } from '~/foundation/kit/buttons/Button'
import { MessageCard } from '~/foundation/kit/cards/MessageCard'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { VaultFilePayload } from '~/platform/bridge/card-records'

/** "512 B", "1024 KB", "1.0 MB"; nothing when the size is not known. */
export function formatVaultFileSize(bytes: number | undefined): string {
  // No unit above MB is used, so very large files stay in MB as well.
  return formatBytes(bytes, { gap: ' ', decimals: [0, 1], largest: 'MB', zero: '0 B' })
}

type Way = 'view' | 'download'

/** A file of the library, to look at or to keep. */
export function VaultFileCard({ file }: { file: VaultFilePayload }) {
  // The way itself is the key, so only the pressed button shows as busy, while `isBusy` disables
  // both until the action ends.
  const { run, isBusy, busyKeys } = useAction((way: Way) => (way === 'view' ? viewVaultFile(file) : downloadVaultFile(file)), {
    keyOf: (way) => way,
  })
  // An unknown size and a missing version drop out of the joined text. The card gets no `onOpen`,
  // so the buttons alone act.
  const detail = ['자료실', formatVaultFileSize(file.size), file.version_no && `v${file.version_no}`]
  return (
    <MessageCard icon={<FileText size={18} />} title={file.name} detail={detail.filter(Boolean).join(' · ')}>
      <span className="mt-2 flex gap-2">
        <Button
          size="small"
          icon={<Eye size={14} />}
          busy={busyKeys.includes('view')}
          disabled={isBusy}
          onClick={() => run('view')}
          {...tooltip('보기 — 기본 앱으로 열기')}
        >
          보기
        </Button>
        <Button
          size="small"
          icon={<Download size={14} />}
          busy={busyKeys.includes('download')}
          disabled={isBusy}
          onClick={() => run('download')}
          {...tooltip('다운로드')}
        >
          다운로드
        </Button>
      </span>
    </MessageCard>
  )
}
