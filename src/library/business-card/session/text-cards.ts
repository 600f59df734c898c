import type { ParsedContact } from '../../contact-text/parsed-contact'
import { cardRecordOf, nameOrCompany } from '../storage/card'
import { ensureSchema } from '../storage/card-table'
import { storeCard } from '../storage/shared-cards'
import type { CardSession } from './card-session'

/** Registers what the text dialog holds. After a failure the dialog stays open. */
export async function saveTextCard(session: CardSession, fields: ParsedContact, text: string): Promise<void> {
  const { context, getState, setState } = session
  const { textDialog } = getState()
  const edited = textDialog?.kind === 'edit' ? textDialog.card : undefined
  const verb = edited ? '수정' : '등록'
  try {
    await ensureSchema(context)
    const record = cardRecordOf({ ...fields, shared_key: edited?.shared_key, raw_ocr_text: text })
    const id = await storeCard(context, record)
    await session.refreshCards()
    session.closeTextDialog()
    if (edited) setState(({ selected }) => ({ selected: selected && { ...selected, ...record, id } }))
    context.notify(`${nameOrCompany(record) || '연락처'} ${verb}됨`, 'success')
  } catch (failure) {
    session.reportFailure(`연락처 ${verb} 실패: `, failure)
  }
}
