/**
 * Provides the first contents of a played server's disk, in a new map at each call, so that
 * deletions on one server do not reach another. Log lines begin with their level, where `cat`
 * looks for it to add colour.
 */
const log = [
  ['INFO', '배포 스크립트를 시작합니다'],
  ['INFO', '이미지 sandbox/messenger:1.42 를 받았습니다'],
  ['WARN', '디스크 사용량이 91%입니다'],
  ['INFO', '서비스 messenger 를 다시 시작합니다'],
  ['ERROR', '상태 확인 실패: 응답 시간 초과 (3회)'],
  ['INFO', '이전 버전 1.41 로 되돌렸습니다'],
]

/** What stands on a played server's disk, by path. */
export const initialFiles = (): Map<string, string> =>
  new Map([
    ['/etc/hostname', 'sandbox\n'],
    ['/home/README.md', '# 안내\n\n샌드박스의 연습용 서버입니다. `help` 로 명령 목록을 볼 수 있습니다.\n'],
    ['/home/deploy.sh', '#!/bin/sh\nsystemctl restart messenger\n'],
    ['/home/backups/2026-03-11.sql', '-- 2,480 rows\n'],
    ['/var/log/messenger.log', log.map(([level, text]) => `${level} ${text}\n`).join('')],
  ])
