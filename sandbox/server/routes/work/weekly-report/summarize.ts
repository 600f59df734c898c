/*
 * Drafts a weekly report by giving a model the person's messages and repository changes of a
 * period. Activity is gathered first, then written as one line per item, sent to the model and
 * read back as JSON. Repositories that can't be read become warnings beside the draft, while a
 * failed or unreadable answer ends the request with an error.
 */
import { jsonOf } from '~/platform/bridge/json-fields'
import { readAiReportDraft, type WeeklyReportAnswer } from '~/platform/bridge/tool-records/weekly-report'
import type { Person } from '../../../../people/types'
import { askModel, modelOf } from '../../../model/model'
import { Refusal } from '../../../refusal'
import { type Fields, textOf, textsOf, timeOf } from '../../../request-fields'
import { sentBy } from '../../../world/access'
import type { World } from '../../../world/world'
import { type Change, repositories } from './repositories'
import { reportsChannel } from './seed'

const system = '주간보고 초안: 아래 활동을 done, plans, issues, notes 로 나눈 JSON 으로 답하세요. 항목은 {text, ref} 입니다.'

function messagesOf(world: World, tag: string, from: number, to: number): string[] {
  // Messages without a channel are left out, and so is the reports channel, so that submitted
  // reports don't feed the next draft. Both ends of the period count.
  return [...world.messages.values()]
    .filter((message) => sentBy(message, tag) && message.channel && message.channel !== reportsChannel && !message.deletedAt)
    .filter(({ body, createdAt }) => body.trim() && createdAt >= from && createdAt <= to)
    .map(({ body }) => body.replace(/\s+/g, ' ').trim())
}

/** An address names a repository, or one pull request of it. */
function changesAt(address: string, isConnected: boolean): Change[] | undefined {
  // The added slashes make the match end at a whole path segment: player and player/pull/212
  // belong to the repository player, player-old does not.
  const found = repositories.find(({ url }) => `${address}/`.startsWith(`${url}/`))
  if (!found || (found.private && !isConnected)) return undefined
  // A pull request that matches nothing gives an empty list, not undefined, and so causes no
  // warning.
  return address.includes('/pull/') ? found.changes.filter(({ url }) => url === address) : found.changes
}

export async function summarize(world: World, person: Person, isConnected: boolean, order: Fields): Promise<WeeklyReportAnswer> {
  if (!modelOf(world).hasGateway) return { ok: false, unavailable: true }
  const from = timeOf(order.from)
  const to = timeOf(order.to)
  // Compared with undefined because 0 is a valid time.
  if (from === undefined || to === undefined) throw new Refusal(400, '기간이 필요합니다.')

  const messages = order.include_messages ? messagesOf(world, person.tag, from, to) : []
  const addresses = textsOf(order.github_urls)
  const author = textOf(order.github_author)
  const warnings = addresses
    .filter((address) => !changesAt(address, isConnected))
    .map((address) => `${address}: 저장소를 읽을 수 없습니다.`)
  // The Set drops a change reached by two addresses, such as a repository and its own pull
  // request. That works because changesAt hands out the same objects each time.
  const changes = [...new Set(addresses.flatMap((address) => changesAt(address, isConnected) ?? []))].filter(
    (change) => !author || change.author === author,
  )

  const lines = [...messages.map((text) => `[message] ${text}`), ...changes.map(({ kind, title, url }) => `[${kind} ${url}] ${title}`)]
  const answer = await askModel(world, { door: 'server', system, messages: [{ role: 'user', content: lines.join('\n') }] })
  if (!answer.ok) return { ok: false, error: answer.error }
  // The reader checks the shape of the model's text, and nothing of an answer that fails it is
  // returned.
  const draft = jsonOf(readAiReportDraft)(answer.text)
  if (!draft) return { ok: false, error: '모델의 답을 읽을 수 없습니다.' }
  // A change is either a commit or a pull, so the remainder below is the number of pull requests.
  const commitCount = changes.filter(({ kind }) => kind === 'commit').length
  return { ok: true, draft, warnings, stats: { messageCount: messages.length, commitCount, prCount: changes.length - commitCount } }
}
