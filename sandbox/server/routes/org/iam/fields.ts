import type { Person } from '../../../../people/types'
import { Refusal } from '../../../refusal'
import { type Fields, requiredText, textOf } from '../../../request-fields'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'

export function memberCalled(world: World, tag: unknown): Person {
  const person = world.people.get(textOf(tag) ?? '')
  if (!person) throw new Refusal(404, '회원을 찾을 수 없습니다.')
  return person
}

/** Whoever has left gets no team, position, group or role. */
export function currentMemberCalled(world: World, tag: unknown): Person {
  const person = memberCalled(world, tag)
  if (person.departed) throw new Refusal(409, '퇴사한 회원입니다.')
  return person
}

export function nameRecord(world: World, tag: string) {
  return { user_tag: tag, display_name: nameOf(world, tag) }
}

/** What a new team, group or role is called. An archived one keeps its slug. */
export function namingOf(body: Fields, others: Iterable<{ slug: string }>) {
  const slug = requiredText(body, 'slug')
  if (!/^[a-z0-9][a-z0-9_-]{0,63}$/.test(slug)) throw new Refusal(400, 'slug 는 영문 소문자, 숫자, 하이픈, 밑줄로 써야 합니다.')
  if ([...others].some((other) => other.slug === slug)) throw new Refusal(409, '이미 사용 중인 slug 입니다.')
  return { slug, name: requiredText(body, 'name'), description: textOf(body.description)?.trim() ?? '' }
}
