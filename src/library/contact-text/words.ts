/*
 * Holds the vocabulary of the contact parsers and finds the field that a label names. Title,
 * company and address words are looked for anywhere in a line, department suffixes at the end of a
 * word, and a label must equal an alias as a whole.
 */
import type { ContactField } from './parsed-contact'

/**
 * Two spaces in a row would add an empty word, which every line contains.
 */
const words = (list: string) => list.split(' ')

export const contactTitleWords = words(
  '대표 대표이사 CEO CTO CFO COO 이사 본부장 실장 부장 차장 과장 대리 주임 사원 팀장 파트장 센터장 소장 원장 교수 ' +
    'Manager Director Lead Senior Junior Engineer Developer Designer Researcher 연구원 연구소장 책임 수석',
)

export const companyMarkers = words('주식회사 (주) Co. Ltd. Inc. Corp. 협회 재단 학회 센터 연구소 연구원')

export const addressMarkers = words('특별시 광역시 도 시 군 구 읍 면 동 리 로 길 번지 층 호')

export const departmentSuffixes = words('본부 사업부 부문 연구소 연구원 센터 지점 지사 법인 팀 실 부 과 반')

const contactLabelAliases: [ContactField, string[]][] = [
  ['name_en', words('영문이름 영문명 englishname nameen')],
  ['name', words('이름 성명 성함 name')],
  ['mobile', words('휴대전화 휴대폰 핸드폰 휴대번호 휴대 모바일 mobile cell hp mob m 폰 핸폰')],
  ['phone', words('전화 전화번호 연락처 유선 유선전화 회사전화 사무실 tel telephone phone t fax 팩스')],
  ['email', words('이메일 이메일주소 메일 email e-mail mail')],
  ['company', words('회사 소속회사 소속 법인명 기관 company org organization')],
  ['department', words('부서 소속부서 부서명 department dept')],
  ['title', words('직책 직급 직위 직함 title position role')],
  ['address', words('주소 소재지 address addr')],
  ['url', words('홈페이지 웹사이트 웹 url website web site homepage')],
  ['notes', words('기타 메모 비고 참고 note notes memo remark etc')],
]

export function lookupContactLabel(label: string): ContactField | undefined {
  // "휴대 전화" becomes "휴대전화" and "E-Mail" becomes "e-mail", so an alias with a space or a capital
  // letter would never match.
  const plain = label.replace(/\s/g, '').toLowerCase()
  return contactLabelAliases.find(([, aliases]) => aliases.includes(plain))?.[0]
}
