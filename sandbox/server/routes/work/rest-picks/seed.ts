/*
 * Builds the picks that a world starts with by joining every name to every kind. Text, category,
 * labels and picture come from the kind, while author, likes, area and link are drawn with the
 * dice.
 */
import type { RestPickBody, RestPickCategory } from '~/platform/bridge/tool-records/rest-picks'
import { createDice } from '../../../../people/dice'
import pictures from '../../../../people/files/pictures.json' with { type: 'json' }
import { employeesOf } from '../../../company/organisation'
import { hourMs } from '../../../company/seoul-time'
import type { World } from '../../../world/world'

/**
 * Only the body comes from a client. The routes set the other fields themselves and work out the
 * like count from the set.
 */
export interface StoredPick {
  id: string
  author: string
  body: RestPickBody
  createdAt: number
  /** The tags of those who like it. */
  likes: Set<string>
}

/**
 * The picture must be a key of the JSON file, so a misspelt one fails the type check.
 */
type Kind = [name: string, category: RestPickCategory, description: string, tags: string[], picture?: keyof typeof pictures]

/** Every kind of place under every name: sixty, none of which exists. */
const names = ['달무리', '솔바람', '느린오후', '은모래', '별뜨락']
const kinds: Kind[] = [
  ['국수', 'food', '멸치 육수가 맑고 깊어요. 열한 시 반 전에 가면 줄이 없습니다.', ['혼밥', '가성비'], 'lunch-noodles'],
  ['나루 산책길', 'place', '해 질 무렵 물빛이 정말 좋아요.\n왕복 한 시간이면 넉넉합니다.', ['노을', '산책'], 'pier-dusk'],
  ['제과', 'food', '소금빵이 열 시와 두 시에 나와요.', ['포장']],
  ['수목원', 'place', '아침 안개가 걷히기 전에 가 보세요. 유모차도 다닐 수 있어요.', ['아이와함께', '주차가능'], 'misty-morning'],
  ['솥밥', 'food', '부모님 모시고 가기 좋은 조용한 집이에요.', ['예약', '주차가능']],
  ['책방', 'place', '주인이 고른 책마다 손글씨 쪽지가 붙어 있어요.', ['비오는날']],
  ['커피', 'food', '창가 자리가 넓고 드립 커피가 훌륭해요.', ['카페']],
  ['강변 달림길', 'place', '5킬로미터 내내 평지라 처음 달리는 분께도 좋아요.', ['운동'], 'river-run'],
  ['만두', 'food', '김치만두 전골 하나면 셋이 배부릅니다.', ['가성비']],
  ['물빛 전시관', 'place', '벽 하나가 통째로 바다예요. 평일 오전이 한가합니다.', ['전시', '아이와함께'], 'aquarium-wall'],
  ['주점', 'food', '제철 안주가 매주 바뀌어요.', ['저녁']],
  ['전망대', 'place', '계단은 많지만 야경이 다 갚아 줍니다.', ['야경']],
]
const areas = ['성수', '망원', '을지로', '연희', '부산', '강릉', '제주', '']

export function seedPicks(world: World): StoredPick[] {
  const dice = createDice('rest picks')
  // These are the tags of employees, for authors and likes; the tags inside a body are the labels
  // of its kind.
  const tags = employeesOf(world).map(({ tag }) => tag)
  // All kinds of the first name come before the second name, so place runs from 0 to 59. Each pick
  // is 19 hours older than the one before: pick-1 is 2 hours old, and pick-60 is 2 + 59 × 19 =
  // 1123 hours old.
  return names
    .flatMap((name) => kinds.map((kind) => ({ name, kind })))
    .map(({ name, kind: [kindName, category, description, labels, picture] }, place) => ({
      id: `pick-${place + 1}`,
      author: dice.pick(tags),
      createdAt: world.now() - (2 + place * 19) * hourMs,
      likes: new Set(dice.shuffle(tags).slice(0, dice.chance(0.7) ? dice.between(1, 12) : 0)),
      body: {
        category,
        title: `${name} ${kindName}`,
        area: dice.pick(areas),
        description,
        link: dice.chance(0.5) ? `https://map.example/places/${place + 1}` : null,
        image_url: picture ? `/uploads/${picture}.webp` : null,
        image_thumb_url: picture ? `/uploads/${picture}.small.webp` : null,
        image_blur: picture ? pictures[picture].blurDataUri : null,
        tags: labels,
      },
    }))
}
