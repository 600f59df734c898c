/*
 * A button that opens a popover with density, dithering and label type. The settings belong to the
 * caller: each control sends just the field it changes through `onChange`, and the new value comes
 * back in `settings`. The only state here is whether the popover is open. The button carries a dot
 * as long as some setting differs from its usual value.
 */
import { SlidersHorizontal } from 'lucide-react'
import { useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Popover } from '~/foundation/kit/popups/Popover'
import { type DitherMethod, ditherLabels, ditherMethods, usualDither } from '../../labels/drawing/dither'
import type { PrinterRecord } from '../connection/printers'
import { DensityChoice } from './DensityChoice'

export interface PrintSettings {
  /** 1 to 5. */
  density: number
  dither: DitherMethod
  /** 1 labels with gaps, 2 with black marks, 3 continuous paper. */
  labelType: number
}

/**
 * Density is left out because its usual value depends on the printer; `usualDensityOf` gives it.
 */
export const usualPrintSettings: Omit<PrintSettings, 'density'> = { dither: usualDither, labelType: 1 }

/** With which the printer's prints begin, until another density is chosen for them. */
export const usualDensityOf = (printer: Pick<PrinterRecord, 'default_density'> | undefined): number => printer?.default_density ?? 3

/**
 * The order carries meaning: the place plus one is the stored `labelType`, so the second entry is
 * 2. A new kind can't be put in between without shifting the others.
 */
const labelTypes = ['간격 라벨 (Gap)', '검정 마크', '연속 용지']

interface PrintSettingsPopoverProps {
  settings: PrintSettings
  usualDensity: number
  /**
   * Gets only the changed field, to be merged into the other settings.
   */
  onChange(change: Partial<PrintSettings>): void
}

/** The settings that hardly ever change, behind a button that says when they did. */
export function PrintSettingsPopover({ settings, usualDensity, onChange }: PrintSettingsPopoverProps) {
  // The element the popover hangs on doubles as the open state: null means closed, and a second
  // click on the button sets it back.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null)
  // The dithering select is read by the position of the chosen option, so its options must keep
  // the order of `ditherMethods`. The label type is read from the option's value.
  const { density, dither, labelType } = settings
  // Density is held against the printer's own default: where that is 2, choosing 3 brings up the
  // dot.
  const isUsual = density === usualDensity && dither === usualPrintSettings.dither && labelType === usualPrintSettings.labelType
  return (
    <>
      <IconButton
        label="농도·흑백·용지 설정"
        aria-label="고급 설정"
        aria-expanded={anchor !== null}
        onClick={({ currentTarget }) => setAnchor((open) => (open ? null : currentTarget))}
      >
        <SlidersHorizontal />
        {!isUsual && (
          <span className="absolute top-0.5 right-0.5 flex">
            <StatusDot tone="indigo" label="기본값과 다름" />
          </span>
        )}
      </IconButton>
      {anchor && (
        <Popover anchor={anchor} placement="top-end" label="고급 설정" className="w-60 space-y-3 p-3" onClose={() => setAnchor(null)}>
          <FieldGroup label="농도 (1 약함 — 5 진함)">
            <DensityChoice value={density} onChange={(value) => onChange({ density: value })} />
          </FieldGroup>
          <SelectField
            label="흑백 처리"
            value={dither}
            onChange={({ target }) => onChange({ dither: ditherMethods[target.selectedIndex] })}
          >
            {optionsOf(ditherMethods.map((method) => [method, ditherLabels[method]]))}
          </SelectField>
          <SelectField label="라벨 종류" value={labelType} onChange={({ target }) => onChange({ labelType: Number(target.value) })}>
            {labelTypes.map((label, place) => (
              <option key={label} value={place + 1}>
                {label}
              </option>
            ))}
          </SelectField>
        </Popover>
      )}
    </>
  )
}
