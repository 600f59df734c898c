/**
 * Two finished reports and two small interactive pages that the portal serves as they stand.
 * `reports` joins each report to its slug, its share token and the attachments that token opens,
 * so a picture or video used in a block must also be listed there. Each custom component has its
 * page in `livePages`, whose keys are compared with the undecoded path; that is why the space in
 * "visitor flow" is written %20. A page's button steps through its texts and starts over after the
 * last: with four steps, the fourth press shows the first again.
 */
const days = ['월', '화', '수', '목', '금', '토', '일']

/**
 * The figures agree with each other, so change them together. Mobile bookings add up to 856 and
 * web bookings to 428, which makes the 1,284 of the summary, and two thirds of them mobile. The
 * sources in the donut, 610, 372, 238 and 64, give the same total. The area chart is the running
 * sum of both bar series: 120 on the first day, 246 after the second, 1,284 at the end. The
 * weekend's 314.5 a day against 131 on weekdays is the 2.4 of the summary.
 */
const preorders = {
  title: '성수 사전 예약 리포트',
  summary: '이번 주 예약은 1,284건입니다. 주말 하루의 예약이 평일의 2.4배입니다.',
  blocks: [
    {
      type: 'metricRow',
      items: [
        { value: '1,284', label: '예약', sub: '지난주 1,052건' },
        { value: '31%', label: '재방문' },
        { value: '92%', label: '알림 동의' },
      ],
    },
    { type: 'h2', text: '언제 예약하나' },
    {
      type: 'p',
      text: '예약은 **토요일**에 가장 많고, 셋 중 둘이 `모바일`에서 들어옵니다. [예약 화면 시안](/proto/booking/)도 함께 보세요.',
    },
    {
      type: 'chart',
      chartType: 'bar',
      stacked: true,
      title: '요일별 예약',
      labels: days,
      series: [
        { name: '모바일', values: [80, 84, 88, 86, 98, 222, 198] },
        { name: '웹', values: [40, 42, 44, 43, 50, 110, 99] },
      ],
    },
    {
      type: 'chart',
      chartType: 'donut',
      title: '유입 경로',
      unit: '건',
      labels: ['SNS', '검색', '매장 QR', '기타'],
      series: [{ name: '예약', values: [610, 372, 238, 64] }],
    },
    {
      type: 'chart',
      chartType: 'area',
      title: '누적 예약',
      caption: '취소 제외',
      labels: days,
      series: [{ name: '누적', values: [120, 246, 378, 507, 655, 987, 1284] }],
    },
    { type: 'h3', text: '예약 화면을 고친 뒤' },
    { type: 'p', text: '![예약 화면](/api/attachments/booking-page.webp)' },
    {
      type: 'beforeAfter',
      head: { label: '항목' },
      pairs: [
        { label: '입력 단계', before: '5단계', after: '**3단계**', gain: '2단계 줄임' },
        { label: '완료율', before: '58%', after: '**74%**', gain: '+16%p' },
      ],
    },
    { type: 'note', tone: 'warn', title: '주의', text: '토요일 14시는 이미 정원의 **95%** 입니다.' },
    { type: 'customComponent', name: 'proto:booking', caption: '예약 인원 고르기', embedHeight: 160 },
    { type: 'divider' },
    { type: 'tags', items: ['성수', '사전 예약', '주간'] },
  ],
}

/**
 * Here too the numbers hang together. The hourly values add up to 3,500 on weekdays and 4,912 at
 * weekends, which is the 8,412 of the summary. The pie's 3,320, 1,780 and 830 make 5,930 lookups,
 * the same as the table's 1,480, 3,610 and 840. The -6 for the third hall in the bar chart is the
 * six seconds named in the success note, and that chart mixes negative and positive values, which
 * the other charts don't. The component's name has a space in it, so its address has to be
 * encoded.
 */
