/*
 * Supplies a fixed list of finished items, which seed.ts imports into a project of their own. A
 * row gives just the id, category, title and description; buildSessionItem adds the fields that
 * are the same for the whole list. The list is built when the module loads, so its timestamps tell
 * the time of loading and not when the work was done.
 */
import { nowIso, type VisionItem } from '../data/records'

/**
 * Written into the items here and used by seed.ts as the id of the project it creates, so both
 * sides have to share this constant. The value is stored with the data: after a change, items
 * saved earlier would still point to the old id.
 */
export const sessionOneProjectId = 'p-session1'

/** An item that was done before the roadmap existed, kept to recognise what comes back. */
function buildSessionItem(id: string, category: string, title: string, description: string): VisionItem {
  // Read once per item, so that its creation, update, completion and history entry carry exactly
  // the same time.
  const now = nowIso()
  // Completion is expressed in several fields that have to agree: the status, the progress of 100,
  // completed_at and the progress in the single history entry.
  return {
    id,
    project_id: sessionOneProjectId,
    source: 'manual',
    title,
    description,
    category,
    priority: 'immediate',
    status: 'done',
    progress: 100,
    dependencies: [],
    decisions: [],
    updates: [{ at: now, by: 'session-1-import', delta: '세션 import 시 완료 표시', progress: 100 }],
    pr_links: [],
    created_at: now,
    updated_at: now,
    completed_at: now,
  }
}

/**
 * These texts are stored in the items as they stand. A constant keeps the spelling equal within a
 * category; an edit here does not reach items that are already stored, because the import adds
 * missing ones and leaves the others alone.
 */
const stability = '안정성'
const sideIssues = '안정성 (곁가지)'
const server = '서버 정비'
const experience = 'UX'
const security = '보안'
const operations = '운영'
const infrastructure = '플러그인 인프라'
const vision = 'Vision'

/**
 * The id decides whether an item counts as missing, and items are looked up by id alone, so an id
 * must be unique across the roadmap items as well and stay with its row. A row added later does
 * not reach a roadmap whose session marker is already set. The list has 31 rows, a number that
 * seed.test.ts expects.
 */
export const sessionOneItems: VisionItem[] = [
  buildSessionItem('S-1', stability, '#1 재접속 뒤 메시지가 두 번 보임', '다시 받은 메시지를 id로 걸러 한 번만 보이게 했다.'),
  buildSessionItem('S-2', stability, '#2 소켓이 끊긴 채 살아 있음', '응답 없는 연결을 25초 신호로 찾아내 새로 연결한다.'),
  buildSessionItem('S-3', stability, '#3 절전에서 깨면 목록이 멈춤', '깨어난 순간 채널 목록과 안 읽은 수를 다시 받는다.'),
  buildSessionItem('S-4', stability, '#4 큰 이미지가 스크롤을 밀어냄', '그림의 크기를 먼저 잡아 두어 대화가 움직이지 않는다.'),
  buildSessionItem('S-5', stability, '#5 전송 실패가 조용히 사라짐', '실패한 메시지를 남기고 다시 보내기 버튼을 붙였다.'),
  buildSessionItem('S-6', stability, '#6 여러 창에서 읽음 표시가 어긋남', '읽은 자리를 서버에 모아 저장하고 모든 창이 따른다.'),
  buildSessionItem('S-7', stability, '#7 오래 켜 두면 메모리가 늘어남', '닫은 대화의 구독과 타이머를 함께 정리했다.'),
  buildSessionItem('S-8', stability, '#8 서버 재시작 때 접속이 몰림', '재접속 간격을 조금씩 늘리고 사람마다 흩어 놓았다.'),
  buildSessionItem('S-9', stability, '#9 스레드 답글 순서가 뒤바뀜', '받은 순서가 아니라 서버가 매긴 시각으로 정렬한다.'),
  buildSessionItem('S-10', stability, '#10 잘못된 메시지 하나가 화면을 비움', '읽을 수 없는 메시지는 그 줄만 비우고 나머지를 보인다.'),
  buildSessionItem('A-1', sideIssues, '#11 첨부 취소 뒤 빈 칸이 남음', '취소한 파일의 자리도 목록에서 함께 지운다.'),
  buildSessionItem('A-2', sideIssues, '#12 알림 소리가 겹쳐 울림', '짧은 사이에 온 알림은 소리를 한 번만 낸다.'),
  buildSessionItem('A-3', sideIssues, '#13 이름이 바뀐 채널을 못 찾음', '이전 이름으로 저장된 링크도 새 채널로 잇는다.'),
  buildSessionItem('A-4', sideIssues, '#14 날짜 구분선이 하루 밀림', '날짜를 서버가 아니라 보는 사람의 시간대로 나눈다.'),
  buildSessionItem('A-5', sideIssues, '#15 긴 코드가 대화창을 넓힘', '코드 칸 안에서만 옆으로 움직이게 했다.'),
  buildSessionItem('D-1', server, '#16 쓰지 않는 예약 작업 정리', '겹쳐 돌던 정리 작업 네 개를 하나로 합쳤다. 새벽 부하가 줄었다.'),
  buildSessionItem('L-1', experience, '#17 첫 화면이 늦게 뜸', '당장 필요 없는 도구는 열 때 불러온다.'),
  buildSessionItem('SEC-1', security, '#18 주소에 남는 토큰 제거', '파일 주소의 토큰을 짧게 쓰고 버리는 것으로 바꾸었다.'),
  buildSessionItem('SEC-2', security, '#19 파일 형식 위장 막기', '확장자가 아니라 내용으로 형식을 확인한다.'),
  buildSessionItem('SEC-3', security, '#20 로그인 시도 제한', '잇달아 틀리면 잠시 막고 본인에게 알린다.'),
  buildSessionItem('SEC-4', security, '#21 메일 본문의 스크립트 차단', '메일은 격리된 틀 안에서만 보여 준다.'),
  buildSessionItem('SEC-5', security, '#22 퇴사자 세션 즉시 종료', '계정을 닫으면 모든 기기의 접속이 함께 끝난다.'),
  buildSessionItem('SEC-6', security, '#23 비공개 채널 검색 누출', '검색 결과를 돌려주기 전에 채널 권한을 다시 확인한다.'),
  buildSessionItem('SEC-7', security, '#24 로그에 남던 개인정보 가리기', '전화번호와 주소는 저장하기 전에 지운다.'),
  buildSessionItem('DISK-1', operations, '#25 디스크 부족 미리 알리기', '남은 공간이 15% 아래로 내려가면 운영 채널에 알린다.'),
  buildSessionItem('P-1', infrastructure, '#26 플러그인별 저장소 분리', '플러그인은 자기 데이터만 읽고 쓴다.'),
  buildSessionItem('P-2', infrastructure, '#27 권한을 묻고 기억하기', '처음 열 때 필요한 권한을 보여 주고 답을 기억한다.'),
  buildSessionItem('P-3', infrastructure, '#28 플러그인 오류 가두기', '도구 하나가 멈춰도 메신저는 계속 쓸 수 있다.'),
  buildSessionItem('P-4', experience, '#29 도구를 새 창으로 열기', '대화를 보면서 도구를 함께 쓸 수 있다. 창의 자리를 기억한다.'),
  buildSessionItem('V-1', vision, 'Vision 첫 화면', '로드맵을 기한별로 모아 보고 항목을 열어 진행을 고친다.'),
  buildSessionItem('V-2', vision, 'Vision 진행 이력', '누가 언제 무엇을 바꾸었는지 항목마다 남긴다.'),
]
