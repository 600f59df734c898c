import { expect, it } from 'vitest'
import { translationDictionaries } from '~/foundation/i18n/dictionaries'
import { lookupTranslation } from '~/foundation/i18n/translate'
import { contractColor, pipelineStages, stageColor, stageKey, statusColor } from './project-status'
import { chartColors } from './tones'

it.each([
  ['진행 완료', chartColors.emerald],
  ['세금계산서 발행', chartColors.emerald],
  ['진행중', chartColors.sky],
  ['7월 예정', chartColors.amber],
  ['', chartColors.slate],
  [undefined, chartColors.slate],
])('a project that is %j', (status, color) => expect(statusColor(status)).toBe(color))

it.each([
  ['계약서 작성완료', chartColors.emerald],
  ['직계약', chartColors.indigo],
  ['가수주', chartColors.amber],
  ['협의중', chartColors.slate],
])('a contract that is %j', (status, color) => expect(contractColor(status)).toBe(color))

it('names every stage in both languages, and takes an unknown one for the first', () => {
  const nameIn = (locale: 'ko' | 'en') => (stage: string) =>
    lookupTranslation(translationDictionaries[locale], `projects.proposals.${stageKey(stage)}`)
  expect(pipelineStages.map(nameIn('ko'))).toEqual(['발굴', '제안', '협상', '수주', '실패'])
  expect(pipelineStages.map(nameIn('en'))).not.toContain(undefined)
  expect(stageColor('archived')).toBe(stageColor('lead'))
})
