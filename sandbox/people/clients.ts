/** Somebody that the company works for. */
export interface Client {
  name: string
  /** Of their mail addresses. */
  domain: string
  /**
   * Postal address, in contrast to the mail domain above.
   */
  address: string
  /** The places at which they have screens. */
  sites: string[]
}

/**
 * Sites come last as a rest parameter, so a client takes any number of them. The domain is
 * completed here: monohaus becomes monohaus.example, under an ending that is reserved for
 * examples.
 */
const client = (name: string, domain: string, address: string, ...sites: string[]): Client => ({
  name,
  domain: `${domain}.example`,
  address,
  sites,
})

/**
 * Each domain appears once, so a mail domain points to a single client.
 */
export const clients: readonly Client[] = [
  client('강릉 바다박물관', 'badamuseum', '강원 강릉시 해안로 210', '강릉 바다박물관 어린이관', '강릉 바다박물관 로비'),
  client('모노하우스', 'monohaus', '서울 성동구 연무장길 41', '모노하우스 한남점', '모노하우스 판교점', '모노하우스 본사'),
  client('부산해양전시관', 'busanexpo', '부산 영도구 해양로 88', '부산 전시관 본관', '부산 전시관 야외 광장'),
  client('한강나루운영', 'hannaru', '서울 영등포구 여의동로 290', '여의도 선착장', '뚝섬 선착장', '망원 선착장'),
  client('새솔병원', 'saesol', '경기 성남시 분당구 새솔로 12', '새솔병원 본관', '새솔병원 검진센터', '새솔병원 어린이병동'),
  client('누리도서관재단', 'nurilib', '세종 한누리대로 502', '세종 누리도서관', '청주 누리도서관'),
  client('온담호텔', 'ondamhotel', '제주 서귀포시 중문로 77', '온담호텔 제주', '온담호텔 여수', '온담호텔 경주'),
  client('별마루과학관', 'byeolmaru', '대전 유성구 과학로 150', '별마루과학관 천체관', '별마루과학관 체험동'),
  client('다온백화점', 'daonmall', '대구 중구 동성로 30', '다온백화점 대구점', '다온백화점 광주점', '다온백화점 식품관'),
  client('푸른길교통', 'pureungil', '인천 남동구 정각로 9', '송도 환승센터', '부평 터미널'),
]
