/*
 * Draws one paired printer as a list item: a header with its name, model, id and buttons, and a
 * details part that opens below it. The card keeps only whether the details are open. The record,
 * the connection and the heartbeat come in as props, and each action goes back out through a
 * callback. A density or label size that is picked therefore shows as chosen only once the parent
 * passes in a changed record. The details combine stored facts, which show without a link, with
 * live readings, which need a heartbeat.
 */
import { BatteryMedium, Printer, StickyNote, Unlink } from 'lucide-react'
import { type ReactNode, useId, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { classes } from '~/foundation/kit/classes'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Tag } from '~/foundation/kit/marks/Tag'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { Tooltip } from '~/foundation/kit/popups/Tooltip'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { isKnownModel, modelSpec } from '../../labels/printer-models'
import type { PrinterChange, PrinterRecord } from '../connection/printers'
import { powerPercent } from '../connection/status-texts'
import type { HeartbeatInfo } from '../link/replies'
import { DensityChoice } from '../printing/DensityChoice'

interface PrinterCardProps {
  printer: PrinterRecord
  isConnected: boolean
  /** Only of the connected printer. */
  heartbeat: HeartbeatInfo | undefined
  onConnect(): void
  onDisconnect(): void
  /**
   * Handed to ConfirmPopover as its onConfirm, so it runs from the confirmation and not from the
   * unlink button itself. Whatever it returns goes back to the popover.
   */
  onForget(): unknown
  /**
   * Gets only the fields that change: the density alone, or width and height together.
   */
  onUpdate(change: PrinterChange): void
}

export function PrinterCard({ printer, isConnected, heartbeat, onConnect, onDisconnect, onForget, onUpdate }: PrinterCardProps) {
  // The connection counts only at the first render. A card that mounts connected starts open;
  // connecting or disconnecting later neither opens nor closes it.
  const [isExpanded, setIsExpanded] = useState(isConnected)
  // Several cards share the page, so each needs an id of its own for aria-controls to point at the
  // right details.
  const detailsId = useId()
  // The model can be missing; the second line then shows the id without the separator dot.
  const { id, name, model } = printer
  return (
    <li className={classes('rounded-8 border', isConnected ? 'border-emerald-200' : 'border-line')}>
      <div className="flex items-center gap-3 p-3">
        <span
          className={classes(
            'grid size-9 shrink-0 place-items-center rounded-6',
            isConnected ? 'bg-emerald-50 text-emerald-600' : 'bg-well text-soft',
          )}
        >
          <Printer size={18} />
        </span>
        <div className="min-w-0 flex-1">
          <p className="flex items-center gap-1.5">
            <span className="truncate font-semibold text-ink">{name}</span>
            {isConnected && <Tag tone="emerald">연결됨</Tag>}
          </p>
          <p className="truncate text-muted text-small">
            {model && `${model} · `}
            <span className="font-mono text-caption">{id}</span>
          </p>
        </div>
        {isConnected ? (
          <Tooltip text="이 세션 연결 해제 (페어링은 유지)">
            <Button size="small" onClick={onDisconnect}>
              연결 해제
            </Button>
          </Tooltip>
        ) : (
          <Button size="small" onClick={onConnect}>
            연결
          </Button>
        )}
        <Button
          variant="plain"
          size="small"
          aria-expanded={isExpanded}
          aria-controls={detailsId}
          onClick={() => setIsExpanded(!isExpanded)}
        >
          {isExpanded ? '접기' : '설정'}
        </Button>
        <ConfirmPopover
          title="페어링 해제"
          confirmLabel="해제"
          description={`${name} 의 페어링을 완전히 해제합니다. 다시 사용하려면 새로 페어링 해야 합니다.`}
          onConfirm={onForget}
        >
          <IconButton size="small" label="페어링 해제">
            <Unlink />
          </IconButton>
        </ConfirmPopover>
      </div>
      {isExpanded && (
        <div id={detailsId} className="space-y-4 border-line border-t p-3">
          <PrinterFacts printer={printer} heartbeat={heartbeat} />
          <LabelSizeChoice printer={printer} onUpdate={onUpdate} />
          <FieldGroup label="기본 농도">
            <div className="flex items-center gap-2 text-muted text-small">
              <DensityChoice value={printer.default_density} onChange={(default_density) => onUpdate({ default_density })} />
              약함 ←→ 진함
            </div>
          </FieldGroup>
        </div>
      )}
    </li>
  )
}

