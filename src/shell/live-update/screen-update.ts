import { formatDateTimeNumeric } from '~/foundation/format/time'

/** Has the desktop host load the downloaded screens; drafts keep what was typed. False when nothing comes of it; else the windows reload. */
export async function applyRendererOtaNow(): Promise<boolean> {
  if (!api.rendererOta?.applyNow) return false
  try {
    return (await api.rendererOta.applyNow()) !== false
  } catch {
    return false
  }
}

/** When a bundle was published, given in seconds; 0 or nothing is the one that came with the application. */
function formatBundleStamp(stamp: number | null | undefined): string {
  return stamp ? formatDateTimeNumeric(stamp * 1000) : '기본 내장 화면'
}

/** The same as a remark on a bundle: "3. 5. 오전 09:05 발행분". */
export function describeBundle(stamp: number | null | undefined): string {
  return stamp ? `${formatBundleStamp(stamp)} 발행분` : formatBundleStamp(stamp)
}
