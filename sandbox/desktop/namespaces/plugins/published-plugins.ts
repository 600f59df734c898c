/*
 * Defines the published plugins, each a manifest with a complete small HTML page that recalculates
 * on every input. The tax page rounds the supply amount and takes the tax as the remainder, so
 * both add up to the total: 10000 / 1.1 gives 9091, which leaves 909. The ratio page turns a width
 * of 1920 into 1920 * 9 / 16 = 1080.
 */
import type { ExternalPluginManifest } from '~/platform/bridge/namespaces/plugins'

interface PublishedPlugin extends ExternalPluginManifest {
  /** What its window shows. */
  page: string
}

/**
 * Title and content are put in as they stand, so content may bring its own markup and script. The
 * empty data icon keeps the browser from requesting a favicon.
 */
const pageOf = (title: string, content: string) => `<!doctype html>
<html lang="ko">
<meta charset="utf-8">
<link rel="icon" href="data:,">
<title>${title}</title>
<style>
  body { margin: 24px; color: #1e293b; font: 14px/22px system-ui, sans-serif }
  input { width: 100%; box-sizing: border-box; margin: 4px 0 16px; padding: 8px; border: 1px solid #d2d9e3; border-radius: 8px; font: inherit }
  output { display: block; font-size: 20px; font-weight: 700 }
</style>
${content}`

/** What the organisation's departments made for themselves. */
export const publishedPlugins: PublishedPlugin[] = [
  {
    id: 'vat-split',
    name: '부가세 나누기',
    version: '1.1.0',
    description: '합계 금액을 공급가액과 부가세로 나눕니다.',
    author: '경영지원팀',
    category: 'integration',
    permissions: [],
    page: pageOf(
      '부가세 나누기',
      `<label>합계 금액 (원) <input type="number" min="0" autofocus></label>
<output>공급가액 0원 · 부가세 0원</output>
<script>
  document.querySelector('input').oninput = ({ target }) => {
    const supply = Math.round(target.value / 1.1)
    const won = (amount) => amount.toLocaleString('ko-KR') + '원'
    document.querySelector('output').textContent = '공급가액 ' + won(supply) + ' · 부가세 ' + won(target.value - supply)
  }
</script>`,
    ),
  },
  {
    id: 'aspect-ratio',
    name: '화면 비율 계산',
    version: '0.3.0',
    description: '설치할 화면의 가로 길이에서 16:9 세로 길이를 구합니다.',
    author: '설치팀',
    category: 'integration',
    permissions: [],
    beta: true,
    page: pageOf(
      '화면 비율 계산',
      `<label>가로 (mm) <input type="number" min="0" autofocus></label>
<output>세로 0mm</output>
<script>
  document.querySelector('input').oninput = ({ target }) => {
    document.querySelector('output').textContent = '세로 ' + Math.round((target.value * 9) / 16) + 'mm'
  }
</script>`,
    ),
  },
]
