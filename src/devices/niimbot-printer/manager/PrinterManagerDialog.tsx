/*
 * Lists the paired printers in a modal, one PrinterCard each, or an empty state when there are
 * none. It holds no state: the records and the connection come from the parent, and the cards'
 * callbacks go back to it with the printer's id filled in. Each row has its own RowBoundary, keyed
 * by the printer's id.
 */
import { Plus, Printer } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import type { PrinterChange, PrinterRecord } from '../connection/printers'
import type { HeartbeatInfo } from '../link/replies'
import { PrinterCard } from './PrinterCard'

interface PrinterManagerDialogProps {
  onClose(): void
  printers: PrinterRecord[]
  /**
   * Compared with each printer's id to find the connected card. Undefined matches none, so every
   * card then offers to connect.
   */
  connectedId: string | undefined
  /**
   * Belongs to the connected printer, so the other cards get undefined instead of readings that
   * are not theirs.
   */
  heartbeat: HeartbeatInfo | undefined
  onPair(): void
  onConnect(id: string): void
  /**
   * Takes no id, because one printer at most counts as connected and only its card shows the
   * button.
   */
  onDisconnect(): void
  onForget(id: string): unknown
  onUpdate(id: string, change: PrinterChange): void
}

/** The paired printers with their labels. Open while mounted. */
export function PrinterManagerDialog({ onClose, printers, connectedId, heartbeat, ...actions }: PrinterManagerDialogProps) {
  return (
    <Modal
      open
      onClose={onClose}
      size="lg"
      icon={<Printer size={18} />}
      title="프린터 관리"
      description="블루투스 라벨 프린터 페어링·설정"
      footer={
        <>
          <Button onClick={onClose}>닫기</Button>
          <Button variant="primary" icon={<Plus size={14} />} onClick={() => actions.onPair()}>
            새 프린터 페어링
          </Button>
        </>
      }
    >
      {printers.length === 0 ? (
        <EmptyState
          icon={<Printer size={20} />}
          title="아직 페어링된 프린터가 없습니다."
          description="아래 [새 프린터 페어링] 으로 시작하세요."
        />
      ) : (
        <ul aria-label="프린터" className="space-y-3">
          {printers.map((printer) => (
            <RowBoundary key={printer.id} as="li" record={printer}>
              <PrinterCard
                printer={printer}
                isConnected={printer.id === connectedId}
                heartbeat={printer.id === connectedId ? heartbeat : undefined}
                onConnect={() => actions.onConnect(printer.id)}
                onDisconnect={() => actions.onDisconnect()}
                onForget={() => actions.onForget(printer.id)}
                onUpdate={(change) => actions.onUpdate(printer.id, change)}
              />
            </RowBoundary>
          ))}
        </ul>
      )}
    </Modal>
  )
}
