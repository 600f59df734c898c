/** How entries of the file library are named and treated wherever they are shown. */

export const libraryDetailKindLabels = {
  file: '파일',
  recording: '녹음',
  link: '링크',
  note: '메모',
  receipt: '영수증',
  contact: '명함',
  image: '이미지',
}

export type LibraryItemKind = keyof typeof libraryDetailKindLabels

/** As what a file of this media type is kept. */
export function mimeKind(mime: string | null | undefined): LibraryItemKind {
  if (mime?.startsWith('image/')) return 'image'
  return mime?.startsWith('audio/') ? 'recording' : 'file'
}

/** What was read from a receipt or a business card, in the order in which it is shown. */
export const libraryFieldLabels = {
  vendor: '상호',
  total: '금액',
  txn_date: '거래일',
  category: '분류',
  receipt_no: '영수증번호',
  name: '이름',
  company: '회사',
  phone: '전화',
  email: '이메일',
}

/** The speeds of an audio player, in turn. */
export const playbackSpeeds = [1, 1.5, 2] as const

/** Office files are "openxmlformats", and no text. */
const textTypes = /^text\/|json|xml(?!formats)|yaml|markdown|csv|javascript|typescript/
const textNames = /\.(md|txt|csv|json|ya?ml|log|ini|conf|env|html?|css|js|ts|py|sh)$/i

/** Whether people can edit the file's content together as text. */
export function isEditableTextItem(mime: string | null | undefined, fileName: string): boolean {
  return textTypes.test(mime ?? '') || textNames.test(fileName)
}
