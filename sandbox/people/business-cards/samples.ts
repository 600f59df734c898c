/*
 * Builds the sample business cards by joining a list of people with the clients by position. Each
 * card carries the fields to print, the path of its photo and, for most, the path of a cut-out.
 * The finished list is offered whole and without its last card.
 */
import { fileURLToPath } from 'node:url'
import { clients } from '../clients'

/**
 * The position of a person decides the client, both phone numbers and whether there is a cut-out.
 * An insertion in the middle changes these for everybody after it, and an addition at the end
 * changes which card is left unseeded.
 */
const people = [
  ['김태오', 'Taeo Kim', '전시기획팀', '팀장'],
  ['이소율', 'Soyul Lee', '브랜드팀', '과장'],
  ['박건우', 'Geonwoo Park', '운영본부', '본부장'],
  ['최나래', 'Narae Choi', '시설팀', '대리'],
  ['정우빈', 'Woobin Jung', '원무팀', '차장'],
  ['강예솔', 'Yesol Kang', '정보서비스팀', '주임'],
  ['조한결', 'Hangyeol Cho', '객실팀', '부장'],
  ['윤채원', 'Chaewon Yoon', '교육팀', '책임'],
  ['장민혁', 'Minhyuk Jang', '마케팅팀', '과장'],
  ['임보람', 'Boram Lim', '사업개발실', '실장'],
  ['한재민', 'Jaemin Han', '학예팀', '대리'],
  ['오세아', 'Sea Oh', '공간디자인팀', '수석'],
  ['서준영', 'Junyoung Seo', '홍보팀', '사원'],
  ['신다혜', 'Dahye Shin', '안전관리팀', '팀장'],
  ['권혁준', 'Hyukjun Kwon', '전산팀', '과장'],
  ['황유나', 'Yuna Hwang', '총무팀', '대리'],
  ['안상현', 'Sanghyun Ahn', '구매팀', '차장'],
  ['송미래', 'Mirae Song', '전시운영팀', '주임'],
  ['전태양', 'Taeyang Jeon', '점포개발팀', '부장'],
  ['홍수민', 'Sumin Hong', '고객지원팀', '과장'],
  ['문정후', 'Junghoo Moon', '대외협력팀', '팀장'],
] as const

const allCards = people.map(([name, name_en, department, title], place) => {
  // Starts again at the first client when there are more people than clients.
  const client = clients[place % clients.length]
  // Replaces the first space only, which is enough for names of two words. The result serves both
  // as the mail name and as the file name, so it has to be unique.
  const file = name_en.toLowerCase().replace(' ', '.')
  const fields = {
    name,
    name_en,
    department,
    title,
    company: client?.name,
    address: client?.address,
    mobile: `010-${2345 + 211 * place}-${6789 - 137 * place}`,
    phone: `02-${345 + 17 * place}-${1200 + 31 * place}`,
    email: `${file}@${client?.domain}`,
    url: `www.${client?.domain}`,
  }
  const pathOf = (ending: string) => fileURLToPath(new URL(`photos/${file}${ending}`, import.meta.url))
  // Every fifth is a photo that nobody has cut out and read yet.
  return { fields, photo: pathOf('.jpg'), cutOut: place % 5 === 0 ? undefined : pathOf('.cut.jpg') }
})

export type SampleCard = (typeof allCards)[number]

/** The cards of the company's clients. The last photo is in nobody's list, to be registered by hand. */
export const sampleCards: readonly SampleCard[] = allCards
export const seededCards = sampleCards.slice(0, -1)
