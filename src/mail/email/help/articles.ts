/*
 * Holds the mail help as data: each article has an id from mailHelpTopics, texts and an icon for
 * the contents, and a body of blocks that HelpBlocks draws. The small functions build the common
 * blocks, so that a body reads as a sequence of calls; a table or a callout without a title is
 * written as a plain object. Articles point to each other by topic and not by reference, so the
 * order in which they are defined does not matter. The array at the end sets the order of the
 * contents, and the lookup beside it leads from a topic back to its article.
 */
import { Archive, ArrowLeftRight, CircleHelp, Compass, type LucideIcon, Mail, Settings, ShieldCheck } from 'lucide-react'
import type { CalloutBlock, HelpBlock } from './blocks'
import { type MailHelpTopic, mailHelpTopics } from './topics'

export interface MailHelpArticle {
  /**
   * Must be unique: it is the key in the contents, and a lookup stops at the first match.
   */
  id: MailHelpTopic
  title: string
  summary: string
  /**
   * The component itself and not an element, so that the contents and the article's head can each
   * give it their own size.
   */
  icon: LucideIcon
  body: HelpBlock[]
}

const heading = (text: string): HelpBlock => ({ kind: 'heading', level: 2, text })
/**
 * Drawn smaller than a heading of level 2; the faq article uses it for its questions.
 */
const question = (text: string): HelpBlock => ({ kind: 'heading', level: 3, text })
const paragraph = (text: string): HelpBlock => ({ kind: 'paragraph', text })
/**
 * Leaves ordered unset, so these lists get bullets; steps is the one for a numbered sequence.
 */
const list = (...items: string[]): HelpBlock => ({ kind: 'list', items })
/**
 * The parameter hides the function's own name inside it. HelpSteps adds the numbers.
 */
const steps = (...steps: { title: string; detail?: string }[]): HelpBlock => ({ kind: 'steps', steps })
const callout = (tone: CalloutBlock['tone'], title: string, text: string): HelpBlock => ({ kind: 'callout', tone, title, text })
/**
 * The type of the second argument keeps a link from naming a topic that mailHelpTopics lacks.
 */
const link = (label: string, to: MailHelpTopic): HelpBlock => ({ kind: 'link', to, label })

/**
 * Stands first in mailHelpArticles, so it is what the help window begins with when no topic is
 * given.
 */
const gettingStarted: MailHelpArticle = {
  id: mailHelpTopics.gettingStarted,
  title: '메일 시작하기',
  summary: '외부 메일 계정을 연동해 Parlora 안에서 바로 주고받기',
  icon: Compass,
  body: [
    paragraph(
      '쓰고 있는 메일 계정을 연결하면 메신저를 떠나지 않고 메일을 읽고 보낼 수 있습니다. 거래처와 주고받은 메일을 채널에 올려 동료와 바로 이야기할 수도 있습니다.',
    ),
    heading('이런 일을 할 수 있습니다'),
    list(
      '여러 메일 계정을 한곳에서 확인합니다.',
      '첨부 파일과 함께 메일을 읽고, 쓰고, 답장하고, 전달합니다.',
      '받은 메일을 채널과 프로젝트에 등록해 함께 봅니다.',
      '받은 메일은 모두 원본 그대로 보관함에 남습니다.',
    ),
    heading('첫 계정 연결하기'),
    steps(
      { title: '메일 화면 위쪽의 **설정(톱니바퀴)** 버튼을 누릅니다.' },
      { title: '**메일 계정 추가**에서 주소와 비밀번호를 입력합니다.', detail: '연결된 계정이 없으면 입력 화면이 바로 열립니다.' },
      { title: '**추가**를 누릅니다.', detail: '메일 서버에 실제로 로그인해 본 뒤 저장하고, 받은편지함을 불러옵니다.' },
    ),
    link('계정 추가 자세히 보기', mailHelpTopics.addAccount),
  ],
}

/**
 * That an account is saved only after a successful login is also told in gettingStarted and
 * changeProtocol, so the three texts have to change together.
 */
const addAccount: MailHelpArticle = {
  id: mailHelpTopics.addAccount,
  title: '메일 계정 추가하기',
  summary: '이메일·비밀번호·서버 정보로 계정을 연동하는 방법',
  icon: Mail,
  body: [
    paragraph('계정은 메일 화면의 설정(톱니바퀴)을 열고 **메일 계정 추가**를 눌러 연결합니다. 필요한 만큼 여러 개를 연결할 수 있습니다.'),
    heading('준비할 것'),
    list(
      '**이메일 주소**: @ 뒤까지 포함한 전체 주소',
      '**비밀번호**: 메신저가 아닌 그 메일 계정의 비밀번호',
      '**수신 방식**: IMAP(권장) 또는 POP3',
      '**서버 주소**: 제공자를 고르면 대부분 자동으로 채워집니다',
    ),
    callout(
      'tip',
      '잘못 입력해도 괜찮습니다',
      '메일 서버 로그인에 성공한 계정만 저장됩니다. 실패하면 입력한 내용이 그대로 남으니 고쳐서 다시 시도하세요.',
    ),
    heading('수신 방식 고르기'),
    paragraph(
      '특별한 이유가 없다면 **IMAP**을 고르세요. POP3는 메일 서비스가 IMAP을 지원하지 않거나 회사에서 POP3만 열어 둔 경우에 씁니다.',
    ),
    link('IMAP과 POP3의 차이 알아보기', mailHelpTopics.imapVsPop3),
    callout(
      'info',
      '2단계 인증을 쓰고 있다면',
      '평소 비밀번호로는 로그인되지 않을 수 있습니다. 메일 서비스의 보안 설정에서 **앱 비밀번호**를 발급받아 입력하세요.',
    ),
  ],
}

