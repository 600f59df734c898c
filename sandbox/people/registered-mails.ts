/** What the server keeps of a mail beside the card that shares it. */
export interface RegisteredMail {
  to: string[]
  paragraphs: string[]
  /** Left out until the reader allows pictures from elsewhere. */
  remoteImage?: string
  attachments: { filename: string; text: string }[]
}

/** By the id of the mail's card. */
export const registeredMails = new Map<string, RegisteredMail>([
  [
    'mail-pier-power',
    {
      to: ['yujin.jung@brevant.example', 'garam.moon@brevant.example'],
      paragraphs: [
        '안녕하세요. 선착장 운영사 시설팀입니다.',
        '이번 주 토요일 새벽 1시부터 4시까지 선착장 전원을 차단합니다. 화면 장비는 미리 꺼 주시기 바랍니다.',
        '작업이 일찍 끝나면 전원을 먼저 넣고 문자로 알려 드리겠습니다.',
        '복구된 뒤 화면이 정상인지 회신 부탁드립니다.',
      ],
      remoteImage: 'https://pier.example/notice/power.png',
      attachments: [
        { filename: '차단 구간 안내.txt', text: '1번 기둥, 2번 기둥, 매표소 앞 배전함\n토요일 01:00-04:00\n' },
        { filename: '원격점검.exe', text: '' },
      ],
    },
  ],
  [
    'mail-lounge-quote',
    {
      to: ['yujin.jung@brevant.example'],
      paragraphs: [
        '안녕하세요, 고은별입니다.',
        '지난주 미팅에서 말씀 나눈 대로 입구 1식, 탑승 안내 2식 기준으로 견적 부탁드립니다.',
        '설치는 다음 달 셋째 주에 시작할 수 있으면 좋겠습니다.',
        '유지보수 조건도 함께 적어 주세요.',
      ],
      attachments: [],
    },
  ],
])
