/*
 * Holds one deck as plain data, with a small helper for the cards that lead to sample messages.
 * The fields a slide fills decide its layout through slideLayout: the first has neither bullets
 * nor items and becomes 'hero', the second has bullets and becomes 'points', and the other three
 * have items and become 'grid'. Cards and links carry a nav, which names a channel, a message to
 * match or an element to point at, mostly with a caption to go with it.
 */
import type { SlideDeck, SlideItem } from '../deck'

/** Holds a message of each kind that the slides show. */
const channel = 'academy'

/**
 * Builds an item whose nav looks for a message by its type in the channel above. The label and
 * description are used twice, on the card and joined by a colon in the caption: '메일' becomes '메일:
 * 받은 메일을 팀과 함께 검토'. Spreading undefined adds nothing, so the hasAttachment key is absent unless it
 * was passed as true, as the 'standard' card does; the others match on the type alone.
 */
const card = (icon: string, msgType: string, label: string, desc: string, hasAttachment?: boolean): SlideItem => ({
  icon,
  label,
  desc,
  nav: { channel, messageMatch: { msgType, ...(hasAttachment && { hasAttachment }) }, caption: `${label}: ${desc}` },
})

/**
 * The deck's id is its key in the registry, and the slides' ids must differ from one another. The
 * academy tests also want a kicker, title, callout and note on every slide, and a known key of
 * deckIcons for every icon. A target is a CSS selector: those on an aria-label match its wording,
 * so they have to change together with that label. A new card needs a message of its type in the
 * channel, or its nav has nothing to match.
 */
