/*
 * Fills the pipeline with 450 older proposals and puts them in front of those already there. It
 * changes the map that proposalsOf holds for the world, so the routes see the result at once.
 */
import { createDice } from '../../../../people/dice'
import { dayMs } from '../../../company/seoul-time'
import { isoTime } from '../../../world/iso-time'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { proposalsOf } from './home'
import { blankProposal, type Proposal, proposalCode } from './records'

const added = 450
const desk = 'jiwoo.han'
const clients = ['강남서점', '가람병원', '솔빛호텔', '다올백화점', '한빛미술관', '누리식당', '새봄학원', '마루극장', '이음은행']
const jobs = ['로비 화면', '메뉴판', '안내 키오스크', '미디어월', '주차 안내']

/** Years of proposals before the usual ones. 한지우 has registered the first five, and the very first is the largest of all. */
export async function growProposals(world: World): Promise<void> {
  const dice = createDice('proposals')
  const tags = [...world.people.keys()].slice(-400)
  const proposals = await proposalsOf(world)
  const usual = [...proposals.values()]
  // The places run from -450 to -1, which keeps the codes apart from those of places from 0 on.
  // The dates step by four days, from 200 + 450 * 4 = 2000 days ago for the first to 204 for the
  // last.
  const older = Array.from({ length: added }, (_, place): Proposal => {
    const ownerTag = place < 5 ? desk : dice.pick(tags)
    const client = dice.pick(clients)
    return {
      ...blankProposal(),
      proposal_code: proposalCode(place - added),
      name: `${client} ${dice.pick(jobs)} ${place + 1}차`,
      client,
      stage: dice.pick(['won', 'lost', 'lost', 'proposing', 'lead']),
      expected_amount: place === 0 ? 2_000_000_000 : dice.between(3, 90) * 1_000_000,
      ownerTag,
      owner_name: nameOf(world, ownerTag),
      created_at: isoTime(world.now() - (200 + (added - place) * 4) * dayMs),
    }
  })
  // A map keeps the order of insertion, and the list route reverses it to show the newest first.
  // Merely adding the older ones would make them look newest.
  proposals.clear()
  for (const proposal of [...older, ...usual]) proposals.set(proposal.proposal_code, proposal)
}
