/*
 * Fills the receipt book with made-up receipts, oldest first, so that the pages have a history to
 * show. Each pass draws a shop, an owner and entries, adds the receipt and then sets the status
 * that its age calls for. All draws come from one dice in a fixed order, so a draw added in the
 * middle shifts what the later ones get.
 */
import { createDice } from '../../../../people/dice'
import { samplePicture, undatedSamples } from '../../../../people/receipts/samples'
import { isEmployee } from '../../../company/accounts'
import { projectsOf } from '../../../company/projects'
import { dayMs, seoulDay } from '../../../company/seoul-time'
import { storeUpload } from '../../../world/uploads'
import type { World } from '../../../world/world'
import { accountant, blankEntries, type Receipt, type ReceiptBook } from './records'

const count = 150
/** Decides the accountant's own receipts. */
const teamLead = 'yerin.shin'
const rejections = ['업무와의 관련을 적요에 적어 주세요.', '카드 사용 내역과 금액이 다릅니다.']

/** The older a receipt, the further it has come. */
function statusAt(age: number): Receipt['status'] {
  if (age < 10) return 'draft'
  if (age < 32) return 'submitted'
  // Stands after the two young stages, so ages 3, 16 and 29 stay undecided, while 42, 55 and so on
  // up to 146 are rejected whatever stage they would have reached.
  if (age % 13 === 3) return 'rejected'
  if (age < 56) return 'approved'
  if (age < 85) return 'reimbursed'
  return age < 118 ? 'exported' : 'reconciled'
}

/** One for each of the last 150 days, every third of them 한지우's. Half have a picture and its amounts; the others were typed in. */
export async function seedReceipts(world: World, book: ReceiptBook): Promise<void> {
  if (!world.people.has(accountant)) return
  const dice = createDice('receipts')
  const employees = [...world.people.values()].filter(isEmployee)
  const projects = [...(await projectsOf(world)).values()].filter(({ progress }) => progress === '진행')
  // Each picture is stored once, before the loop, and receipts from the same shop share that
  // upload.
  const shops = undatedSamples.map((shop) => ({
    ...shop,
    picture: storeUpload(world, `${shop.file}.png`, 'image/png', samplePicture(shop.file)),
  }))

  for (let age = count - 1; age >= 0; age--) {
    const shop = dice.pick(shops)
    const hasPicture = age % 2 === 0
    // A pictured receipt must keep the shop's amount. Others are scaled and rounded to whole
    // thousands, which keeps the tax a whole number: 23,000 with a roll of 0.5 gives 20,700, so
    // 21,000 and a tax of 2,100.
    const supply = hasPicture ? shop.supply : Math.round((shop.supply * (0.4 + dice.roll())) / 1000) * 1000
    const time = world.now() - (age + 1) * dayMs
    const owner = age % 3 === 0 ? 'jiwoo.han' : dice.pick(employees).tag
    const entries = {
      ...blankEntries,
      vendor: shop.vendor,
      vendor_biz_no: shop.businessNumber,
      txn_date: seoulDay(time),
      supply_value: supply,
      vat: supply / 10,
      total: supply + supply / 10,
      ...(hasPicture || dice.chance(0.75) ? { payment_method: 'card', evidence_type: 'card_slip' } : { payment_method: 'cash' }),
      category: shop.category,
      project_code: dice.chance(0.6) ? dice.pick(projects).code : '',
      attendees: shop.category === 'entertainment' ? `${dice.pick(employees).name}, 고객사 담당자 2명` : '',
      memo: shop.item,
      attachments: hasPicture ? [shop.picture] : [],
    }
    const receipt = book.add(owner, entries, time)
    receipt.status = statusAt(age)
    // Undecided receipts must not carry a decision.
    if (receipt.status === 'draft' || receipt.status === 'submitted') continue
    receipt.decision = {
      by: owner === accountant ? teamLead : accountant,
      comment: receipt.status === 'rejected' ? dice.pick(rejections) : '',
    }
  }
}
