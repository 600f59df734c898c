/*
 * Offers five densities as tabs, turning the number into a tab's string key and the chosen key
 * back into a number.
 */
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'

const densities = ['1', '2', '3', '4', '5'].map((key) => ({ key, label: key }))

/** How dark the printer burns, 1 to 5. */
export function DensityChoice({ value, onChange }: { value: number; onChange(density: number): void }) {
  return <SegmentedTabs label="농도" items={densities} selected={String(value)} onSelect={(key) => onChange(Number(key))} />
}
