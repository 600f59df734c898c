/*
 * Turns the connection state, the printer's row and its last heartbeat into the Korean texts shown
 * to the user. The functions are pure and keep nothing between calls. Titles and the tooltip cope
 * with a missing printer, and the tooltip with a missing heartbeat too.
 */
import type { HeartbeatInfo } from '../link/replies'
import type { PrinterConnectionState } from './printer-connection'
import type { PrinterRecord } from './printers'

const connectionStateLabels: Record<PrinterConnectionState, string> = {
  connected: '연결됨',
  connecting: '연결 중',
  failed: '끊김',
  idle: '미연결',
}

export function printerConnectionTitle(state: PrinterConnectionState, printer: Pick<PrinterRecord, 'name'> | undefined): string {
  if (state === 'connected') return printer?.name ?? '프린터'
  if (state === 'connecting') return printer ? `${printer.name} 연결 중…` : '연결 중…'
  if (state === 'failed') return printer ? `${printer.name} (끊김)` : '연결 실패'
  return printer?.name ?? '프린터 없음'
}

/** Not held to 100: a reading beyond the scale shows as what it is. */
export const powerPercent = (level: number): number => Math.round((level / 4) * 100)

/**
 * Held to 0 to 100, unlike the reading it is made from: level 5 gives 125 there and "100%" here.
 */
export const batteryPercent = (level: number): string => `${Math.min(Math.max(powerPercent(level), 0), 100)}%`

function paperStatusText(paperState: number): string {
  if (paperState === 0) return '정상'
  return paperState === 1 ? '용지 없음' : `이상 코드 ${paperState}`
}

/** Why the printer can't print, if it says so. */
export function printerTrouble({ paperState, closingState }: HeartbeatInfo): string | undefined {
  // The text for code 1 names the paper itself; any other needs the word in front, so 3 gives "용지
  // 이상 코드 3".
  if (paperState) return paperState === 1 ? paperStatusText(paperState) : `용지 ${paperStatusText(paperState)}`
  return closingState ? '덮개 열림' : undefined
}

export function printerStatusTooltip(
  state: PrinterConnectionState,
  printer: Pick<PrinterRecord, 'name' | 'model' | 'firmware'> | undefined,
  heartbeat: HeartbeatInfo | undefined,
): string {
  // Without a connection an old heartbeat is ignored and its three lines drop out. They are tested
  // against undefined, since 0 is a real reading: a closed cover, or an empty battery.
  const { powerLevel, paperState, closingState } = (state === 'connected' && heartbeat) || {}
  return [
    printer?.name,
    printer?.model && `모델: ${printer.model}`,
    printer?.firmware && `펌웨어: ${printer.firmware}`,
    `상태: ${connectionStateLabels[state]}`,
    powerLevel !== undefined && `배터리: ${batteryPercent(powerLevel)}`,
    paperState !== undefined && `용지: ${paperStatusText(paperState)}`,
    closingState !== undefined && `덮개: ${closingState === 0 ? '닫힘' : '열림'}`,
    '— 클릭하여 관리',
  ]
    .filter(Boolean)
    .join('\n')
}
