import { mergeFields } from '~/foundation/edits/merge'
import type { AssetPatch, SignageAsset } from '../records'

interface AssetForm {
  title: string
  /** Seconds. */
  dwell: number | null
  /** With commas between them. */
  tags: string
}

export const formOfAsset = ({ title, default_dwell_sec, tags }: SignageAsset): AssetForm => ({
  title,
  dwell: default_dwell_sec,
  tags: tags.join(', '),
})

/** Whole seconds, at least one; 0 leaves the time as it was, also where an arrow key steps down to it from 1. */
export const dwellOf = (before: number, seconds: number): number => Math.max(1, Math.trunc(seconds) || before)

/** What is left empty keeps its old value. */
export function patchOfForm(asset: SignageAsset, { title, dwell, tags }: AssetForm): AssetPatch {
  return {
    title: title.trim() || asset.title,
    default_dwell_sec: dwell ?? asset.default_dwell_sec,
    tags: tags
      .split(',')
      .map((tag) => tag.trim())
      .filter(Boolean),
  }
}

/** The newest title, display time and tags with what was changed here. */
export const mergeAsset = (opened: SignageAsset, edited: AssetForm, { title, default_dwell_sec, tags }: SignageAsset): AssetPatch =>
  mergeFields(patchOfForm(opened, formOfAsset(opened)), patchOfForm(opened, edited), { title, default_dwell_sec, tags })
