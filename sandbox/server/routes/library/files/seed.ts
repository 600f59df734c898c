/*
 * Fills a new library with collections, stored files and items for a few people of the company.
 * One clock, `time`, starts an hour ago and steps back with each item, so that items are added
 * newest first and a file stored for an item shares its time. Owners and their collections come
 * first, then the entries with fixed ids, then one item of each kind for each site. Sharing is
 * seeded through `visibility` and `users`; no messages are posted here.
 */
import { dayMs, hourMs } from '~/foundation/dates/durations'
import { createDice } from '../../../../people/dice'
import type { World } from '../../../world/world'
import { addVersion, type Content, type Item, type Library, newFile, uploadAt } from './records'

/** The first keeps enough to page through. */
const owners = ['jiwoo.han', 'harin.park', 'jiwoo.han', 'minjun.choi', 'jiwoo.han', 'haneul.ryu']
const sites = ['성수', '한강 선착장', '부산 전시', '숲속 팝업', '병원 대기열', '제주 라운지', '런던 매장', '아쿠아리움', '본사 로비']
/**
 * The position matters: it ends the collection's id and is the number that each entry of `kinds`
 * names.
 */
const collectionNames = ['현장 자료', '견적·계약', '회의 기록']

type Draft = Pick<Item, 'kind' | 'title'> & Partial<Item>

const text = (content: string): Content => ({ mime: 'text/markdown', bytes: Buffer.from(content) })

