/** "open" shows the box of documents that wait for me, "draft" has the assistant write one about the text. */
interface ApprovalSlash {
  mode: 'open' | 'draft'
  text: string
}

const commandWord = /^\/(결재|기안|approval|draft)(?=\s|$)/i
const boxWord = /^(함|목록|리스트|상태|list)?$/i

export function isApprovalSlashCommand(text: string): boolean {
  return commandWord.test(text.trim())
}

export function parseApprovalSlash(text: string): ApprovalSlash {
  const rest = text.trim().replace(commandWord, '').trim()
  return boxWord.test(rest) ? { mode: 'open', text: '' } : { mode: 'draft', text: rest }
}
