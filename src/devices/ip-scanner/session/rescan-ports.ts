import { errorMessage } from '~/platform/bridge/errors'
import { scannerService } from '../scanner-service'
import { pushInBackground } from '../sharing/push'
import { storePorts } from '../store/database'
import type { ScannerSession } from './scanner-session'

export async function rescanPorts(session: ScannerSession, ip: string): Promise<void> {
  const { context, change } = session
  context.notify(`${ip} 포트 재스캔 중…`, 'info')
  try {
    const ports = await scannerService.scanPorts(ip)
    await storePorts(ip, ports)
    change({ kind: 'ports', ip, ports })
    const found =
      ports.length > 0 ? `${ports.length}개 포트 발견: ${ports.map(({ port }) => port).join(', ')}` : '열린 well-known 포트 없음'
    context.notify(`${ip} ${found}`, 'success')
    pushInBackground(session, ip)
  } catch (failure) {
    context.notify(`포트 스캔 실패: ${errorMessage(failure)}`, 'error')
  }
}
