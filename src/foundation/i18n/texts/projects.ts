/**
 * Texts for a dashboard that failed to load and for the stages of a proposal. They are nested one
 * level deeper than the other groups, so a key has three parts, as in `projects.dashboard.retry`.
 */
export const ko = {
  dashboard: {
    errorTitle: '대시보드를 불러오지 못했어요',
    errorConnDesc: '서버에 연결하지 못했어요. 잠시 후 다시 시도하거나, 네트워크 상태와 서버 주소 설정을 확인해 주세요.',
    errorGenericDesc: '문제가 생겨 데이터를 불러오지 못했어요. 잠시 후 다시 시도해 주세요.',
    retry: '다시 시도',
    errorDetails: '기술 정보',
    errorCopy: '오류 내용 복사',
  },
  proposals: {
    stageLead: '발굴',
    stageProposing: '제안',
    stageNegotiating: '협상',
    stageWon: '수주',
    stageLost: '실패',
  },
}

/**
 * The type follows `ko` at both levels, so a key moved to another subgroup must move here too.
 */
export const en: typeof ko = {
  dashboard: {
    errorTitle: 'Couldn’t load the dashboard',
    errorConnDesc: 'Couldn’t reach the server. Try again in a moment, or check your network and the server address in the settings.',
    errorGenericDesc: 'Something went wrong while loading the data. Please try again in a moment.',
    retry: 'Try again',
    errorDetails: 'Technical details',
    errorCopy: 'Copy the error',
  },
  proposals: {
    stageLead: 'Lead',
    stageProposing: 'Proposing',
    stageNegotiating: 'Negotiating',
    stageWon: 'Won',
    stageLost: 'Lost',
  },
}
