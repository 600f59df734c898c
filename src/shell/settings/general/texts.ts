/*
 * Holds the wording of the general settings page in Korean and English, as two records with the
 * same keys. The page picks one by locale and passes it to its rows, which read plain strings and
 * know nothing of the language. The strings are put together once, when the module loads: the name
 * of the command key and the sentences about casting are fixed from then on, and just the choice
 * between the records happens while rendering.
 */
import type { Locale } from '~/foundation/i18n/translate'
import { commandKey } from '~/foundation/window/command-key'
import { isDesktopHost } from '~/platform/bridge/host'

/** Screens are cast between desktop applications. */
const ifCast = (text: string) => (isDesktopHost ? text : '')

/**
 * The reference record: its shape becomes GeneralTexts, so a key added here is a type error in the
 * English record until it is added there too. Three headings, for language, zoom and send key,
 * carry an English word as well, for those who landed in the wrong language. The fragments given
 * to ifCast bring their own space, before the text when they end a sentence and after it when they
 * open one. Outside the desktop host, roomDescription is therefore just the example with the room
 * name, without a stray blank.
 */
const ko = {
  title: '일반',
  description: '앱 동작 방식을 변경합니다.',
  notSaved: '저장하지 못했습니다',

  languageSection: '언어 / Language',
  language: '표시 언어',
  languageDescription: 'UI 문구의 언어를 변경합니다.',

  zoomSection: '화면 및 글자 크기 / Zoom',
  zoom: '화면 배율 조정',
  zoomDescription: `고해상도 화면이나 가독성을 위해 전체 화면과 글자 크기를 조절합니다. (단축키: ${commandKey}+/-/0)`,
  zoomReset: '기본값',

  sendKeySection: '메시지 전송 키 / Send key',
  sendKey: '메시지 전송 방식',
  sendKeyDescription: '여러 줄 메시지를 자주 쓴다면 Enter 를 줄바꿈으로 바꿀 수 있습니다.',
  sendKeyOnTouch: '이 기기(터치)에서는 Enter 가 항상 줄바꿈이며, 전송은 보내기 버튼으로 합니다.',
  send: '전송',
  newLine: '줄바꿈',
  enterSends: 'Enter 로 전송',
  commandEnterSends: `${commandKey}+Enter 로 전송`,

  analysisSection: '메시지 자동 분석',
  analysis: '내 메시지 자동 분석 사용',
  analysisDescription:
    '내가 채널에 보낸 메시지를 백그라운드에서 분석해 관련 부서 담당자에게 자동으로 알림을 보냅니다. 끄면 내 메시지는 이 자동 분석 대상에서 제외됩니다. (DM·다이렉트 메시지는 항상 분석하지 않습니다.)',

  messageSection: '메시지 표시',
  grouping: '프로필 표시 형식',
  groupingDescription: '메시지마다 프로필을 표시할지, 같은 사람의 연속 메시지는 시간만 표시할지 선택합니다.',
  perMessage: '메시지마다',
  grouped: '그룹화',
  details: '메시지 세부 정보 표시 (개발자용)',
  detailsDescription: "메시지 카드 아래에 원시 데이터(payload)를 펼쳐 보는 '세부 정보'를 표시합니다. 진단·개발용이라 기본은 꺼져 있습니다.",

  calendarSection: '일정 자동 감지',
  quickParser: '빠른 파서 사용',
  quickParserDescription: '내가 채널에 보낸 메시지에서 날짜와 시간을 빠르게 감지해 일정 후보 카드를 자동으로 표시합니다.',
  aiParser: 'AI 파서 사용',
  aiParserDescription:
    '빠른 파서가 놓친 표현을 Qwen 0.5B 온디바이스 AI로 보완합니다. 메시지는 즉시 전송되고 분석은 백그라운드에서만 실행됩니다.',
  modelNotice: '온디바이스 모델 로딩 안내',
  modelNoticeText:
    'AI 파서는 서버에 캐시된 Qwen 0.5B 모델을 이 PC의 WebGPU로 불러옵니다. 첫 사용 시 다운로드가 진행되고, 실행 중에는 메모리를 추가로 사용할 수 있습니다.',
  cancel: '취소',
  enable: '확인하고 켜기',

  launch: '부팅 시 자동 실행',
  launchDescription: '컴퓨터를 켤 때 Parlora 이 자동으로 백그라운드에서 시작됩니다.',

  displaySection: '회의실 디스플레이',
  display: '디스플레이 모드',
  displayDescription:
    '이 PC를 회의실 공용 화면으로 전환합니다. 지정 채널을 풀스크린·읽기전용으로 표시하고 개인 알림/배지/DM은 숨깁니다.' +
    ifCast(' 다른 사람이 이 화면으로 화면을 캐스트할 수 있습니다.'),
  room: '회의실 이름',
  roomDescription: `${ifCast('화면 캐스트 대상 목록에 표시될 이름입니다. ')}예: "3층 회의실 A"`,
  displayChannel: '표시할 채널',
  displayChannelDescription: '이 화면에 풀스크린으로 띄울 채널입니다.',
  firstChannel: '(첫 구독 채널)',

  signageSection: '디지털 사이니지',
  signage: '사이니지 모드',
  signageDescription:
    '이 PC를 디지털 사이니지 화면으로 전환합니다. 편성된 광고/콘텐츠 플레이리스트를 풀스크린으로 순환 재생하고 개인 알림/배지/DM은 숨깁니다.',
  screen: '화면 이름',
  screenDescription: '관리 대시보드에 표시될 이름입니다. 예: "1층 로비 좌측"',
  place: '설치 위치',
  placeDescription: '예: "본사 1F"',
  orientation: '화면 방향',
  orientationDescription: '세로 벽화면이면 세로를 선택하세요.',
  landscape: '가로',
  portrait: '세로',

  serverSection: '서버',
  server: '서버 주소',
  serverDescription: '서버 주소를 변경하려면 로그아웃 후 새 주소로 다시 로그인하세요.',
}

