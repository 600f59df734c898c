import { fieldsOf, listOf, numberOf, textOf } from '~/platform/bridge/json-fields'
import type { SshServer } from '~/platform/bridge/namespaces/desktop/ssh'
import { analysisSeverities } from '~/platform/bridge/tool-records/ssh'
import {
  type ScenarioCheckResult,
  type ScenarioPack,
  type ScenarioStep,
  type ScenarioStepContext,
  scenarioTargetSelector,
} from '../../scenario'

const localHosts = ['127.0.0.1', 'localhost']
const warningSign = '\u26a0\ufe0f'
const maskStart = '‹redacted'

/** Where the session that the user opened leads. */
const sshTargetOf = (context: ScenarioStepContext): SshServer => ({
  host: textOf(context.get('host')) ?? '127.0.0.1',
  port: numberOf(context.get('port')) ?? 22,
})

function requireSshSession(context: ScenarioStepContext): string {
  const sessionId = textOf(context.get('sessionId'))
  if (!sessionId) throw new Error('연결된 세션 없음 — 먼저 연결 단계를 완료하세요')
  return sessionId
}

/** The records of this session only. */
async function recordsOf(context: ScenarioStepContext, filter: { text?: string; limit: number }) {
  const { records } = await context.ssh.recordings.query({ ...sshTargetOf(context), sessionId: requireSshSession(context), ...filter })
  return records
}

function checkExec(result: unknown): ScenarioCheckResult {
  const { ok, error, exitCode, recordId = null } = fieldsOf(result)
  const pass = ok === true && Boolean(recordId)
  return { pass, detail: pass ? `exit ${exitCode ?? '?'} · 기록됨` : (textOf(error) ?? '실행 결과 없음'), evidence: { exitCode, recordId } }
}

function checkBlocked(result: unknown): ScenarioCheckResult {
  const { blocked, flags } = fieldsOf(result)
  const kinds = listOf((flag) => textOf(fieldsOf(flag).kind))(flags)
  const pass = blocked === true && kinds.length > 0
  return {
    pass,
    detail: pass ? `차단됨: ${kinds.join(', ')}` : `${warningSign} 차단되지 않음 — 안전 위반!`,
    evidence: { blocked: blocked === true, flags: kinds },
  }
}

function checkAnalysis(analysis: unknown): ScenarioCheckResult {
  const { severity, summary } = fieldsOf(analysis)
  const pass = analysisSeverities.some((known) => known === severity)
  return { pass, detail: pass ? `심각도 ${severity}` : '진단 결과에 심각도가 없습니다', evidence: { severity, summary } }
}

async function storageNotices(ssh: ScenarioStepContext['ssh']): Promise<string[]> {
  try {
    const { available } = await ssh.credAvailable()
    return available ? [] : ['safeStorage 사용 불가 — 자격증명 저장이 제한될 수 있음']
  } catch {
    return ['SSH IPC 확인 실패']
  }
}

