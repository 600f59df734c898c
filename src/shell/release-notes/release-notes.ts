/** One release of the application, as its users read about it. */
export interface ReleaseNote {
  /** Three dotted whole numbers. */
  version: string
  /** "2026-12-26" */
  date: string
  /** The news in a sentence each. */
  highlights: readonly string[]
  /** The rest, in the form that `parseChangeLine` reads. */
  changes: readonly string[]
}

/** Every release, newest first. The first one is that of `package.json`; a new version begins with its record here. */
export const releaseNotes: readonly ReleaseNote[] = [
  {
    version: '0.1.0',
    date: '2026-12-26',
    highlights: [
      '채널과 1:1 대화에서 메시지, 사진, 파일을 주고받습니다.',
      '브라우저와 휴대폰, 데스크톱에서 같은 화면으로 이어서 일합니다.',
      '연결이 끊겨도 쓰던 글이 남고, 다시 연결되면 놓친 메시지를 받아 옵니다.',
    ],
    changes: [
      '[신규] 회사 계정 통합 로그인',
      '[신규] 다른 대화에 온 메시지를 알림 카드로 표시',
      '[신규] 초성이나 쓰다 만 이름으로 동료 찾기',
      '[신규] 휴대폰의 사진과 파일을 QR 코드로 가져오기',
      '[신규] 사진에 화살표와 글자로 표시하기',
    ],
  },
]

export function findReleaseNote(version: string): ReleaseNote | undefined {
  return releaseNotes.find((note) => note.version === version)
}
