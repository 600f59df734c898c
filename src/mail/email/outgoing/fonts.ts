/** What the mails that are written here name, for the programs that read them. */
export const outgoingFonts = ['Apple SD Gothic Neo', 'Malgun Gothic', 'Noto Sans KR']
