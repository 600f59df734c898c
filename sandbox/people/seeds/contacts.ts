/*
 * Generates an address book of shared and personal contacts, drawn from the clients and a few
 * suppliers, with some people entered twice. A contact's place in the shuffled list of names
 * decides its id, its source and its owner, while the dice fills in the details. The duplicates
 * are derived last from finished contacts, so they repeat real names, addresses or numbers from
 * the list.
 */
import type { Contact } from '../../server/company/contacts'
import { type Client, clients } from '../clients'
import { createDice, type Dice } from '../dice'
import type { Person } from '../types'

type Name = [hangul: string, latin: string]

const familyNames: Name[] = [
  ['김', 'Kim'],
  ['이', 'Lee'],
  ['박', 'Park'],
  ['최', 'Choi'],
  ['정', 'Jung'],
  ['홍', 'Hong'],
  ['백', 'Baek'],
  ['노', 'Noh'],
  ['구', 'Koo'],
]
const givenNames: Name[] = [
  ['상훈', 'Sanghoon'],
  ['미경', 'Mikyung'],
  ['준호', 'Junho'],
  ['소희', 'Sohee'],
  ['태민', 'Taemin'],
  ['은영', 'Eunyoung'],
  ['재원', 'Jaewon'],
  ['다인', 'Dain'],
  ['승우', 'Seungwoo'],
  ['혜진', 'Hyejin'],
  ['기범', 'Kibum'],
  ['나래', 'Narae'],
]
const suppliers: Client[] = [
  { name: '한빛인쇄', domain: 'hanbitprint.example', address: '경기 파주시 직지길 64', sites: [] },
  { name: '밝은디스플레이', domain: 'balgeun.example', address: '경기 안양시 동안구 시민대로 401', sites: [] },
  { name: '튼튼금속', domain: 'teunteun.example', address: '경기 시흥시 공단1대로 27', sites: [] },
]
const departments = ['시설팀', '운영팀', '홍보팀', '구매팀', '전산팀', '기획실']
const titles = ['주임', '대리', '과장', '차장', '팀장', '실장']
const memos = [
  '오전에는 통화가 어렵습니다.',
  '견적은 메일로 먼저 보내 달라고 하셨습니다.',
  '현장 출입 신청 담당.\n방문 이틀 전까지 연락할 것.',
]
/**
 * Taken in turn by place, so of every five contacts two are manual and one each comes from a card,
 * an import and automatic collection.
 */
const sources: Contact['source'][] = ['manual', 'card', 'manual', 'import', 'auto']

const sharedCount = 46
const personalCount = 30

/**
 * Spread first in each contact, so that later fields replace these and whatever isn't set stays
 * null rather than absent.
 */
const blank = {
  favorite: false,
  name_en: null,
  phone: null,
  company: null,
  department: null,
  title: null,
  url: null,
  address: null,
  memo: null,
}

function createContact(place: number, [family, given]: [Name, Name], owner: string | null, dice: Dice): Contact {
  const firm = dice.pick([...clients, ...suppliers])
  const source = sources[place % sources.length] ?? 'manual'
  const mailbox = `${given[1]}.${family[1]}`.toLowerCase()
  const digits = () => dice.between(1000, 9999)
  // The base for every contact, and the whole of an automatic one: name and address, but no phone
  // or company. Only automatic ones can be pending.
  const fromMail: Contact = {
    ...blank,
    id: `contact-${place + 1}`,
    owner,
    source,
    status: source === 'auto' && dice.chance(0.6) ? 'pending' : 'verified',
    name: `${family[0]}${given[0]}`,
    email: `${mailbox}@${firm.domain}`,
    emails: [],
    phones: [],
    tags: [],
    use_count: dice.between(1, 6),
  }
  if (source === 'auto') return fromMail
  // Later fields override the base, including `use_count`, which may now be 0. For a source other
  // than `card` the last spread receives `false` and adds nothing.
  return {
    ...fromMail,
    favorite: dice.chance(0.15),
    phone: `010-0${dice.between(100, 999)}-${digits()}`,
    company: firm.name,
    department: dice.pick(departments),
    title: dice.pick(titles),
    emails: dice.chance(0.15) ? [`${mailbox}@post.example`] : [],
    memo: dice.chance(0.2) ? dice.pick(memos) : null,
    tags: [suppliers.includes(firm) ? '협력사' : '고객', ...(dice.chance(0.25) ? [dice.pick(['계약', '정산', '현장'])] : [])],
    use_count: dice.chance(0.6) ? dice.between(1, 40) : 0,
    ...(source === 'card' && {
      name_en: `${given[1]} ${family[1]}`,
      phones: [
        { label: 'work', value: `070-0000-${digits()}` },
        { label: 'fax', value: `070-0001-${digits()}` },
      ],
      url: `https://www.${firm.domain}`,
      address: firm.address,
    }),
  }
}

/** The same person once more, from an old phone: with the same address, or with only name and number. */
function importedAgain({ id, owner, name, email, phone }: Contact, place: number): Contact {
  // `place` counts within the list of duplicates, not the whole book. Places 0, 20, 40 and 60 are
  // repeated: `contact-1` and `contact-41` keep the address and lose the phone, `contact-21` and
  // `contact-61` keep the phone and lose the address.
  const same = place % 2 === 0 ? { email } : { email: null, phone }
  return {
    ...blank,
    ...same,
    id: `${id}-again`,
    owner,
    name,
    source: 'import',
    status: 'verified',
    emails: [],
    phones: [],
    tags: ['옛 휴대전화'],
    use_count: 0,
  }
}

/** The shared book, and personal ones for the first few employees; the very first has the largest. */
export function seedContacts(employees: Person[]): Contact[] {
  const dice = createDice('contacts')
  // Nine family names times twelve given names make 108 different pairs, of which 76 are used, so
  // a full name recurs only through the deliberate duplicates.
  const names = dice.shuffle(familyNames.flatMap((family) => givenNames.map((given): [Name, Name] => [family, given])))
  // From place 46 on, even places go to the first employee, 15 of the 30. Odd ones go to index 1,
  // 3, 5 or 7: place 47 gives 7, place 49 gives 1. If there is no such employee the owner becomes
  // null, which puts the contact in the shared book.
  const ownerAt = (place: number) => (place < sharedCount ? null : (employees[place % 2 === 0 ? 0 : place % 8]?.tag ?? null))
  const contacts = names.slice(0, sharedCount + personalCount).map((name, place) => createContact(place, name, ownerAt(place), dice))
  // A phone is required because every second copy is recognisable only by name and number.
  const twice = contacts.filter(({ phone }, place) => phone && place % 20 === 0)
  return [...contacts, ...twice.map(importedAgain)]
}