const visitors = {
  title: '부산 전시관 관람 동선',
  summary: '관람객 8,412명의 동선입니다. 2관 입구에서 평균 40초 멈춥니다.',
  blocks: [
    { type: 'lead', text: '멈춘 사람의 대부분이 **안내 화면**에서 다음 전시실을 찾았습니다.' },
    {
      type: 'kvList',
      items: [
        { k: '기간', v: '지난 4주' },
        { k: '방법', v: '입구 센서와 안내 화면의 `조회 기록`' },
      ],
    },
    { type: 'p', text: '![전시관 안내도](/api/attachments/guide-map.webp)' },
    {
      type: 'chart',
      chartType: 'line',
      title: '시간대별 관람객',
      labels: ['9시', '10시', '11시', '12시', '13시', '14시', '15시', '16시', '17시'],
      series: [
        { name: '평일', values: [180, 340, 460, 380, 440, 560, 520, 400, 220] },
        { name: '주말', values: [220, 460, 640, 560, 680, 820, 760, 512, 260] },
      ],
    },
    {
      type: 'chart',
      chartType: 'pie',
      title: '안내 화면에서 찾은 것',
      labels: ['길 찾기', '전시 해설', '편의 시설'],
      series: [{ name: '조회', values: [3320, 1780, 830] }],
    },
    {
      type: 'chart',
      chartType: 'bar',
      title: '지난달과 견준 멈춤 시간 (초)',
      labels: ['로비', '1관', '2관 입구', '3관'],
      series: [{ name: '변화', values: [-4, 2, 18, -6] }],
    },
    {
      type: 'table',
      caption: '구역별 멈춤',
      head: ['구역', '평균', '안내 화면 조회'],
      rows: [
        ['로비', '12초', '1,480'],
        ['**2관 입구**', '**40초**', '3,610'],
        ['3관', '9초', '840'],
      ],
    },
    { type: 'callout', text: '화살표가 양쪽을 가리켜서 어디가 먼저인지 모르겠어요.', cite: '관람객 인터뷰' },
    { type: 'h2', text: '제안' },
    { type: 'list', ordered: true, items: ['2관 입구의 화살표를 하나로 줄입니다.', '안내 화면의 첫 장을 **길 찾기**로 바꿉니다.'] },
    {
      type: 'cards',
      columns: 2,
      items: [
        { title: '바닥 유도선', body: '1관 출구에서 2관까지 잇습니다.', meta: '2주' },
        { title: '입구 영상', body: '관람 순서를 **10초** 안에 보여 줍니다.', meta: '초안 있음' },
      ],
    },
    {
      type: 'video',
      src: '/api/attachments/entrance-loop.webm',
      poster: '/api/attachments/entrance-photo.webp',
      caption: '입구 영상 초안',
    },
    { type: 'note', tone: 'success', text: '3관은 사인을 바꾼 뒤 멈춤이 6초 줄었습니다.' },
    { type: 'customComponent', name: 'visitor flow', caption: '관람 순서', embedHeight: 160 },
    { type: 'code', caption: '집계 조건', text: "select zone, avg(dwell_seconds)\nfrom visits\nwhere hall = 'busan'\ngroup by zone" },
  ],
}

/** By slug. Between them they hold every kind of block and chart; their attachments are files of the company. */
export const reports = new Map([
  ['seongsu-preorders', { token: 'seongsu-preorders-share', component: preorders, attachments: ['booking-page.webp'] }],
  [
    'busan-visitors',
    { token: 'busan-visitors-share', component: visitors, attachments: ['guide-map.webp', 'entrance-loop.webm', 'entrance-photo.webp'] },
  ],
])

/** In Latin letters, since the portal brings no typeface. */
const livePage = (title: string, button: string, steps: string[]) => `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<title>${title}</title>
<body style="margin: 24px; font: 14px/24px system-ui, sans-serif; color: #1e293b">
<p>${title}: <output>${steps[0]}</output></p>
<button>${button}</button>
<script>
  const steps = ${JSON.stringify(steps)}
  let place = 0
  document.querySelector('button').onclick = () => (document.querySelector('output').value = steps[++place % steps.length])
</script>`

/** By path. */
export const livePages = new Map([
  ['/proto/booking/', livePage('Guests', 'One more', ['1', '2', '3', '4'])],
  ['/embed/diagram/visitor%20flow', livePage('Route', 'Next', ['Lobby', 'Hall 1', 'Hall 2', 'Hall 3'])],
])
