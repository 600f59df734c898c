import type { UsableAiEngine } from './engines'

interface EngineTexts {
  name: string
  sub: string
  /** While it can be used, or that is still being found out. */
  desc: string
  /** While it can't. */
  unavail: string
}

export const aiEngineTexts: Record<UsableAiEngine, EngineTexts> = {
  webllm: {
    name: '온디바이스 AI',
    sub: '이 컴퓨터에서 실행 (WebGPU)',
    desc: '메일 내용이 기기 밖으로 나가지 않아 가장 안전합니다. 첫 사용 시 모델(약 1.5GB)을 한 번 내려받으며, 응답 속도는 기기 성능에 따릅니다.',
    unavail: '이 기기가 WebGPU를 지원하지 않아 사용할 수 없습니다.',
  },
  server: {
    name: '서버 AI (Claude Code)',
    sub: '회사 서버의 Claude Code 사용',
    desc: '더 똑똑하고 빠르며 별도 다운로드가 없습니다. 응답을 위해 메일 내용이 사내 서버로 전송됩니다(외부 API 키 없이 구독 1회 인증).',
    unavail: '서버 AI 게이트웨이가 설정되지 않아 사용할 수 없습니다.',
  },
}
