import type { Person } from '../../people/types'
import { isoTime } from '../world/iso-time'
import { perWorld } from '../world/per-world'
import { nameOf } from '../world/records'
import type { World } from '../world/world'

export type ProgressStatus = '예정' | '진행' | '발행' | '완료' | '취소'
export type ContractStatus = '작성완료' | '직계약' | '가수주'

/** An order of a client, as the ERP knows it. People are named by their tags, days as "2026-03-05". */
export interface Project {
  code: string
  name: string
  /** The business year. */
  year: number
  progress: ProgressStatus
  contract: ContractStatus
  client: string
  manager: string
  pm: string
  /** Who won the order. */
  orderManager: string
  /** In won. */
  orderAmount: number
  contractDate: string
  /** As planned. */
  completionDate: string
  createdAt: number
  /** Who has it among "my projects". */
  followers: Set<string>
}

/** By code. */
export const projectsOf = perWorld(async (world): Promise<Map<string, Project>> => {
  const { seedProjects } = await import('../../people/seeds/projects')
  return new Map(seedProjects([...world.people.values()], world.now()).map((project) => [project.code, project]))
})

/** Whether the code, the name, the client or one of the two people in charge holds the text. */
export function matchesSearch(world: World, project: Project, search: string): boolean {
  const texts = [project.code, project.name, project.client, nameOf(world, project.manager), nameOf(world, project.pm)]
  return texts.some((text) => text.toLowerCase().includes(search.trim().toLowerCase()))
}

/** The project as it is sent to somebody. It names its channel only where there is one to open. */
export function projectRecord(world: World, project: Project, reader: Person) {
  return {
    project_code: project.code,
    channel_slug: world.channels.get(`project-${project.code}`)?.slug,
    name: project.name,
    year: project.year,
    year_label: `${project.year}년`,
    progress_status: project.progress,
    contract_status: project.contract,
    client: project.client,
    manager: nameOf(world, project.manager),
    pm: nameOf(world, project.pm),
    order_manager: nameOf(world, project.orderManager),
    order_amount: project.orderAmount,
    contract_date: project.contractDate,
    completion_date: project.completionDate,
    is_mine: project.followers.has(reader.tag),
    is_assigned: [project.manager, project.pm].includes(reader.tag),
    created_at: isoTime(project.createdAt),
  }
}
