import type { NativeCapability } from './manifest'

/** What the user reads before allowing it. */
export const pluginPermissionTexts = {
  'network.scan': { title: '네트워크 스캔', description: '내부 네트워크 호스트 검색 (ICMP/ARP)' },
  'network.fetch': { title: 'HTTP 통신', description: '외부 URL 에 요청 (사내 서버 외)' },
  'fs.read': { title: '파일 읽기', description: '로컬 파일 시스템 읽기' },
  'fs.write': { title: '파일 쓰기', description: '로컬 파일 시스템 쓰기' },
  'storage.local': { title: '로컬 저장', description: '플러그인 자체 데이터 (SQLite) 저장' },
  'storage.sync': {
    title: '디바이스 간 동기화',
    description: '메모/메타데이터를 서버 (mongo) 에 저장 — 다른 디바이스에서도 접근',
  },
  'storage.shared': {
    title: '조직 공동 인벤토리',
    description: '사내 모든 직원이 공유하는 데이터에 접근 (read/write) — 네트워크 인벤토리 등',
  },
  'messenger.publish': { title: '메시지 발송', description: '메신저 채널에 결과 메시지 발송' },
  'messenger.subscribe': { title: '메시지 수신', description: '메신저 메시지 패턴 감지' },
  clipboard: { title: '클립보드', description: '클립보드 읽기·쓰기' },
  'shell.open': { title: '외부 열기', description: '외부 URL 또는 파일 열기' },
  'system.info': { title: '시스템 정보', description: '운영체제 정보 조회' },
  'bluetooth.device': { title: '블루투스 장치', description: '블루투스 라벨 프린터 등 BLE 장치 검색·연결·통신' },
}

export type PluginPermission = keyof typeof pluginPermissionTexts

export const capabilityLabels: Record<NativeCapability, string> = {
  desktopCapturer: '화면 캡처',
  screenShareSend: '화면 공유 송신',
  sshLocal: '로컬 SSH 연결',
  bluetooth: '블루투스 장치 연결',
  localScan: '로컬 네트워크 스캔',
  'shell.open': '외부 앱·파일 열기',
  multiWindow: '별도 창',
  androidMirror: 'Android 미러링',
}

const platformLabels = { desktop: '데스크톱 앱', web: '웹', mobile: '모바일 앱' }

/** The desktop host, a plain browser, the phone shell. */
export type PluginPlatform = keyof typeof platformLabels

export const platformLabel = (platform: PluginPlatform) => platformLabels[platform]
