import { Refusal } from '~/foundation/async/use-action'
import { readDraft, writeDraft } from '~/foundation/drafts/drafts'
import { isSame } from '~/foundation/edits/changed-fields'
import { hostPart } from '~/platform/bridge/host-part'
import { listOf, textOf } from '~/platform/bridge/json-fields'
import type { ApprovalCreateRequest, ApprovalDocument } from '~/platform/bridge/tool-records/approvals'
import { getDocument, listDocuments } from '../service'

/** What tells two documents of one drafter apart. */
const contentOf = ({ template_key, title, fields, steps, references }: Omit<ApprovalCreateRequest, 'action'> | ApprovalDocument) => [
  template_key,
  title.trim(),
  fields.map(({ key, value }) => [key, value.trim()]),
  steps.map(({ order, type, approver_tag }) => [order, type, approver_tag]),
  references.map(({ tag }) => tag),
]

const isMadeOf = (document: ApprovalDocument, request: ApprovalCreateRequest): boolean =>
  (document.status === 'draft') === (request.action === 'save') && isSame(contentOf(document), contentOf(request))

/** Whether the kept document still waits to be replaced: in another window it may have been submitted, or replaced already. */
async function isStillKept(id: string): Promise<boolean> {
  const document = await getDocument(id).catch(async (failure) => {
    // The desktop host hands on a refusal's text only, so the list tells a document that is gone from one that can't be asked for.
    if ((await listDocuments('drafted')).some(({ _id }) => _id === id)) throw failure
  })
  return document?.status === 'draft'
}

/**
 * Saves a form's document. The first press creates it at once. That may have worked although the answer was lost: the next press
 * first looks whether the same document is there, among those that were not `known` at the first. Their ids are kept as the
 * draft `triedKey`, since the form may be closed between the two; whoever ends the form's draft ends it. `replaced` is the kept
 * document whose place it takes.
 */
export async function saveOnce(
  request: ApprovalCreateRequest,
  triedKey: string,
  known: ApprovalDocument[] | undefined,
  replaced?: string,
): Promise<void> {
  if (replaced && !(await isStillKept(replaced))) throw new Refusal('그사이 바뀌었거나 상신된 문서입니다. 기안함에서 확인하세요.')
  const tried = readDraft(triedKey)
  const own = (tried === undefined ? known : await listDocuments('drafted')) ?? []
  const before = listOf(textOf)(tried ?? own.map(({ _id }) => _id))
  if (own.some((document) => !before.includes(document._id) && isMadeOf(document, request))) return
  // Beside a list that could not be read, an older equal document would pass for this one.
  if (known) writeDraft(triedKey, before)
  await hostPart('approvals').create(request)
}

/**
 * Removes the kept document whose place another one has taken. Answers whether it is left over: it may be gone although that
 * failed, and whoever then looked for it would delete the new one.
 */
export async function leavesOld(id: string): Promise<boolean> {
  const [removal] = await Promise.allSettled([hostPart('approvals').remove(id)])
  if (removal.status === 'fulfilled') return false
  const own = await listDocuments('drafted').catch(() => [])
  return own.some(({ _id }) => _id === id)
}
