export interface Change {
  kind: 'commit' | 'pull'
  /** A GitHub login, which here is a user tag with a hyphen for its dot. */
  author: string
  title: string
  url: string
}

function repository(name: string, isPrivate: boolean, changes: [kind: Change['kind'], id: string, author: string, title: string][]) {
  const url = `https://github.com.example/brevant/${name}`
  return {
    url,
    full_name: `brevant/${name}`,
    private: isPrivate,
    changes: changes.map(([kind, id, author, title]): Change => ({ kind, author, title, url: `${url}/${kind}/${id}` })),
  }
}

/** Their changes belong to whichever week is asked for. */
export const repositories = [
  repository('screen-templates', false, [
    ['commit', '3f9a1c2', 'doyun-lee', '세로 화면 템플릿의 여백 조정'],
    ['pull', '41', 'jian-song', '대기 화면 모션 추가'],
  ]),
  repository('player', true, [
    ['commit', '8be04d7', 'garam-moon', '재부팅 뒤 재생 목록 복구'],
    ['commit', 'c71e5a0', 'doyun-lee', '오프라인 캐시 용량 제한'],
    ['pull', '212', 'hyunwoo-kang', '원격 점검 로그 업로드'],
  ]),
  repository('field-checklists', true, [
    ['commit', '5d20b9e', 'harin-park', '야외 화면 방수 점검 항목 추가'],
    ['pull', '17', 'minjun-choi', '거치대 설치 순서 정리'],
  ]),
]
