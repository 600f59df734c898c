/** A question that one press asks. */
export interface AiQuickAction {
  /**
   * A short form of the question; the prompt holds the full wording.
   */
  label: string
  prompt: string
}

/**
 * Used for a mail, and also while the assistant is about nothing, as the panel texts share one
 * entry for both.
 */
export const mailQuickPrompts: AiQuickAction[] = [
  { label: '요약', prompt: '이 메일의 핵심을 3줄로 요약해줘.' },
  { label: '답장 초안', prompt: '이 메일에 대한 정중한 한국어 답장 초안을 작성해줘. 인사말과 맺음말 포함.' },
  { label: '할 일 추출', prompt: '이 메일에서 내가 해야 할 일(액션 아이템)을 목록으로 뽑아줘. 기한이 있으면 함께.' },
  { label: '한국어 번역', prompt: '이 메일 본문을 자연스러운 한국어로 번역해줘.' },
  { label: '핵심 정보', prompt: '이 메일에서 금액·날짜·담당자·계약/주문번호 등 핵심 정보를 표로 정리해줘.' },
]

export const channelQuickPrompts: AiQuickAction[] = [
  { label: '대화 요약', prompt: '이 채널의 최근 대화를 5줄로 요약해줘.' },
  { label: '진행 상황', prompt: '지금 진행 중인 주제와 핵심 논점, 미해결 사항을 정리해줘.' },
  { label: '답장 초안', prompt: '이 대화 흐름에 맞는 적절한 답장(채널 메시지) 초안을 한국어로 작성해줘.' },
  { label: '결정·할 일', prompt: '이 대화에서 결정된 사항과 할 일(담당자·기한 포함)을 목록으로 뽑아줘.' },
]

/**
 * Whole sentences to make an event of, so the label may say less than the prompt: the first leaves
 * out the room and the length of one hour.
 */
export const calendarExamplePrompts: AiQuickAction[] = [
  { label: '내일 오후 3시 회의', prompt: '내일 오후 3시 회의실A에서 주간회의 1시간' },
  { label: '다음주 월 10시 리뷰', prompt: '다음주 월요일 오전 10시 디자인 리뷰' },
  { label: '매주 화·목 스탠드업', prompt: '매주 화요일 목요일 오전 9시 스탠드업' },
  { label: '이번 금요일 점심', prompt: '이번 금요일 12시 30분 거래처 점심 미팅 1시간 30분' },
]
