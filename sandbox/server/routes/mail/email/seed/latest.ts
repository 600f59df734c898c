/*
 * Makes the sample mails for the top of an inbox: letters with attachments, a newsletter, an
 * inline photo and a text-only mail marked for an old charset. A sample has its sender, subject
 * and bodies but no recipient and no date. The caller adds both and takes the date from the
 * sample's place in the list, so moving an entry also changes when it arrived and whether it is
 * unread.
 */
import { paragraphsHtml } from '../post/html'
import type { Writing } from '../post/letter'
import { companyFile, remoteAddress } from './files'

type Sample = Omit<Writing, 'to' | 'date'>

/**
 * Spread into a sample, this gives it both bodies from the same paragraphs, so text and HTML can't
 * drift apart.
 */
const bodies = (...paragraphs: string[]) => ({ text: paragraphs.join('\n\n'), html: paragraphsHtml(paragraphs) })
/**
 * The MIME type is just a label here: the bytes are the UTF-8 of the given text, even for an .exe.
 */
const madeUpFile = (filename: string, mime: string, text: string) => ({ filename, mime, bytes: Buffer.from(text) })

/**
 * The pictures are named by remote address and not enclosed, so a reader has to fetch them to show
 * them.
 */
function newsletter(): Sample {
  const stories = [
    { picture: remoteAddress('aquarium-wall'), title: '벽 전체가 수조가 되다', text: '길이 21미터 미디어 월의 제작기.' },
    { picture: remoteAddress('pier-dusk'), title: '강바람을 견디는 화면', text: '실외 화면의 방수와 밝기, 무엇을 봐야 할까.' },
    { picture: remoteAddress('visitors-chart'), title: '숫자로 보는 관람객', text: '안내 화면 앞에 머무는 시간은 평균 11초.' },
  ]
  // Three cells of 320 fill the table's 960 pixels, and 16 of padding on both sides leaves 288 for
  // the picture. A fourth story would need a new width and a new colspan in the heading.
  const cells = stories.map(
    ({ picture, title, text }) =>
      `<td width="320" valign="top" style="padding:16px"><img src="${picture}" width="288" alt="${title}"><h3>${title}</h3><p>${text}</p><a href="https://weekly.example/stories">더 읽기</a></td>`,
  )
  return {
    from: { name: '주간 사이니지', addr: 'letter@weekly.example' },
    subject: '[주간 사이니지] 공간을 바꾸는 화면 세 가지',
    text: stories.map(({ title, text }) => `${title}\n${text}`).join('\n\n'),
    html: `<table width="960" cellspacing="0" style="width:960px;background-color:#f4f6f8"><tr><td colspan="3" style="padding:24px;background-color:#1d3557;color:#ffffff;font-size:24px">주간 사이니지</td></tr><tr>${cells.join('')}</tr></table>`,
  }
}

/**
 * The cid in the HTML and the one on the enclosure must stay equal, since that is how a reader
 * finds the picture for the img tag.
 */
function sitePhoto(): Sample {
  const { text, html } = bodies(
    '안녕하세요, 한강나루운영 노태민입니다.',
    '어제 저녁 뚝섬 선착장에서 찍은 사진입니다. 해가 진 뒤에도 화면이 잘 보입니다.',
  )
  return {
    from: { name: '노태민', addr: 'taemin.noh@hannaru.example' },
    subject: '뚝섬 선착장 현장 사진',
    text,
    html: `${html}<p><img src="cid:pier@hannaru.example" alt="뚝섬 선착장"></p>`,
    enclosures: [{ ...companyFile('pier-dusk.small.webp', '뚝섬 선착장.webp', 'image/webp'), cid: 'pier@hannaru.example' }],
  }
}

/** The top of every inbox, newest first: one mail of each kind that a reader has to cope with. */
export const latestMails = (): Sample[] => [
  {
    from: { name: '백소희', addr: 'sohee.baek@balgeun.example' },
    cc: [{ name: '구준호', addr: 'junho.koo@balgeun.example' }],
    subject: '실외 화면 견적서 보내드립니다',
    ...bodies(
      '안녕하세요, 밝은디스플레이 백소희입니다.',
      '요청하신 실외 화면 견적서를 첨부합니다. 납기는 발주일로부터 3주입니다.',
      '감사합니다.',
    ),
    enclosures: [companyFile('quote.pdf', '실외 화면 견적서.pdf', 'application/pdf')],
  },
  sitePhoto(),
  newsletter(),
  {
    from: { name: '홍기범', addr: 'kibum.hong@saesol.example' },
    subject: '원격 점검 프로그램 전달',
    ...bodies('안녕하세요, 새솔병원 전산팀 홍기범입니다.', '원내망에 접속할 때 쓰는 프로그램과 설치 안내를 보내 드립니다.'),
    enclosures: [
      madeUpFile('원격점검.exe', 'application/octet-stream', '프로그램이 아닌 견본입니다.'),
      madeUpFile('설치 안내.txt', 'text/plain', '1. 프로그램을 실행합니다.\n2. 전산팀에 접속 번호를 알려 줍니다.\n'),
    ],
  },
  {
    from: { name: '튼튼금속 영업부', addr: 'sales@teunteun.example' },
    subject: '거치대 납품 일정 안내',
    text: '안녕하십니까. 튼튼금속입니다.\n\n주문하신 벽걸이 거치대 12조는 다음 주 목요일에 출고됩니다.\n하차 장소를 회신하여 주시기 바랍니다.',
    inOldCharset: true,
  },
  {
    from: { name: '정은영', addr: 'eunyoung.jung@daonmall.example' },
    subject: '협력사 정산 양식 작성 요청',
    ...bodies('안녕하세요, 다온백화점 구매팀 정은영입니다.', '이번 분기부터 정산 양식이 바뀌었습니다. 첨부한 양식에 적어 회신해 주세요.'),
    enclosures: [
      madeUpFile('정산 양식.xlsm', 'application/vnd.ms-excel.sheet.macroEnabled.12', '문서가 아닌 견본입니다.'),
      madeUpFile('작성 안내.html', 'text/html', '<meta charset="utf-8"><h1>작성 안내</h1><p>노란 칸만 채워 주세요.</p>'),
    ],
  },
]
