/*
 * Checks which chart colour a status text, a contract text or a stage leads to.
 */
import { expect, it } from 'vitest'
import { contractColor, stageColor, statusColor } from './project-status'
import { chartColors } from './tones'

// "진행 완료" holds words of two patterns and is emerald because 완료 is tried before 진행.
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

// Neither key has a case of its own, so both end as slate.
it('takes an unknown stage for the first', () => expect(stageColor('archived')).toBe(stageColor('lead')))