/** A hundred items around the company's sites, and the two that seeded messages point at. */
export function seedLibrary(world: World): Library {
  const library: Library = { items: new Map(), files: new Map(), collections: new Map() }
  const dice = createDice('library')
  let time = world.now() - hourMs
  // A test's small company has neither these people nor their files.
  if (!owners.every((tag) => world.people.has(tag))) return library

  const upload = (key: string) => uploadAt(world, key)
  const referTo = (key: string) => ({ url: `/uploads/${key}`, mime: upload(key).mime, size: upload(key).bytes.length })
  const picture = (key: string) => ({ ...referTo(`${key}.webp`), thumb_url: `/uploads/${key}.small.webp` })

  // The first content makes the file, and each later one adds a version 864 seconds after the one
  // before. The default id counts the files stored so far, so files must not be removed while
  // seeding.
  function storeFile(owner: string, name: string, [first, ...later]: [Content, ...Content[]], id = `vault-${library.files.size + 1}`) {
    const file = newFile({ id, owner, name, source: dice.pick(['upload', 'upload', 'mail']) }, first, time)
    for (const content of later) addVersion(file, content, null, file.updatedAt + dayMs / 100)
    library.files.set(id, file)
    return file
  }

  // The draft is spread last and may replace any default, the id included. Afterwards the clock
  // moves back by some hours, which keeps the creation times of items apart.
  function add(owner: string, draft: Draft) {
    const item: Item = {
      id: `library-${library.items.size + 1}`,
      owner_user_tag: owner,
      created_at: time,
      visibility: 'private',
      tags: [],
      users: [],
      ...draft,
    }
    library.items.set(item.id, item)
    time -= dice.between(2, 30) * hourMs
  }

  // Storing happens while the draft is made, before `add` moves the clock, so the file and its
  // item get the same time.
  const stored = (owner: string, title: string, versions: [Content, ...Content[]]): Draft => ({
    kind: 'file',
    title,
    vault_file_id: storeFile(owner, title, versions).id,
  })

  /** By the place of their collection. */
  const kinds: [number, (site: string, owner: string) => Draft][] = [
    [
      0,
      (site) => ({
        kind: 'image',
        title: `${site} 현장 사진`,
        file: picture(dice.pick(['entrance-photo', 'pier-dusk', 'aquarium-wall'])),
        tags: ['사진'],
      }),
    ],
    [1, (site, owner) => ({ ...stored(owner, `${site} 견적서.pdf`, [upload('quote.pdf')]), tags: ['견적'] })],
    [
      2,
      (site, owner) =>
        stored(owner, `${site} 회의록.md`, [text(`# ${site} 회의\n`), text(`# ${site} 회의\n\n- 설치 일정 확정\n- 전원 위치 재확인\n`)]),
    ],
    [2, (site) => ({ kind: 'note', title: `${site} 출입 안내`, body: '관리실에 하루 전 연락.\n화물 승강기는 09:00부터 쓸 수 있음.' })],
    [
      0,
      (site) => ({
        kind: 'link',
        title: `${site} 장비 사양`,
        link_url: 'https://docs.brevant.example/displays',
        description: '제조사가 갱신하는 최신 사양표',
      }),
    ],
    [2, (site) => ({ kind: 'recording', title: `${site} 호출음 시안`, file: referTo('call-chime.wav') })],
    [0, (site) => ({ kind: 'image', title: `${site} 배치도`, file: picture('floor-plan'), tags: ['도면'] })],
    [0, (site, owner) => stored(owner, `${site} 관람객.csv`, [upload('visitors.csv')])],
    [
      0,
      (site) => ({
        kind: 'file',
        title: `${site} 점검표.xlsx`,
        file: { ...referTo('checklist.xlsx'), owned: false },
        source: { plugin: 'messages' },
      }),
    ],
    [
      1,
      (site) => ({
        kind: 'receipt',
        title: `${site} 자재 구입`,
        metadata: { vendor: '대성철물', total: dice.between(8, 90) * 1000, category: '소모품비' },
        source: { plugin: 'receipt-manager' },
      }),
    ],
    [
      1,
      (site) => ({
        kind: 'contact',
        title: `${site} 관리소장`,
        metadata: { company: `${site} 관리사무소`, phone: `02-555-0${dice.between(100, 199)}` },
        source: { plugin: 'business-card' },
      }),
    ],
  ]

  // The set leaves four people out of the six entries, with three collections each. The ids made
  // here must match those that the items below are filed under.
  for (const owner of new Set(owners)) {
    for (const [place, name] of collectionNames.entries())
      library.collections.set(`${owner}-${place}`, { id: `${owner}-${place}`, name, owner })
    // Gives each owner something in the trash from the start. No item points at these files.
    storeFile(owner, '지난 현장 메모.txt', [upload('site-notes.txt')]).inTrash = true
  }
  // The fixed id lets a message refer to it. It is also the first item, so the count that picks
  // owners below begins at 1.
  add('harin.park', {
    id: 'library-site-photos',
    kind: 'image',
    title: '성수 현장 사진 모음',
    file: picture('entrance-photo'),
    tags: ['성수', '사진'],
  })
  // Four versions with the same content: enough for a version history without more sample files.
  // The file has a fixed id and no item.
  const manual = upload('quote.pdf')
  storeFile('minjun.choi', '실외 디스플레이 설치 매뉴얼.pdf', [manual, manual, manual, manual], 'vault-install-manual')

  // Nine sites times eleven kinds make 99 items, a hundred with the one above.
  for (const site of sites) {
    for (const [collection, make] of kinds) {
      // Owners take turns by the number of items so far: the first site's photo finds 1 and goes
      // to harin.park, the second site's finds 12 and goes to jiwoo.han. As eleven is no multiple
      // of six, a kind doesn't stay with one owner.
      const owner = owners[library.items.size % owners.length] ?? ''
      // The owner has to be settled first, because some kinds store a file in that person's name.
      const draft = make(site, owner)
      // What follows the draft wins over it: the site is put before the draft's own tags, and the
      // collection is one of this owner's. The person it is shared with is never the owner, though
      // jiwoo.han can be listed more than once among the candidates.
      add(owner, {
        ...draft,
        tags: [site, ...(draft.tags ?? [])],
        collection: `${owner}-${collection}`,
        visibility: dice.chance(0.35) ? 'org' : 'private',
        users: dice.chance(0.3) ? [dice.pick(owners.filter((other) => other !== owner))] : [],
      })
    }
  }
  return library
}
