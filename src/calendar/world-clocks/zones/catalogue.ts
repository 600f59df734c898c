/*
 * Finds time zones by typed text and gives their flags. A fixed map holds flag and keywords for
 * the usual destinations, in Korean and English; searching joins a zone's name and keywords into
 * one lower-case text and looks for the query in it. Zones from listTimeZones that the map lacks
 * can be found too, by name alone, and come after the map's own. ZonePicker shows the result in
 * the order given here.
 */
import { fallbackTimeZones, listTimeZones } from '~/foundation/clocks/time-zones'

/** The zones that people here travel to, in the order in which a search offers them. */
const catalogue = new Map([
  ['Asia/Seoul', { flag: '🇰🇷', keywords: '서울 한국 대한민국 korea' }],
  ['Asia/Tokyo', { flag: '🇯🇵', keywords: '도쿄 동경 일본 japan tokyo' }],
  ['Asia/Shanghai', { flag: '🇨🇳', keywords: '상하이 상해 베이징 중국 china beijing shanghai' }],
  ['Asia/Singapore', { flag: '🇸🇬', keywords: '싱가포르 singapore' }],
  ['Asia/Kolkata', { flag: '🇮🇳', keywords: '콜카타 뭄바이 델리 인도 india mumbai delhi' }],
  ['Asia/Dubai', { flag: '🇦🇪', keywords: '두바이 아부다비 아랍에미리트 uae dubai' }],
  ['Asia/Bangkok', { flag: '🇹🇭', keywords: '방콕 태국 thailand bangkok' }],
  ['Asia/Ho_Chi_Minh', { flag: '🇻🇳', keywords: '호치민 하노이 사이공 베트남 vietnam hanoi saigon' }],
  ['Asia/Jakarta', { flag: '🇮🇩', keywords: '자카르타 인도네시아 indonesia jakarta' }],
  ['Asia/Manila', { flag: '🇵🇭', keywords: '마닐라 필리핀 philippines manila' }],
  ['Asia/Hong_Kong', { flag: '🇭🇰', keywords: '홍콩 hongkong hong kong' }],
  ['Asia/Taipei', { flag: '🇹🇼', keywords: '타이베이 대만 타이완 taiwan taipei' }],
  ['Europe/Warsaw', { flag: '🇵🇱', keywords: '바르샤바 폴란드 poland warsaw' }],
  ['Europe/London', { flag: '🇬🇧', keywords: '런던 영국 london uk britain england' }],
  ['Europe/Paris', { flag: '🇫🇷', keywords: '파리 프랑스 paris france' }],
  ['Europe/Berlin', { flag: '🇩🇪', keywords: '베를린 뮌헨 독일 berlin munich germany' }],
  ['Europe/Madrid', { flag: '🇪🇸', keywords: '마드리드 스페인 madrid spain' }],
  ['Europe/Rome', { flag: '🇮🇹', keywords: '로마 밀라노 이탈리아 rome milan italy' }],
  ['Europe/Amsterdam', { flag: '🇳🇱', keywords: '암스테르담 네덜란드 amsterdam netherlands' }],
  ['Europe/Moscow', { flag: '🇷🇺', keywords: '모스크바 러시아 moscow russia' }],
  ['Europe/Istanbul', { flag: '🇹🇷', keywords: '이스탄불 터키 튀르키예 istanbul turkey turkiye' }],
  ['Europe/Prague', { flag: '🇨🇿', keywords: '프라하 체코 prague czech' }],
  ['America/New_York', { flag: '🇺🇸', keywords: '미국 동부 뉴욕 조지아 애틀랜타 워싱턴 보스턴 usa eastern new york georgia atlanta' }],
  ['America/Chicago', { flag: '🇺🇸', keywords: '미국 중부 시카고 댈러스 휴스턴 usa central chicago dallas houston' }],
  ['America/Denver', { flag: '🇺🇸', keywords: '미국 산악 덴버 솔트레이크 피닉스 usa mountain denver phoenix' }],
  [
    'America/Los_Angeles',
    { flag: '🇺🇸', keywords: '미국 서부 로스앤젤레스 엘에이 샌프란시스코 시애틀 usa pacific los angeles la san francisco seattle' },
  ],
  ['America/Anchorage', { flag: '🇺🇸', keywords: '미국 알래스카 앵커리지 usa alaska anchorage' }],
  ['Pacific/Honolulu', { flag: '🇺🇸', keywords: '미국 하와이 호놀룰루 usa hawaii honolulu' }],
  ['America/Sao_Paulo', { flag: '🇧🇷', keywords: '상파울루 브라질 sao paulo brazil' }],
  ['America/Mexico_City', { flag: '🇲🇽', keywords: '멕시코시티 멕시코 mexico city' }],
  ['America/Toronto', { flag: '🇨🇦', keywords: '토론토 캐나다 toronto canada' }],
  ['Australia/Sydney', { flag: '🇦🇺', keywords: '시드니 멜버른 호주 sydney melbourne australia' }],
  ['Pacific/Auckland', { flag: '🇳🇿', keywords: '오클랜드 뉴질랜드 auckland new zealand' }],
  ['Africa/Johannesburg', { flag: '🇿🇦', keywords: '요하네스버그 남아공 johannesburg south africa' }],
  ['Africa/Cairo', { flag: '🇪🇬', keywords: '카이로 이집트 cairo egypt' }],
  ['UTC', { flag: '🌐', keywords: '협정세계시 그리니치 utc gmt' }],
])

/** Stands where a zone has no flag. */
export const clockFace = '🕘'

/** Empty for a zone outside the catalogue. */
export const timeZoneFlag = (zone: string): string => catalogue.get(zone)?.flag ?? ''

/**
 * Slashes and underscores become spaces, so "new york" finds America/New_York through "america new
 * york". The query has to occur in one piece: "미국 동부" matches there, the same words in reverse
 * order do not.
 */
const searchTextOf = (zone: string) => `${zone.replaceAll(/[/_]/g, ' ')} ${catalogue.get(zone)?.keywords ?? ''}`.toLowerCase()

/** Without a query, the usual zones, however many they are. */
export function searchTimeZones(query: string, most = 14): readonly string[] {
  // Lower case on both sides makes the search blind to case, and a query of spaces counts as none.
  const wanted = query.trim().toLowerCase()
  if (!wanted) return fallbackTimeZones
  // A set keeps the order of first insertion, so the catalogue leads and a zone in both lists
  // stands once. Twice would also give ZonePicker two rows with the same key.
  const zones = new Set([...catalogue.keys(), ...listTimeZones()])
  // The cut comes after the filter, so it drops the last matches, those outside the catalogue
  // first. For "asia" the catalogue's twelve Asian zones come first, and with the usual limit of
  // 14 at most two others fit behind them.
  return [...zones].filter((zone) => searchTextOf(zone).includes(wanted)).slice(0, most)
}