/**
 * Serial and firmware come from the record and always have a row. Battery and paper have rows only
 * while there is a heartbeat, so a disconnected printer shows no stale readings.
 */
function PrinterFacts({ printer, heartbeat }: Pick<PrinterCardProps, 'printer' | 'heartbeat'>) {
  // A heartbeat may lack either reading, since the length of the reply decides what it holds. One
  // of 20 bytes has a paper state but no power level, so the battery row shows a dash. Paper state
  // 0 reads as normal, while 1 and anything higher read as a fault.
  const { powerLevel, paperState } = heartbeat ?? {}
  return (
    <dl className="grid grid-cols-2 gap-x-4 gap-y-2">
      <PrinterInfoField label="시리얼" value={printer.serial} isCode />
      <PrinterInfoField label="펌웨어" value={printer.firmware} isCode />
      {heartbeat && (
        <>
          <PrinterInfoField
            label="배터리"
            icon={<BatteryMedium size={14} />}
            value={powerLevel === undefined ? undefined : `${powerPercent(powerLevel)}%`}
          />
          <PrinterInfoField
            label="용지"
            icon={<StickyNote size={14} />}
            value={paperState === undefined ? undefined : paperState === 0 ? '정상' : '이상'}
          />
        </>
      )}
    </dl>
  )
}

interface PrinterInfoFieldProps {
  label: string
  icon?: ReactNode
  /**
   * Required, though it may be undefined, so a caller can't forget it. Undefined becomes a dash;
   * an empty string stays blank, as only null and undefined are replaced.
   */
  value: string | undefined
  isCode?: boolean
}

function PrinterInfoField({ label, icon, value, isCode = false }: PrinterInfoFieldProps) {
  return (
    <div className="min-w-0">
      <dt className="flex items-center gap-1 text-caption text-muted">
        {icon}
        {label}
      </dt>
      <dd className={classes('truncate', value ? 'text-ink' : 'text-faint', isCode && 'font-mono text-[0.92em]')}>{value ?? '—'}</dd>
    </div>
  )
}

/**
 * Offers the sizes listed for the printer's model and saves a click at once through onUpdate, with
 * no separate confirmation.
 */
function LabelSizeChoice({ printer, onUpdate }: Pick<PrinterCardProps, 'printer' | 'onUpdate'>) {
  const { model, label_width_mm, label_height_mm } = printer
  // Also called for a missing or unknown model, so it has to return sizes for those too; the text
  // above the buttons then says that defaults are shown.
  const { description, printWidthMm, labelSizes } = modelSpec(model)
  // Both sides must match exactly and in order: a stored 30×40 does not press the 40×30 button.
  // When no listed size matches, the stored one is written out below as a custom size.
  const isCurrent = ({ w, h }: { w: number; h: number }) => w === label_width_mm && h === label_height_mm
  return (
    <FieldGroup label={`라벨 크기 (${model ?? '?'})`}>
      <p className="mb-2 text-muted text-small">
        {isKnownModel(model) ? `${description} · 최대 ${printWidthMm}mm` : '알 수 없는 모델 — 기본값 표시'}
      </p>
      <div className="flex flex-wrap gap-1.5">
        {labelSizes.map((size) => (
          <ToggleButton
            key={`${size.w}×${size.h}`}
            pressed={isCurrent(size)}
            {...tooltip(size.common ? '가장 흔한 사이즈' : undefined)}
            onClick={() => onUpdate({ label_width_mm: size.w, label_height_mm: size.h })}
          >
            {size.w}×{size.h}
            {size.common && <StatusDot tone="indigo" />}
          </ToggleButton>
        ))}
      </div>
      {!labelSizes.some(isCurrent) && (
        <p className="mt-2 text-muted text-small">
          현재 사용자 정의 크기: {label_width_mm}×{label_height_mm}mm
        </p>
      )}
    </FieldGroup>
  )
}