/**
 * Each row of the table has one cell for each of the three headers, the first naming what is
 * compared. That deleting under POP3 is final stands in the table, in the danger callout and again
 * in the vault and faq articles; keep them in step.
 */
const imapVsPop3: MailHelpArticle = {
  id: mailHelpTopics.imapVsPop3,
  title: 'IMAP과 POP3의 차이',
  summary: '두 수신 방식의 차이와, 무엇을 골라야 하는지',
  icon: ArrowLeftRight,
  body: [
    paragraph(
      '둘 다 메일을 받아 오는 방식입니다. IMAP은 메일 서버에 있는 메일함을 그대로 보여 주고, POP3는 메일을 내려받아 따로 보관합니다.',
    ),
    {
      kind: 'table',
      headers: ['항목', 'IMAP (권장)', 'POP3'],
      rows: [
        ['여러 기기', '어디서나 같은 메일함이 보입니다', '기기마다 따로 내려받습니다'],
        ['읽음·별표', '모든 기기에 함께 반영됩니다', '이 앱에서만 유지됩니다'],
        ['서버 보관', '메일이 서버에 남습니다', '내려받은 뒤 서버에서 지워질 수 있습니다'],
        ['삭제', '휴지통으로 옮겨져 되돌릴 수 있습니다', '서버에서 **영구 삭제**됩니다'],
        ['다른 메일 앱', '함께 써도 문제없습니다', '먼저 가져간 앱에만 메일이 남을 수 있습니다'],
      ],
    },
    heading('어느 쪽을 고를까요'),
    list(
      '컴퓨터와 휴대전화에서 함께 본다면 **IMAP**',
      '웹메일이나 다른 메일 앱도 계속 쓴다면 **IMAP**',
      '메일 서비스가 IMAP을 지원하지 않는다면 **POP3**',
      '회사 정책으로 POP3만 허용된다면 **POP3**',
    ),
    callout(
      'danger',
      'POP3의 삭제는 되돌릴 수 없습니다',
      'POP3에는 휴지통이 없어 삭제한 메일이 서버에서 바로 사라집니다. 다른 기기가 메일을 가져가면서 서버에서 지우면, 나머지 기기에서는 그 메일을 받지 못합니다.',
    ),
    callout('tip', '받은 메일은 보관함에 남습니다', '어느 방식을 쓰든 한 번 받은 메일은 원본 그대로 보관함에 보관됩니다.'),
    link('메일 보관함이란?', mailHelpTopics.vault),
  ],
}

/**
 * The two callouts draw a line that the text must keep: another receiving method empties the mail
 * list and loads it again, while a new password alone leaves the list as it is.
 */
const changeProtocol: MailHelpArticle = {
  id: mailHelpTopics.changeProtocol,
  title: '등록된 계정의 수신 방식 바꾸기',
  summary: '이미 추가한 계정을 IMAP ↔ POP3로 전환하기',
  icon: Settings,
  body: [
    paragraph('계정을 지우고 다시 만들 필요가 없습니다. 수신 방식과 서버 정보, 비밀번호는 언제든 바꿀 수 있습니다.'),
    steps(
      { title: '메일 화면 위쪽의 **설정(톱니바퀴)** 버튼을 누릅니다.' },
      { title: '바꿀 계정의 **설정** 버튼을 누릅니다.' },
      {
        title: '수신 방식에서 **IMAP** 또는 **POP3**를 고릅니다.',
        detail: '기본 포트는 함께 바뀝니다. 서버 주소가 다른 서비스라면 주소도 고쳐 주세요.',
      },
      { title: '**저장**을 누릅니다.', detail: '새 설정으로 로그인해 본 뒤, 성공했을 때만 저장합니다.' },
    ),
    callout(
      'warning',
      '메일 목록을 처음부터 다시 불러옵니다',
      '수신 방식을 바꾸면 이 계정의 메일 목록을 비우고 서버와 다시 동기화합니다. POP3로 받아 둔 메일 중 서버에 없는 것은 목록에서 사라집니다.',
    ),
    callout(
      'info',
      '비밀번호만 바꿀 수도 있습니다',
      '다른 항목은 그대로 두고 새 비밀번호만 입력해 저장하세요. 메일 목록은 그대로 유지됩니다.',
    ),
    link('어느 방식을 골라야 할지 다시 보기', mailHelpTopics.imapVsPop3),
  ],
}

