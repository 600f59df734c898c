/*
 * Shows one template at a large size above a bar with the quantity, the settings and the print
 * button. It keeps no state of its own: values come in as props, and changes go out through the
 * callbacks. The upper part shows the loading mark, the preview or an empty state, in that order
 * of precedence. A preview can be edited in place when the scene is there, and is a plain image
 * otherwise. The bar stays in all these cases, and its print button depends on the connection
 * alone.
 */
import { Minus, Plus, Printer } from 'lucide-react'
import { clamp } from '~/foundation/geometry/clamp'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { Tooltip } from '~/foundation/kit/popups/Tooltip'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import { keepClearOfCorner } from '~/foundation/toast/corner'
import { dotsPerMm } from '../../labels/drawing/draw-element'
import type { LabelScene } from '../../labels/scene/label-scene'
import type { LabelTemplate } from '../../labels/store/templates'
import { PrinterStatusChip } from '../connection/PrinterStatusChip'
import type { ConnectionStatus } from '../connection/printer-connection'
import type { PrinterRecord } from '../connection/printers'
import { LabelPreviewEditor } from '../preview/LabelPreviewEditor'
import { type PrintSettings, PrintSettingsPopover, usualDensityOf } from '../printing/PrintSettingsPopover'

interface TemplateDetailPaneProps {
  template: LabelTemplate
  /**
   * The source of an image. Without it, and with no loading under way, the pane offers a button to
   * edit the label.
   */
  preview: string | undefined
  /**
   * It goes before the preview: while it is true, a picture that is already there is not shown.
   */
  isPreviewLoading: boolean
  /** Nothing when the template is damaged. */
  scene: LabelScene | undefined
  /**
   * Its client decides whether the print button works; the whole status is also spread into the
   * chip under the picture.
   */
  status: ConnectionStatus
  printer: PrinterRecord | undefined
  settings: PrintSettings
  quantity: number
  onChangeSettings(change: Partial<PrintSettings>): void
  /**
   * Gets numbers from 1 to 999, since the bar clamps them before it calls.
   */
  onQuantity(quantity: number): void
  onOpenManager(): void
  onUpdateScene(scene: LabelScene): Promise<void>
  onEdit(): void
  onPrint(): void
}

/** One template, large, with what it takes to print it. */
export function TemplateDetailPane({ template, preview, isPreviewLoading, scene, status, printer, ...props }: TemplateDetailPaneProps) {
  const { width_mm, height_mm } = template
  return (
    <>
      <div className="grid min-h-0 flex-1 place-items-center overflow-auto bg-frame [container-type:size]">
        {isPreviewLoading ? (
          <Loading />
        ) : preview ? (
          <div className="flex flex-col items-center gap-3 p-6">
            <div className="border border-line-strong bg-white shadow-2" style={previewSize(template)}>
              {scene ? (
                <LabelPreviewEditor key={template.id} preview={preview} scene={scene} onUpdateScene={props.onUpdateScene} />
              ) : (
                <img src={preview} alt="라벨 미리보기" className="size-full [image-rendering:pixelated]" />
              )}
            </div>
            <div className="flex items-center gap-3">
              <span className="font-mono text-[0.92em] text-muted">
                {width_mm} × {height_mm}mm
              </span>
              <PrinterStatusChip {...status} printer={printer} onClick={props.onOpenManager} heartbeat={status.heartbeat} />
            </div>
          </div>
        ) : (
          <EmptyState icon={<Printer size={20} />} title="미리보기 없음" action={<Button onClick={props.onEdit}>편집</Button>} />
        )}
      </div>
      <PrintBar {...props} isConnected={status.client !== undefined} usualDensity={usualDensityOf(printer)} />
    </>
  )
}

/** As large as the pane has room for, but no dot larger than three pixels. */
function previewSize({ width_mm, height_mm }: LabelTemplate) {
  // Below 1 the label stands upright. A label of 14 × 40 mm has the ratio 0.35 and one of 40 × 14
  // mm about 2.86.
  const ratio = width_mm / height_mm
  // The cq units measure the grid around the picture, which is why it has container-type size. The
  // aim is a height of 70% of the pane: at the ratio 0.35 the width is 24.5cqh, and 24.5 / 0.35
  // gives 70cqh. A wide label is held to 80% of the pane's width as well; at about 2.86 its 200cqh
  // often give way to that.
  const room = ratio < 1 ? `${70 * ratio}cqh` : `min(80cqw, ${70 * ratio}cqh)`
  // The smallest width, 60px or 240px, stands outermost and so wins over both limits; in a very
  // small pane the picture may then overflow, and the pane scrolls. Only the width is worked out,
  // and the height follows from the aspect ratio.
  return { width: `max(${ratio < 1 ? 60 : 240}px, min(${room}, ${width_mm * dotsPerMm * 3}px))`, aspectRatio: `${width_mm} / ${height_mm}` }
}

/**
 * Picked from the props of the pane, which spreads what it has not taken out for itself into the
 * bar and adds the two derived values below.
 */
type PrintBarProps = Pick<TemplateDetailPaneProps, 'settings' | 'quantity' | 'onChangeSettings' | 'onQuantity' | 'onPrint'> & {
  isConnected: boolean
  usualDensity: number
}

function PrintBar({ settings, usualDensity, quantity, onChangeSettings, onQuantity, onPrint, isConnected }: PrintBarProps) {
  // Buttons and field both go through here. An empty value (null) counts as 1, 0 becomes 1 and
  // 1200 becomes 999.
  const count = (wanted: number | null) => onQuantity(clamp(wanted ?? 1, 1, 999))
  const label = `${quantity}매 인쇄 시작`
  return (
    <footer ref={keepClearOfCorner} className="flex min-h-11 shrink-0 flex-wrap items-center gap-2 border-line border-t py-1.5 pr-3 pl-4">
      <span className="shrink-0 font-medium text-small text-soft">매수</span>
      <div className="flex items-center gap-0.5">
        <IconButton size="small" label="매수 감소" disabled={quantity <= 1} onClick={() => count(quantity - 1)}>
          <Minus />
        </IconButton>
        <NumberField aria-label="매수" actsAtOnce className="w-16" min={1} max={999} value={quantity} onChange={count} />
        <IconButton size="small" label="매수 증가" disabled={quantity >= 999} onClick={() => count(quantity + 1)}>
          <Plus />
        </IconButton>
      </div>
      <div className="ml-auto flex items-center gap-2">
        {!isConnected && <span className="text-rose-700 text-small">프린터 연결 필요</span>}
        <PrintSettingsPopover settings={settings} usualDensity={usualDensity} onChange={onChangeSettings} />
        <Tooltip text={isConnected ? label : '프린터 연결 필요'}>
          <Button variant="primary" icon={<Printer size={14} />} disabled={!isConnected} onClick={onPrint}>
            {label}
          </Button>
        </Tooltip>
      </div>
    </footer>
  )
}
