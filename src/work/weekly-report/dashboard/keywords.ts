const keywordStopWords = new Set(
  `및 등 것 수 이 그 저 의 에 를 을 는 가 도 와 과 에서 으로 로 하다 하기 있는 없는 있음 없음 이상 관련 진행 완료 필요 대한 대해 해서 하여
   이번 다음 지난 이번주 다음주 지난주 오늘 내일 어제
   the a an is are was were be been and or but of for with to in on at from by this that as it its we us our they them their i me my you your`.split(
    /\s+/,
  ),
)

/** The words of a text that say something, in their order. Acronyms keep their capitals. */
export function tokenizeKeywords(text: string): string[] {
  return (text.match(/[\uAC00-\uD7AF]{2,10}|[\w+#-]{2,}/g) ?? [])
    .map((token) => (/[a-z]/.test(token) ? token.toLowerCase() : token))
    .filter((token) => !keywordStopWords.has(token) && !/^\d+$/.test(token))
}
