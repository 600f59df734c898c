/**
 * Short labels for general use; `empty` and `none` read the same in Korean but differ in English.
 */
export const ko = {
  cancel: '취소',
  close: '닫기',
  delete: '삭제',
  retry: '재시도',
  loading: '로딩 중…',
  empty: '없음',
  open: '열기',
  add: '추가',
  none: '없음',
  yes: '예',
  no: '아니오',
}

export const en: typeof ko = {
  cancel: 'Cancel',
  close: 'Close',
  delete: 'Delete',
  retry: 'Retry',
  loading: 'Loading…',
  empty: 'Empty',
  open: 'Open',
  add: 'Add',
  none: 'None',
  yes: 'Yes',
  no: 'No',
}
