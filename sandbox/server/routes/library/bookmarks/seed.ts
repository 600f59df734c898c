/*
 * Makes bookmark entries for the shared store from a table of sites. Sharer, colour and tags are
 * set once per site and repeated for each of its pages; address, key and age are worked out from
 * the path and the page's place in the table.
 */
import { dayMs } from '~/foundation/dates/durations'
import type { SeededEntry } from '../../shell/shared-plugin-data'

/** Each site with who shared its pages, and the pages by their paths. */
const sites = [
  {
    host: 'wiki.brevant.example',
    by: 'harin.park',
    color: '#4f46e5',
    tags: ['사내', '안내'],
    pages: {
      leave: '휴가 규정',
      expenses: '경비 처리 안내',
      rooms: '회의실 이용 방법',
      travel: '출장 준비 목록',
      security: '보안 수칙',
      brand: '회사 소개 자료',
      welfare: '복리후생 한눈에 보기',
      glossary: '업무 용어 사전',
    },
  },
  {
    host: 'docs.signage.example',
    by: 'doyun.lee',
    color: '#0284c7',
    tags: ['개발', '문서'],
    pages: {
      player: '플레이어 설정 가이드',
      api: 'Content API reference',
      firmware: '펌웨어 배포 기록',
      network: '현장 네트워크 요구 사항',
      codecs: '지원하는 영상 형식',
      schedule: '편성표 작성법',
      logs: '로그 수집 방법',
      offline: '오프라인 재생 원리',
    },
  },
  {
    host: 'design.atelier.example',
    by: 'seoyeon.kim',
    color: '#7c3aed',
    tags: ['디자인'],
    pages: {
      type: '큰 화면을 위한 한글 서체',
      color: '실외 화면의 색 대비',
      motion: '모션 그래픽 사례',
      kiosk: '키오스크 접근성 지침',
      icons: '안내 픽토그램 모음',
      grid: '세로형 화면 그리드',
      cafe: 'Café menu boards',
      mockups: '매장 목업 자료',
    },
  },
  {
    host: 'parts.display.example',
    by: 'donghyun.seo',
    color: '#059669',
    tags: ['현장', '자재'],
    pages: {
      outdoor: '실외 디스플레이 사양표',
      mounts: '거치대 하중 계산',
      cables: '케이블 규격 비교',
      power: '전원 용량 산정',
      waterproof: '방수 등급 해설',
      safety: '고소 작업 안전 수칙',
      repair: '수리 접수',
      stock: '부품 재고 조회',
    },
  },
  {
    host: 'news.retail.example',
    by: 'yujin.jung',
    color: '#d97706',
    tags: ['영업', '시장'],
    pages: {
      trends: '유통 매장 동향',
      tenders: '공공 입찰 공고',
      fairs: '전시회 일정',
      rates: '옥외 광고 단가',
      popups: '팝업 스토어 사례',
      law: '옥외광고물법 해설',
      hospitals: '병원 안내 시스템 시장',
      transit: '교통 거점 광고 조사',
    },
  },
]

/**
 * Draws the icon into the address itself, so showing it needs no request to a site that doesn't
 * exist.
 */
function iconOf(color: string): string {
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 16 16"><rect width="16" height="16" rx="4" fill="${color}"/><circle cx="8" cy="8" r="3" fill="#fff"/></svg>`
  // Encoding is needed because a bare "#" would start a fragment and cut the picture off at its
  // colour; "#4f46e5" becomes "%234f46e5".
  return `data:image/svg+xml,${encodeURIComponent(picture)}`
}

/**
 * Takes the time from the caller, so all ages count back from one moment.
 */
export function seedBookmarks(now: number): SeededEntry[] {
  // Places start again with each site: its first page is 3 days old, its eighth 24. Moving a page
  // within the table therefore changes its age. The key joins host and path, as in
  // "bookmark:wiki.brevant.example-leave", so two sites may use the same path.
  return sites.flatMap(({ host, by, color, tags, pages }) =>
    Object.entries(pages).map(([path, title], place) => ({
      key: `bookmark:${host}-${path}`,
      value: { url: `https://${host}/${path}`, title, tags, favicon_url: iconOf(color) },
      by,
      at: now - (place + 1) * 3 * dayMs,
    })),
  )
}