/**
 * Taken from the object without "as const", so each value has the type string and not its literal
 * wording. With literal types no translation could satisfy it.
 */
export type GeneralTexts = typeof ko

/**
 * The annotation makes the compiler compare the keys both ways: a missing one is an error, and so
 * is one that the Korean record lacks. The words for send and newLine are in lower case because
 * SendKeyRow sets them behind an equals sign, as in "Enter = send". Spaces around the cast
 * sentences follow the same pattern as in Korean, so check both ends when rewording them.
 */
const en: GeneralTexts = {
  title: 'General',
  description: 'Change application behavior settings.',
  notSaved: 'Could not save',

  languageSection: 'Language',
  language: 'Language',
  languageDescription: 'Change the language of the user interface.',

  zoomSection: 'Display Scale / Zoom',
  zoom: 'Interface Scale',
  zoomDescription: `Scale the entire interface and font size for better readability on high-res screens. (Shortcuts: ${commandKey}+/-/0)`,
  zoomReset: 'Reset',

  sendKeySection: 'Send key',
  sendKey: 'How to send a message',
  sendKeyDescription: 'If you often write multi-line messages, you can make Enter insert a new line instead.',
  sendKeyOnTouch: 'On this touch device, Enter always inserts a new line — send with the send button.',
  send: 'send',
  newLine: 'new line',
  enterSends: 'Enter to send',
  commandEnterSends: `${commandKey}+Enter to send`,

  analysisSection: 'Automatic Message Analysis',
  analysis: 'Analyze my messages',
  analysisDescription:
    'Analyzes the channel messages you send in the background and notifies the relevant department members. Turn off to exclude your messages from this automatic analysis. (Direct messages are never analyzed.)',

  messageSection: 'Message Display',
  grouping: 'Profile display',
  groupingDescription: 'Show the profile on every message, or only the time for consecutive messages from the same person.',
  perMessage: 'Every',
  grouped: 'Grouped',
  details: 'Show message details (developer)',
  detailsDescription:
    "Shows the collapsible 'Details' (raw payload) under message cards. Intended for diagnostics/development; off by default.",

  calendarSection: 'Calendar Detection',
  quickParser: 'Use quick parser',
  quickParserDescription: 'Quickly detects dates and times in channel messages you send and shows calendar candidate cards automatically.',
  aiParser: 'Use AI parser',
  aiParserDescription:
    'Uses Qwen 0.5B on-device AI to supplement missed quick-parser cases. Messages still send immediately; analysis runs in the background.',
  modelNotice: 'On-device model notice',
  modelNoticeText:
    'The AI parser loads the server-cached Qwen 0.5B model on this PC via WebGPU. The first use may download model files and runtime memory usage can increase.',
  cancel: 'Cancel',
  enable: 'Enable',

  launch: 'Auto launch',
  launchDescription: 'Parlora starts automatically when you boot your computer.',

  displaySection: 'Conference Room Display',
  display: 'Display mode',
  displayDescription:
    'Turn this PC into a shared conference-room screen: fullscreen read-only channel, no personal notifications/badges/DMs.' +
    ifCast(' Others can cast their screen to it.'),
  room: 'Room name',
  roomDescription: `${ifCast('Shown to people casting their screen here. ')}e.g. "3F Meeting Room A"`,
  displayChannel: 'Channel to display',
  displayChannelDescription: 'The channel shown fullscreen on this display.',
  firstChannel: '(first channel)',

  signageSection: 'Digital Signage',
  signage: 'Signage mode',
  signageDescription:
    'Turn this PC into a digital signage screen: fullscreen looped ad/content playlist, no personal notifications/badges/DMs.',
  screen: 'Screen name',
  screenDescription: 'Shown in the management dashboard. e.g. "1F Lobby Left"',
  place: 'Location',
  placeDescription: 'e.g. "HQ 1F"',
  orientation: 'Orientation',
  orientationDescription: 'Choose portrait for vertical wall screens.',
  landscape: 'Landscape',
  portrait: 'Portrait',

  serverSection: 'Server',
  server: 'Server URL',
  serverDescription: 'To change server URL, logout and sign in with a new address.',
}

/**
 * Record over Locale demands an entry for each locale, so a language added to that type fails to
 * compile here until its texts exist. A lookup returns the same object each time, which keeps the
 * texts prop stable between renders.
 */
export const generalTexts: Record<Locale, GeneralTexts> = { ko, en }