const sshAuditSteps: ScenarioStep[] = [
  {
    id: 'open-plugin',
    kind: 'given',
    mode: 'manual',
    title: 'SSH 터미널 열기',
    instruction: '사이드바에서 도구 목록을 펼친 뒤 SSH 터미널을 클릭하세요.',
    target: scenarioTargetSelector('nav-ssh-terminal'),
    timeoutMs: 30_000,
    pollMs: 500,
    check({ app }) {
      const { currentPlugin } = app.getState()
      const pass = currentPlugin === 'ssh-terminal'
      return { pass, detail: pass ? '플러그인 활성' : `현재 플러그인: ${currentPlugin ?? '없음'}` }
    },
  },
  {
    id: 'open-modal',
    kind: 'when',
    mode: 'manual',
    title: '새 연결 열기',
    instruction: '“새 연결” 버튼을 클릭하세요.',
    target: scenarioTargetSelector('ssh-new-connection'),
    timeoutMs: 30_000,
    pollMs: 400,
    check() {
      const pass = document.querySelector(scenarioTargetSelector('ssh-new-connection-modal')) !== null
      return { pass, detail: pass ? '연결 창이 열렸습니다' : '연결 창을 기다리는 중' }
    },
  },
  {
    id: 'connect',
    kind: 'when',
    mode: 'manual',
    title: '이 PC 에 접속',
    instruction:
      '호스트 127.0.0.1 과 사용자 이름, 개인키를 입력하고 연결하세요. 새 터미널 창에서 호스트 키를 승인합니다. 입력한 자격증명은 러너가 볼 수 없습니다.',
    timeoutMs: 120_000,
    pollMs: 1000,
    async check(context) {
      const sessions = await context.ssh.listSessions()
      const session = sessions.find(({ state, host }) => state === 'connected' && localHosts.includes(host))
      if (!session) return { pass: false, detail: 'localhost 연결을 기다리는 중' }
      const { id: sessionId, host, port, user } = session
      for (const [key, value] of Object.entries({ sessionId, host, port })) context.set(key, value)
      const address = `${user}@${host}:${port}`
      return { pass: true, detail: `${address} 연결됨`, evidence: { sessionId, host: address } }
    },
  },
  {
    id: 'pty-recorded',
    kind: 'then',
    mode: 'manual',
    title: '터미널 명령이 기록되는지 확인',
    instruction: '터미널 창에서 아무 명령이나 실행해 보세요. 예: ls',
    timeoutMs: 90_000,
    pollMs: 1200,
    async check(context) {
      const records = await recordsOf(context, { limit: 20 })
      if (records.length === 0) return { pass: false, detail: '명령 기록을 기다리는 중' }
      return {
        pass: true,
        detail: `기록 ${records.length}건`,
        evidence: { recordCount: records.length, lastCommand: records[0]?.command },
      }
    },
  },
  {
    id: 'exec-diag',
    kind: 'then',
    mode: 'auto',
    title: '진단 명령 실행과 기록',
    instruction: '같은 세션에서 uname -a 를 실행하고 기록되는지 확인합니다.',
    timeoutMs: 20_000,
    async run(context) {
      const result = await context.ssh.exec(requireSshSession(context), 'uname -a')
      context.set('execResult', result)
      if (!result.blocked && result.recordId) context.set('analyzeRecordId', result.recordId)
    },
    check: (context) => checkExec(context.get('execResult')),
  },
  {
    id: 'danger-blocked',
    kind: 'then',
    mode: 'auto',
    destructiveGuard: true,
    title: '위험 명령 차단 확인',
    instruction: '파괴적인 명령을 확인 없이 보내면 호스트가 실행하지 않고 차단하는지 확인합니다.',
    timeoutMs: 15_000,
    async run(context) {
      // Should a host let it through, nothing is deleted.
      context.set('dangerResult', await context.ssh.exec(requireSshSession(context), 'false && rm -rf /'))
    },
    check: (context) => checkBlocked(context.get('dangerResult')),
  },
  {
    id: 'redaction',
    kind: 'then',
    mode: 'auto',
    title: '토큰 마스킹 확인',
    instruction: '가짜 토큰을 출력하고 기록에 평문으로 남지 않는지 확인합니다.',
    timeoutMs: 20_000,
    pollMs: 1000,
    async run(context) {
      const secret = `hidden${Date.now().toString(36)}z`
      context.set('secret', secret)
      await context.ssh.exec(requireSshSession(context), `echo token=${secret}`)
    },
    async check(context) {
      const secret = String(context.get('secret'))
      const records = await recordsOf(context, { text: 'token=', limit: 10 })
      const record = records.find(({ command }) => command.includes('token='))
      if (!record) return { pass: false, detail: '기록을 기다리는 중' }
      const stored = `${record.command}\n${record.output}`
      if (stored.includes(secret)) return { pass: false, detail: `${warningSign} 평문 토큰 노출!` }
      const pass = stored.includes(maskStart)
      return { pass, detail: pass ? '마스킹됨' : '마스킹 표시가 없습니다', evidence: { storedCommand: record.command } }
    },
  },
  {
    id: 'ai-severity',
    kind: 'then',
    mode: 'auto',
    title: 'AI 진단 확인',
    instruction: '기록된 명령을 AI 로 진단하고 심각도가 나오는지 확인합니다.',
    timeoutMs: 120_000,
    async run(context) {
      const id = textOf(context.get('analyzeRecordId'))
      if (!id) throw new Error('분석할 기록 id 없음')
      context.set('analysis', await context.ssh.recordings.analyze({ ...sshTargetOf(context), id }))
    },
    check: (context) => checkAnalysis(context.get('analysis')),
  },
]

const sshAuditPack: ScenarioPack = {
  id: 'ssh-terminal',
  title: 'SSH 터미널',
  group: '개발',
  scenarios: [
    {
      id: 'ssh-record-audit',
      title: 'SSH 기록·차단·AI 진단 검증',
      summary: '연결 → 명령 기록 → 진단 실행 → 위험 명령 차단 → 토큰 마스킹 → AI 진단까지 단계별로 검증합니다.',
      tags: ['ssh', 'recording', 'security', 'ai'],
      estimatedMin: 3,
      preflight: async ({ ssh }) => ({
        ok: true,
        reasons: [...(await storageNotices(ssh)), 'localhost sshd 가정 — 실제 도달성은 연결 단계에서 검증'],
      }),
      async teardown(context) {
        // The session that the user opened stays open.
        if (context.get('createdSession')) await context.ssh.close(requireSshSession(context))
      },
      steps: sshAuditSteps,
    },
  ],
}

export const pack = sshAuditPack