export const channelConcept: SlideDeck = {
  id: 'channel-concept',
  title: '채널이란 무엇인가',
  subtitle: 'Parlora 아카데미 · 채널의 개념',
  slides: [
    {
      id: 'intro',
      kicker: '채널의 개념',
      title: '채널은 대화방이 아니라\n팀의 기록입니다',
      lead: '오늘 나눈 말이 내년에 합류할 동료에게도 남습니다. 무엇을 왜 그렇게 정했는지, 채널을 거슬러 올라가면 답이 있습니다.',
      callout: '사람은 바뀌어도 채널은 남습니다.',
      note: '최근에 합류한 분께 먼저 물어보세요. “입사 첫 주에 가장 찾기 어려웠던 정보는 무엇이었나요?” 그 답을 다음 장에서 다시 꺼냅니다.',
    },
    {
      id: 'beyond-chat',
      kicker: '채팅과 다른 점',
      title: '흘러가는 채팅, 쌓이는 채널',
      bullets: [
        '채팅은 사람에게 묻고, 채널은 주제에 묻습니다. 담당자가 자리를 비워도 일이 멈추지 않습니다.',
        '나중에 들어온 동료도 앞선 결정과 자료를 그대로 읽습니다.',
        '파일, 메일, 서명까지 이야기가 오간 그 자리에 함께 남습니다.',
      ],
      callout: '둘만 알면 되는 일인지 먼저 생각해 보세요. 아니라면 채널입니다.',
      note: '링크를 누르면 메인 창의 채널 목록이 강조됩니다. 각자 화면에서 가장 자주 쓰는 채널 하나를 골라 보게 하세요.',
      links: [
        {
          label: '채널 목록 보기',
          nav: { target: '[data-scenario-target="sidebar-channels"]', caption: '내가 참여하는 채널이 주제별로 모여 있습니다.' },
        },
      ],
    },
    {
      id: 'cards',
      kicker: '채널에 담기는 것',
      title: '말만 오가는 곳이 아닙니다',
      lead: '업무 도구에서 보낸 것은 카드로 도착합니다. 카드를 누르면 메인 창이 실제 메시지로 이동합니다.',
      items: [
        card('message', 'standard', '메시지와 첨부', '사진과 문서를 설명과 함께', true),
        card('mail', 'mail_card', '메일', '받은 메일을 팀과 함께 검토'),
        card('key', 'secret', '비밀번호 공유', '값은 숨기고 쓸 권한만 전달'),
        card('camera', 'camera', '카메라', '현장 영상을 바로 확인'),
        card('monitor', 'screen_share', '화면 공유', '보면서 이야기하고 기록도 남김'),
        card('doc', 'doc_request', '서류 제출 요청', '누가 냈는지 한눈에'),
        card('sign', 'ack_request', '확인 서명', '읽고 서명한 사람까지 기록'),
        card('report', 'report', '리포트', '핵심 지표를 대화 속에서'),
        card('vault', 'vault_file', '자료실과 파일함', '언제나 최신 버전으로'),
      ],
      callout: '도구를 옮겨 다니지 말고, 결과를 채널로 부르세요.',
      note: '아홉 장을 모두 열 필요는 없습니다. 참석자의 업무에 가까운 카드 두세 장만 직접 눌러 보여 주세요.',
      links: [
        { label: '아카데미 채널 열기', nav: { channel } },
        {
          label: '메시지 써 보기',
          nav: {
            channel,
            target: '[data-scenario-target="message-composer"]',
            caption: '여기에 글을 쓰거나 파일을 끌어다 놓으면 채널에 남습니다.',
          },
        },
      ],
    },
    {
      id: 'tracked',
      kicker: '추적되는 기록',
      title: '“그때 뭐라고 했더라?”에 답합니다',
      items: [
        { icon: 'thread', label: '스레드', desc: '질문과 답이 한 묶음으로 남아 다른 대화와 섞이지 않습니다.' },
        { icon: 'pin', label: '고정', desc: '자주 찾는 공지와 결정은 채널 위쪽에 붙여 둡니다.' },
        { icon: 'read', label: '읽음 확인', desc: '누가 읽었는지 보이니 다시 묻지 않아도 됩니다.' },
        { icon: 'reaction', label: '반응', desc: '“확인했습니다” 스무 줄을 이모지 하나가 대신합니다.' },
        { icon: 'audit', label: '수정 이력', desc: '고친 글은 고치기 전 내용까지 펼쳐 볼 수 있습니다.' },
        { icon: 'search', label: '검색', desc: '단어 하나로 몇 달 전 대화까지 찾아갑니다.' },
      ],
      callout: '기억에 기대지 않아도 되는 팀이 됩니다.',
      note: '링크로 채널 정보를 열어 참여자를 보여 주고, 고정된 글은 대화 위쪽에 있다고 알려 주세요.',
      links: [
        {
          label: '채널 정보 보기',
          nav: {
            channel,
            // The channel's name stands before it.
            target: '[aria-label$="채널 정보 보기"]',
            caption: '채널의 목적과 참여자를 여기에서 확인합니다.',
          },
        },
      ],
    },
    {
      id: 'ai',
      kicker: '기록 위에서 일하는 AI',
      title: '기록이 있어야 AI도 일합니다',
      lead: 'AI는 채널에 남은 것만 읽을 수 있습니다. 잘 남긴 기록이 곧 좋은 답이 됩니다.',
      items: [
        { icon: 'ai', label: '요약과 답변', desc: '긴 스레드를 몇 줄로 줄이고 답변 초안을 씁니다.' },
        { icon: 'perf', label: '성과 근거', desc: '일한 흔적이 지표가 되어 평가의 바탕이 됩니다.' },
        { icon: 'progress', label: '진행 현황', desc: '회사 프로젝트의 오늘을 하이라이트로 정리합니다.' },
        { icon: 'risk', label: '위험 신호', desc: '일정이 겹치거나 늦어지면 먼저 짚어 줍니다.' },
        { icon: 'weekly', label: '주간보고', desc: '한 주의 활동을 모아 보고서 초안을 만듭니다.' },
        { icon: 'routing', label: '담당 부서 연결', desc: '요청 내용을 읽고 맞는 부서에 알립니다.' },
      ],
      callout: 'AI는 초안까지, 결정은 사람이 합니다.',
      note: 'AI 비서를 열고 “이 채널에서 이번 주에 정해진 것을 알려줘”라고 물어보세요. 답이 아쉽다면 기록이 부족한 곳을 찾은 것입니다.',
      links: [
        {
          label: 'AI 비서 열어 보기',
          nav: { channel, target: '[aria-label="AI 비서"]', caption: '지금 보고 있는 채널에 대해 무엇이든 물어보세요.' },
        },
      ],
    },
  ],
}
