/*
 * Deals out one lunch conversation for each past day from shuffled decks of pieces, one deck for
 * each part. A deck gives up its pieces without repeats until it is empty and is then shuffled
 * afresh. The vocabulary beside it supplies dish and restaurant words for the slots in such texts.
 */
import type { Dice } from '../dice'
import type { Vocabulary } from './phrases'
import type { Talk, TalkLine } from './talk-file'

const dishes =
  '칼국수 김치찌개 돈까스 비빔밥 쌀국수 제육볶음 냉면 순두부 우동 짜장면 청국장 샐러드 초밥 국밥 카레 떡볶이 부대찌개 메밀국수 오징어볶음 생선구이 라멘 만두전골 햄버거 갈비탕 파스타 콩나물국밥 김밥 닭개장'
const places =
  '두레밥상 솔방울식당 연무정식 서울숲칼국수 한그릇우동 메밀마당 화로돈까스 성수분식 초록샐러드 골목국밥 바다구이 노란대문 엄마손찌개 뚝섬면옥 공방커리 한낮파스타 둥근초밥 사거리만두'

export const lunchWords: Vocabulary = { 메뉴: dishes.split(' '), 식당: places.split(' ') }

/** Strings the parts of a lunch (asking, choosing, leaving, what is said after it) into one conversation for each day. */
export function createLunches(parts: Talk[][], rare: Talk[], days: number, dice: Dice): Talk[] {
  const decks = parts.map((part) => ({ part, left: dice.shuffle(part) }))
  const draw = (deck: { part: Talk[]; left: Talk[] }): TalkLine[] => {
    if (deck.left.length === 0) deck.left = dice.shuffle(deck.part)
    return deck.left.pop()?.lines ?? []
  }
  return Array.from({ length: days }, (_, day) => {
    const [asking = [], choosing = [], leaving = [], [first, ...others] = []] = decks.map(draw)
    // Day 20 takes rare[0] and day 57 rare[1]; with no rare talks the index is NaN and the
    // ordinary parts are used.
    const special = day % 37 === 20 ? rare[Math.floor(day / 37) % rare.length] : undefined
    const lines = special?.lines ?? [...asking, ...choosing, ...leaving]
    // A copy gets the silence, because the drawn line still belongs to its part and may be dealt
    // again.
    const after = first ? [{ ...first, afterSilence: true }, ...others] : []
    return { daysBack: day + 1, minute: 10 * 60 + dice.between(35, 65), between: [], lines: [...lines, ...after] }
  })
}
