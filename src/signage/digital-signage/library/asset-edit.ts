import { mergeFields } from '~/foundation/edits/merge'
import { leadingNumber } from '../formats'
import type { AssetPatch, SignageAsset } from '../records'

/** As typed. */
interface AssetTexts {
  title: string
  dwell: string
  tags: string
}

export const textsOfAsset = ({ title, default_dwell_sec, tags }: SignageAsset): AssetTexts => ({
  title,
  dwell: String(default_dwell_sec),
  tags: tags.join(', '),
})

/** What is left empty or makes no sense keeps its old value. */
export function patchOfTexts(asset: SignageAsset, { title, dwell, tags }: AssetTexts): AssetPatch {
  return {
    title: title.trim() || asset.title,
    default_dwell_sec: Math.max(1, leadingNumber(dwell) || asset.default_dwell_sec),
    tags: tags
      .split(',')
      .map((tag) => tag.trim())
      .filter(Boolean),
  }
}

/** The newest title, display time and tags with what was changed here. */
export const mergeAsset = (opened: SignageAsset, texts: AssetTexts, { title, default_dwell_sec, tags }: SignageAsset): AssetPatch =>
  mergeFields(patchOfTexts(opened, textsOfAsset(opened)), patchOfTexts(opened, texts), { title, default_dwell_sec, tags })
