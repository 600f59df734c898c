import { textHash } from '~/foundation/text/text-hash'
import { isGone } from '~/platform/bridge/errors'
import { fieldsOf, listOf, numberOf, type Read, recordOrDefaults } from '~/platform/bridge/json-fields'
import { type MailDraft, readMailDraft } from '~/platform/bridge/tool-records/mail-writing'
import { htmlToPlainText } from '../outgoing/plain-text'
import { mailApi } from '../service'

/** The versions of a draft that were opened or sent here, whether or not the server has answered. Any other was written elsewhere. */
export const readOwnVersions = recordOrDefaults({
  texts: listOf(numberOf),
  /** The most files that one of them had. */
  files: 0,
})
export type OwnVersions = Read<typeof readOwnVersions>

export const writtenElsewhereText = '다른 기기에서 이어 쓴 내용은 임시보관함에 따로 남아 있습니다.'

/** Letters and digits alone count, since the server may lay out a text anew, or write an emoji as "&#128512;". */
function lettersOf({ subject, body, body_html }: MailDraft): number {
  const letters = [subject, body || htmlToPlainText(body_html)].map((text) => text.replace(/&#?\w+;|[^\p{L}\p{N}]/gu, ''))
  return textHash(letters.join(' '))
}

const filesOf = ({ attachments = [] }: MailDraft) => attachments.length

export const withVersion = ({ texts, files }: OwnVersions, draft: MailDraft): OwnVersions => ({
  texts: [...new Set([...texts, lettersOf(draft)])],
  files: Math.max(files, filesOf(draft)),
})

/** Whether the server's draft holds what nobody here has seen, and would lose it to the next save. `onAnswer` hears whether there is one. */
export async function isWrittenElsewhere(draftId: string, own: OwnVersions, onAnswer = (_isThere: boolean) => {}): Promise<boolean> {
  try {
    const { draft } = fieldsOf(await mailApi().drafts.get(draftId))
    onAnswer(true)
    const stored = readMailDraft(draft)
    if (!stored || typeof fieldsOf(draft).body !== 'string') return false
    return !own.texts.includes(lettersOf(stored)) || filesOf(stored) > own.files
  } catch (failure) {
    if (isGone(failure)) onAnswer(false)
    // Whoever can't be told goes on as if alone.
    return false
  }
}
