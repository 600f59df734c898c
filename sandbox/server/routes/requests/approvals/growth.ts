/*
 * Builds a backlog of general approval documents addressed to one approver, one a day. Each is
 * made as a draft and then moved on by the same submit and decide functions that the routes use,
 * so its status and steps come from those rather than from values written by hand.
 */
import { createDice } from '../../../../people/dice'
import { dayMs, seoulDay } from '../../../company/seoul-time'
import { isoTime } from '../../../world/iso-time'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { type Document, decide, documentNumber, submit, waitingSteps } from './documents'

const approver = 'jiwoo.han'
const waiting = 60
const decided = 120
const wishes = ['교육 신청', '소모품 구매', '외근 교통비', '명함 제작', '장비 대여']

/** What colleagues have asked 한지우 to approve over the years; the last sixty still wait. */
export function olderDocuments(world: World, firstSerial: number): Document[] {
  const dice = createDice('approvals')
  // The last 400 people in the map's insertion order, or everybody if there are fewer.
  const drafters = [...world.people.keys()].slice(-400)
  return Array.from({ length: decided + waiting }, (_, place) => {
    const drafter = dice.pick(drafters)
    // Place 0 lies 10 + 180 - 0 = 190 days back and place 179 lies 11 days back, so the list runs
    // from oldest to newest.
    const at = world.now() - (10 + decided + waiting - place) * dayMs
    const title = `${dice.pick(wishes)} ${place + 1}`
    const document: Document = {
      _id: `approval-${firstSerial + place}`,
      doc_no: documentNumber(seoulDay(at).slice(0, 4), firstSerial + place),
      title,
      status: 'draft',
      template_key: 'general',
      fields: [{ key: 'content', label: '내용', type: 'textarea', value: `${title} 건을 승인해 주세요.` }],
      steps: waitingSteps([
        { order: 1, type: 'approval', approver_tag: approver, approver_name: nameOf(world, approver), approver_sub: null },
      ]),
      references: [],
      drafter_tag: drafter,
      drafter_name: nameOf(world, drafter),
      updatedAt: isoTime(at),
    }
    submit(document, isoTime(at))
    // Approval comes one day after submission: place 119 is submitted 71 days back and approved 70
    // days back.
    if (place < decided) decide(document, approver, 'approved', '', isoTime(at + dayMs))
    return document
  })
}
