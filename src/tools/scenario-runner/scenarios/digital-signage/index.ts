import { formatDateTimeLong } from '~/foundation/format/time'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import { scenarioErrorText } from '../../engine/errors'
import { type ScenarioPack, type ScenarioStep, type ScenarioStepContext, scenarioTargetSelector } from '../../scenario'
import { onePixelPngFile } from './one-pixel-png'
import { pairForTheRun } from './this-display'
import { beginRun, endRun, noteTrace } from './traces'

const signage = () => import('~/signage/digital-signage/service')

const signagePlugin = scenarioTargetSelector('nav-digital-signage')

/** What an earlier step has left in the scratch; without it the step fails with the given words. */
function needed(context: ScenarioStepContext, key: string, missing: string): string {
  const value = textOf(context.get(key))
  if (!value) throw new Error(missing)
  return value
}

const ending = (text: string, length: number) => text.slice(-length)

async function fetchResolved() {
  const { signageRequest } = await signage()
  const answer = fieldsOf(await signageRequest('/displays/me/playlist'))
  return { answer, revision: textOf(answer.revision), items: Array.isArray(answer.items) ? answer.items.length : 0 }
}

const signagePipelineSteps: ScenarioStep[] = [
  {
    id: 'open-plugin',
    kind: 'given',
    mode: 'manual',
    title: '사이니지 플러그인 열기',
    instruction: '사이드바에 디지털 사이니지가 있으면 클릭해 여세요. 보이지 않으면 이 단계는 건너뛰어도 됩니다.',
    target: signagePlugin,
    timeoutMs: 30_000,
    pollMs: 500,
    check({ app }) {
      const { currentPlugin } = app.getState()
      const pass = currentPlugin === 'digital-signage'
      return { pass, detail: pass ? '플러그인 활성' : `현재 플러그인: ${currentPlugin ?? '없음'}` }
    },
  },
  {
    id: 'create-asset',
    kind: 'when',
    mode: 'auto',
    title: '콘텐츠 업로드',
    instruction: '테스트 이미지를 콘텐츠 라이브러리에 올립니다.',
    timeoutMs: 30_000,
    async run(context) {
      const { uploadSignageAsset } = await import('~/signage/digital-signage/library/upload')
      const asset = await uploadSignageAsset(onePixelPngFile(`시나리오-사이니지-${Date.now().toString(36)}.png`))
      noteTrace(context, { kind: 'asset', id: asset._id })
      context.set('assetId', asset._id)
      context.set('assetUrl', asset.url)
    },
    check(context) {
      const assetId = textOf(context.get('assetId'))
      if (!assetId) return { pass: false, detail: '자산 생성 대기' }
      return { pass: true, detail: `자산 …${ending(assetId, 6)}`, evidence: { assetId, assetUrl: context.get('assetUrl') } }
    },
  },
  {
    id: 'create-playlist',
    kind: 'when',
    mode: 'auto',
    title: '플레이리스트 편성',
    instruction: '올린 이미지로 플레이리스트를 만듭니다.',
    timeoutMs: 20_000,
    async run(context) {
      const asset_id = needed(context, 'assetId', '자산 없음 — 이전 단계 실패')
      const { signageApi } = await signage()
      const item = { asset_id, dwell_sec: 4, transition: 'fade' as const, enabled: true }
      const { _id, items } = await signageApi.createPlaylist(`시나리오 편성 ${formatDateTimeLong(Date.now())}`, [item])
      noteTrace(context, { kind: 'playlist', id: _id })
      context.set('playlistId', _id)
      context.set('itemCount', items.length)
    },
    check(context) {
      const playlistId = textOf(context.get('playlistId'))
      if (!playlistId) return { pass: false, detail: '플레이리스트 생성 대기' }
      return { pass: true, detail: `편성 …${ending(playlistId, 6)}`, evidence: { playlistId, itemCount: context.get('itemCount') } }
    },
  },
  {
    id: 'pair-assign',
    kind: 'when',
    mode: 'auto',
    title: '이 PC 를 화면으로 등록하고 배정',
    instruction: '이 PC 를 사이니지 화면으로 등록하고 플레이리스트를 배정합니다.',
    timeoutMs: 20_000,
    async run(context) {
      const playlist_id = needed(context, 'playlistId', '플레이리스트 없음')
      const displayId = await pairForTheRun(context)
      const { signageApi } = await signage()
      await signageApi.updateDisplay(displayId, { assignment: { kind: 'playlist', playlist_id, schedule_id: null } })
    },
    check(context) {
      const displayId = textOf(context.get('displayId'))
      if (!displayId) return { pass: false, detail: '화면 등록 대기' }
      return { pass: true, detail: `화면 …${ending(displayId, 6)}`, evidence: { displayId } }
    },
  },
  {
    id: 'resolve-playlist',
    kind: 'then',
    mode: 'auto',
    title: '서버가 편성을 내려 주는지 확인',
    instruction: '플레이어가 받는 편성에 올린 이미지가 있는지 확인합니다.',
    timeoutMs: 20_000,
    pollMs: 1000,
    async check(context) {
      const { answer, revision = '', items } = await fetchResolved()
      context.set('resolved', answer)
      context.set('revision1', revision)
      if (answer.empty || items !== 1) return { pass: false, detail: JSON.stringify(answer) }
      return { pass: true, detail: `항목 ${items}개 · rev …${ending(revision, 12)}`, evidence: { revision, resolvedItems: items } }
    },
  },
  {
    id: 'revision-bump',
    kind: 'then',
    mode: 'auto',
    title: '편성을 바꾸면 revision 이 바뀌는지 확인',
    instruction: '플레이리스트를 바꾸고 화면이 새 편성을 받는지 확인합니다.',
    timeoutMs: 20_000,
    async run(context) {
      const playlistId = needed(context, 'playlistId', '편성/자산 없음')
      const asset_id = needed(context, 'assetId', '편성/자산 없음')
      const { signageApi } = await signage()
      await signageApi.updatePlaylist(playlistId, [{ asset_id, dwell_sec: 9, transition: 'none', enabled: true }])
      context.set('revision2', (await fetchResolved()).revision)
    },
    check(context) {
      const revisionBefore = textOf(context.get('revision1'))
      const revisionAfter = textOf(context.get('revision2'))
      const pass = Boolean(revisionBefore && revisionAfter && revisionBefore !== revisionAfter)
      return { pass, detail: pass ? 'revision 변경됨' : 'revision 이 그대로입니다', evidence: { revisionBefore, revisionAfter } }
    },
  },
  {
    id: 'proof-of-play',
    kind: 'then',
    mode: 'auto',
    title: '재생 증빙 집계 확인',
    instruction: '재생 기록을 보내고 증빙 리포트에 집계되는지 확인합니다.',
    timeoutMs: 20_000,
    pollMs: 1000,
    async run(context) {
      const asset_id = needed(context, 'assetId', '자산 없음')
      const { signageRequest } = await signage()
      const event = {
        asset_id,
        playlist_id: textOf(context.get('playlistId')) ?? null,
        played_at: new Date().toISOString(),
        duration_shown_sec: 9,
      }
      await signageRequest('/displays/me/play-events', 'POST', { events: [event, event] })
    },
    async check(context) {
      const { signageApi } = await signage()
      const { by_asset } = await signageApi.getProofOfPlay({})
      const assetPlays = by_asset.find(({ asset_id }) => asset_id === context.get('assetId'))?.plays ?? 0
      return { pass: assetPlays >= 2, detail: `재생 ${assetPlays}회 집계`, evidence: { assetPlays } }
    },
  },
  {
    id: 'view-report',
    kind: 'then',
    mode: 'confirm',
    title: '재생 리포트 눈으로 확인',
    instruction:
      '사이니지 플러그인의 재생 리포트 탭에 방금 집계된 재생 횟수가 보이나요? 사이드바에 디지털 사이니지가 없으면 이 단계는 건너뛰어도 됩니다.',
    target: signagePlugin,
  },
]

const signagePipelinePack: ScenarioPack = {
  id: 'digital-signage',
  title: '디지털 사이니지',
  group: '연동',
  scenarios: [
    {
      id: 'signage-pipeline',
      title: '사이니지 편성·배포·증빙 검증',
      summary: '업로드 → 플레이리스트 → 이 PC 등록·배정 → 서버 편성 → revision 변경 → 재생 증빙 집계까지 단계별로 검증합니다.',
      tags: ['signage', 'playlist', 'proof-of-play', 'integration'],
      estimatedMin: 3,
      async preflight() {
        try {
          await (await signage()).signageApi.listPlaylists()
        } catch (failure) {
          return { ok: false, reasons: [`사이니지 API 미응답: ${scenarioErrorText(failure)}`] }
        }
        return { ok: true, reasons: ['이 PC 가 일시적으로 사이니지 화면으로 등록됩니다(teardown 에서 자동 해제).'] }
      },
      setup: beginRun,
      teardown: endRun,
      steps: signagePipelineSteps,
    },
  ],
}

export const pack = signagePipelinePack
