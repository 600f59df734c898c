import { randomUUID } from 'node:crypto'
import type { Section } from '../../../people/types'
import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { fieldsOf, requiredText, textOf } from '../../request-fields'

interface ById {
  Params: { id: string }
}

/** The sections into which each person sorts their channels. */
export function routes({ app, world, asker }: Context): void {
  const sectionsOf = (tag: string) =>
    [...world.sections.values()].filter((section) => section.owner === tag).sort((one, other) => one.sortOrder - other.sortOrder)
  const tellOwner = (tag: string) => world.push([tag], { type: 'section.updated', user_tag: tag })
  const ownSection = (id: string, tag: string) => {
    const section = world.sections.get(id)
    if (section?.owner !== tag) throw new Refusal(404, '섹션을 찾을 수 없습니다.')
    return section
  }

  app.get('/api/v1/sections', async (request) => ({ sections: sectionsOf(asker(request).tag).map(sectionRecord) }))

  app.post('/api/v1/sections', async (request) => {
    const { tag } = asker(request)
    const body = fieldsOf(request.body)
    const section: Section = {
      id: randomUUID(),
      owner: tag,
      name: requiredText(body, 'name', '섹션 이름을 입력하세요.'),
      emoji: textOf(body.emoji) ?? null,
      collapsed: false,
      sortOrder: (sectionsOf(tag).at(-1)?.sortOrder ?? -1) + 1,
    }
    world.sections.set(section.id, section)
    tellOwner(tag)
    return { section: sectionRecord(section) }
  })

  app.patch<ById>('/api/v1/sections/:id', async (request) => {
    const { tag } = asker(request)
    const section = ownSection(request.params.id, tag)
    const change = fieldsOf(request.body)
    if ('name' in change) section.name = requiredText(change, 'name', '섹션 이름을 입력하세요.')
    if ('emoji' in change) section.emoji = textOf(change.emoji) ?? null
    if (typeof change.collapsed === 'boolean') section.collapsed = change.collapsed
    if (typeof change.sort_order === 'number') section.sortOrder = change.sort_order
    tellOwner(tag)
    return { section: sectionRecord(section) }
  })

  app.delete<ById>('/api/v1/sections/:id', async (request) => {
    const { tag } = asker(request)
    const section = ownSection(request.params.id, tag)
    world.sections.delete(section.id)
    for (const channel of world.channels.values()) {
      const place = channel.members.get(tag)
      if (place?.sectionId === section.id) place.sectionId = undefined
    }
    tellOwner(tag)
    return { ok: true }
  })
}

function sectionRecord({ id, name, emoji, collapsed, sortOrder }: Section) {
  return { id, section_id: id, name, emoji, collapsed, sort_order: sortOrder }
}
