import type { ParsedContact } from '../../contact-text/parsed-contact'
import { cardRecordOf, nameOrCompany, readCardRecord, withContactFields } from '../storage/card'
import { ensureSchema } from '../storage/card-table'
import { storeCard, storeCardChanges } from '../storage/shared-cards'
import type { CardSession } from './card-session'

/** Registers what the text dialog holds, and answers whether that went well. If not, the dialog stays open. */
export async function saveTextCard(session: CardSession, fields: ParsedContact, text: string): Promise<boolean> {
  const { context, getState, setState } = session
  const { textDialog } = getState()
  const opened = textDialog?.kind === 'edit' ? textDialog.card : undefined
  const verb = opened ? '수정' : '등록'
  try {
    await ensureSchema(context)
    if (opened) {
      const edited = cardRecordOf({ ...withContactFields(opened, fields), raw_ocr_text: text })
      const id = await storeCardChanges(context, readCardRecord(opened), edited)
      await session.refreshCards()
      // Somebody may have deleted the row meanwhile, and the card has a new one.
      setState(({ cards, selected }) => (selected?.id === opened.id ? { selected: cards.find((card) => card.id === id) ?? selected } : {}))
    } else {
      await storeCard(context, cardRecordOf({ ...fields, raw_ocr_text: text }))
      await session.refreshCards()
    }
    session.closeTextDialog()
    session.saveFailures.takeBack(opened?.id)
    context.notify(`${nameOrCompany(fields) || '연락처'} ${verb}됨`, 'success')
    return true
  } catch (failure) {
    session.saveFailures.add(opened?.id, session.reportFailure(`연락처 ${verb} 실패: `, failure))
    return false
  }
}