/**
 * The text tells users how passwords are stored and who can see their mail, so it has to follow
 * any change in that handling. It has no link block; the reader goes on through the contents.
 */
const security: MailHelpArticle = {
  id: mailHelpTopics.security,
  title: '비밀번호와 보안',
  summary: '메일 비밀번호가 어떻게 보관되는지',
  icon: ShieldCheck,
  body: [
    paragraph(
      '새 메일을 가져오거나 메일을 보낼 때마다 회사 서버가 나를 대신해 메일 서버에 로그인합니다. 그래서 계정을 연결할 때 비밀번호가 필요합니다.',
    ),
    heading('이렇게 보호합니다'),
    list(
      '비밀번호는 **AES-256으로 암호화**해 저장합니다.',
      '한 번 저장한 비밀번호는 어느 화면에도 다시 표시되지 않습니다.',
      '연결한 계정의 메일은 **본인만** 볼 수 있습니다. 동료에게는 내가 채널에 등록한 메일만 보입니다.',
    ),
    callout(
      'tip',
      '앱 비밀번호를 권합니다',
      '메일 서비스가 앱 비밀번호를 지원한다면 그것을 쓰세요. 원래 비밀번호를 맡기지 않아도 되고, 필요할 때 이 연결만 끊을 수 있습니다.',
    ),
  ],
}

/**
 * The links in imapVsPop3 and faq lead here. The last callout is a plain object because the
 * callout function demands a title; HelpCallout then draws the text alone.
 */
const vault: MailHelpArticle = {
  id: mailHelpTopics.vault,
  title: '메일 보관함이란',
  summary: '원본에서 지워져도 원문이 남는 이유와 보는 방법',
  icon: Archive,
  body: [
    paragraph(
      '보관함은 받은 메일을 본문과 첨부까지 원본 그대로 회사 서버에 따로 보관하는 곳입니다. 메일함과 별개여서 메일 서버에서 지워진 메일도 여기에는 남습니다.',
    ),
    heading('이럴 때 도움이 됩니다'),
    list(
      '실수로 지웠거나 POP3에서 영구 삭제한 메일을 다시 봐야 할 때',
      '메일 서버의 용량을 비우느라 오래된 메일을 정리했을 때',
      '계약이나 정산의 증빙으로 받은 그대로의 원문(.eml)이 필요할 때',
    ),
    paragraph('메일 화면 위쪽의 **보관함 아이콘**을 누르면 열립니다. 보관함에는 내 메일만 보입니다.'),
    { kind: 'callout', tone: 'info', text: '보관된 메일은 읽기만 할 수 있습니다. 보관함에서 열어도 메일함의 읽음 표시는 바뀌지 않습니다.' },
  ],
}

/**
 * Questions and answers are flat neighbours in the body, so only their order ties them together. A
 * link belongs to the answer before it and must move along with it.
 */
const faq: MailHelpArticle = {
  id: mailHelpTopics.faq,
  title: '자주 묻는 질문',
  summary: '로그인 실패·수신 문제 등 자주 겪는 상황',
  icon: CircleHelp,
  body: [
    question('계정을 추가할 때 로그인에 실패합니다'),
    list(
      '같은 주소와 비밀번호로 웹메일에 로그인되는지 확인하세요.',
      '메일 서비스의 설정에서 IMAP 또는 POP3 사용이 켜져 있는지 확인하세요.',
      '2단계 인증을 쓰는 계정이라면 **앱 비밀번호**를 입력하세요.',
    ),
    question('새 메일이 들어오지 않습니다'),
    list(
      '메일 화면 위쪽의 동기화 버튼을 눌러 보고, 스팸함도 살펴보세요.',
      '메일 설정에서 계정에 **인증 오류**가 보이면 비밀번호를 다시 입력하세요.',
    ),
    question('POP3에서 지운 메일을 되살릴 수 있나요?'),
    paragraph('메일함으로 되돌릴 수는 없습니다. 하지만 보관함에 원본이 남아 있어 내용을 읽고 첨부와 원문을 내려받을 수 있습니다.'),
    link('메일 보관함 알아보기', mailHelpTopics.vault),
    question('기기마다 읽음 표시가 다릅니다'),
    paragraph('POP3 계정의 읽음 표시는 이 앱에서만 유지됩니다. 모든 기기에서 똑같이 보려면 수신 방식을 IMAP으로 바꾸세요.'),
    link('수신 방식 바꾸기', mailHelpTopics.changeProtocol),
  ],
}

/**
 * An article left out here is neither listed nor found by its topic. The const assertion makes
 * this a tuple, so the type knows that a first article exists, which MailHelpWindow relies on for
 * its default.
 */
export const mailHelpArticles = [gettingStarted, addAccount, imapVsPop3, changeProtocol, security, vault, faq] as const

/**
 * Accepts any string, and gives undefined for null, undefined or an unknown id. The match is
 * exact: 'vault' finds its article, 'Vault' finds none.
 */
export const mailHelpArticleById = (id: string | null | undefined) => mailHelpArticles.find((article) => article.id === id)
