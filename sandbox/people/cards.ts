/*
 * Makes the payloads of the special messages, such as reports, requests, mails and shared screens,
 * and returns them in a map under the names by which texts refer to them. Deadlines and past times
 * are worked out from the office clock at the moment of the call, through two small helpers, while
 * the rest is fixed sample data. Each call builds a new map with new objects, so a caller that
 * needs the same cards again has to keep the map.
 */
import type { AnyCard } from '~/platform/bridge/card-records'
import type { OfficeClock } from './office-clock'

/** The data of a special message type, and the key the client reads it by. */
export interface Card {
  /**
   * Taken from the client's own card records, so a type that they do not know is refused by the
   * compiler.
   */
  type: AnyCard['type']
  /**
   * Often the same word as the type, but it cannot be derived from it: `inventory_item` is read by
   * `inventory`, and `forwarded` by `forward`.
   */
  key: string
  /**
   * The fields differ from type to type and are not checked here: a misspelt or missing one
   * compiles, and shows only where the card is read.
   */
  data: Record<string, unknown>
}

/** The cards that the texts under `talk/` name. */
export function createCards(clock: OfficeClock): Map<string, Card> {
  // The clock takes the time of day as minutes since midnight: `iso(1, 9, 12)` asks for minute 552
  // of one day back, `iso(1, 15, 40)` for minute 940. The outcome is written in UTC, so its hour
  // can differ from the one given here.
  const iso = (daysBack: number, hour: number, minute: number) => new Date(clock.at(daysBack, hour * 60 + minute)).toISOString()
  // Gives a deadline ahead of now, counted in working days by the clock: `due(2, 18)` is six in
  // the evening, local time, on the second one. The sample is therefore never overdue at the
  // moment it is made.
  const due = (days: number, hour: number) => {
    const date = clock.workdayAfter(clock.now, days)
    // With one argument only the hour changes; minutes and seconds stay as the clock gave them.
    date.setHours(hour)
    // In a time zone nine hours ahead of UTC, 18:00 is written as 09:00 with a Z.
    return date.toISOString()
  }

  // The names are the link to the texts, so renaming one means changing the texts that use it. Of
  // two entries with the same name the later would silently win. Where a type appears twice, the
  // entries show different states: one shared screen is live and the other has ended, with an
  // `ended_at`; one mail has attachments and a completed summary, the other has neither and leaves
  // the summary fields out. A live share has no end time, so keep status and fields in step when
  // changing them.
  return new Map<string, Card>([
    [
      'preorder-report',
      {
        type: 'report',
        key: 'report',
        data: {
          title: '성수 사전 예약 리포트',
          summary: '이번 주 · 주말 예약이 평일의 2.4배입니다',
          kpis: [
            { label: '예약', value: '1,284' },
            { label: '재방문', value: '31%' },
            { label: '알림 동의', value: '92%' },
          ],
          slug: 'seongsu-preorders',
          share_token: 'seongsu-preorders-share',
          portal_base: '',
          rev: 3,
        },
      },
    ],
    [
      'visitor-report',
      {
        type: 'report',
        key: 'report',
        data: {
          title: '부산 전시관 관람 동선',
          summary: '2관 입구에서 평균 40초 멈춥니다',
          kpis: [
            { label: '관람객', value: '8,412' },
            { label: '안내 화면 조회', value: '5,930' },
          ],
          slug: 'busan-visitors',
          share_token: 'busan-visitors-share',
          portal_base: '',
          rev: 1,
        },
      },
    ],
    [
      'safety-papers',
      {
        type: 'doc_request',
        key: 'doc_request',
        data: {
          request_id: 'doc-safety-papers',
          title: '성수 현장 안전교육 이수증',
          mode: 'assigned',
          status: 'open',
          due_at: due(2, 18),
          requester_tag: 'harin.park',
          assignee_count: 5,
        },
      },
    ],
    [
      'site-rules',
      {
        type: 'ack_request',
        key: 'ack_request',
        data: { request_id: 'ack-site-rules', title: '현장 안전 수칙 개정', status: 'open', due_at: due(3, 18), required_count: 14 },
      },
    ],
    [
      'entrance-share',
      {
        type: 'screen_share',
        key: 'screen_share',
        data: {
          call_id: 'share-entrance',
          sharer_tag: 'doyun.lee',
          sharer_name: '이도윤',
          sharer_device_id: 'device-doyun-desk',
          source_label: '입구 디스플레이',
          status: 'live',
        },
      },
    ],
    [
      'layout-share',
      {
        type: 'screen_share',
        key: 'screen_share',
        data: {
          call_id: 'share-layout',
          sharer_tag: 'seoyeon.kim',
          sharer_name: '김서연',
          sharer_device_id: 'device-seoyeon-desk',
          source_label: '시안 정리',
          status: 'ended',
          ended_at: iso(1, 15, 40),
        },
      },
    ],
    [
      'kiosk-test',
      {
        type: 'android_mirror',
        key: 'android_mirror',
        data: {
          session_id: 'mirror-kiosk',
          status: 'live',
          device_label: '매표소 태블릿',
          control_allowed: true,
          host_name: '문가람',
          host_user_tag: 'garam.moon',
        },
      },
    ],
    [
      'pier-mail',
      {
        type: 'mail_card',
        key: 'mail_card',
        data: {
          card_id: 'mail-pier-power',
          subject: '뚝섬 선착장 야간 전원 차단 안내',
          from_name: '선착장 운영사 시설팀',
          from_addr: 'facility@pier.example',
          date: iso(1, 9, 12),
          preview: '안녕하세요. 이번 주 토요일 새벽 1시부터 4시까지 선착장 전원을 차단합니다. 화면 장비는 미리 꺼 주시기 바랍니다.',
          has_attach: true,
          attach_count: 2,
          summary: '· 토요일 01:00~04:00 선착장 전원 차단\n· 화면 장비는 금요일 밤까지 꺼 둘 것\n· 복구 뒤 운영사에 정상 여부 회신',
          summary_status: 'completed',
        },
      },
    ],
    [
      'quote-mail',
      {
        type: 'mail_card',
        key: 'mail_card',
        data: {
          card_id: 'mail-lounge-quote',
          subject: '라운지 안내 화면 견적 요청드립니다',
          from_name: '고은별',
          from_addr: 'eunbyeol.go@lounge.example',
          date: iso(3, 11, 5),
          preview: '지난주 미팅에서 말씀 나눈 대로 입구 1식, 탑승 안내 2식 기준으로 견적 부탁드립니다.',
          has_attach: false,
          attach_count: 0,
        },
      },
    ],
    [
      'install-manual',
      {
        type: 'vault_file',
        key: 'vault_file',
        data: { file_id: 'vault-install-manual', name: '실외 디스플레이 설치 매뉴얼.pdf', size: 3_481_600, version_no: 4 },
      },
    ],
    [
      'site-photos',
      {
        type: 'inventory_item',
        key: 'inventory',
        data: {
          item_id: 'library-site-photos',
          kind: 'image',
          title: '성수 현장 사진 모음',
          owner_user_tag: 'harin.park',
          thumb_url: null,
        },
      },
    ],
    [
      'wifi-secret',
      {
        type: 'secret',
        key: 'secret',
        data: {
          entry_id: 'vault-entry-seongsu-wifi',
          entry_title: '성수 현장 무선 공유기',
          username: 'admin',
          level: 'use',
          expires_at: null,
        },
      },
    ],
    [
      'pier-camera',
      {
        type: 'camera',
        key: 'camera',
        data: {
          name: '뚝섬 선착장',
          label: '승선장 입구',
          vendor: '실외 고정형',
          location: '뚝섬 2번 기둥',
          protocol: 'whep',
          url: 'https://camera.brevant.example/pier-2/whep',
          thumbnail: null,
        },
      },
    ],
    [
      'forwarded-notice',
      {
        type: 'forwarded',
        key: 'forward',
        data: {
          original_sender_tag: 'harin.park',
          original_sender_name: '박하린',
          source: 'channel',
          source_label: '현장 설치',
          original_title: null,
          original_body: '내일 새벽부터 비 예보 있습니다. 실외 작업은 **오후로** 미룰게요. 자재는 천막 안으로 옮겨 주세요.',
          reply_count: 3,
          last_reply_by_tag: 'donghyun.seo',
          last_reply_by_name: '서동현',
        },
      },
    ],
  ])
}
