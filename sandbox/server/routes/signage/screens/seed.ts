/*
 * Builds the signage records a sandbox world starts with: a library, playlists, schedules, groups,
 * screens, campaigns and a month of past showings. The tables refer to one another by plain string
 * ids that the types do not check, so an id has to be renamed everywhere at once. Assets come
 * first because playlist items take their seconds from them, and past showings last because they
 * are reckoned from the finished screens and playlists. Dates are set relative to the world's
 * clock. Screens and showings draw from one dice in turn, so an extra roll shifts the draws after
 * it.
 */
import type { SignageAssignment, SignageSchedule, SignageScheduleRule } from '~/signage/digital-signage/records'
import { createDice, type Dice } from '../../../../people/dice'
import { readFiles } from '../../../../people/files'
import { dayMs, hourMs, minuteMs, seoulMidnight } from '../../../company/seoul-time'
import type { World } from '../../../world/world'
import { type Asset, type Campaign, type Display, type Group, type Playlist, type Plays, type Signage, unassigned } from './records'

/** The code on the one player that waits for its place. */
export const pairingCode = 'BVT4K7'

/** By the file's name without its ending: title, tags, seconds on screen. */
const contents: [file: string, title: string, tags: string[], dwell: number][] = [
  ['floor-plan', '성수 1층 배치도', ['안내'], 12],
  ['visitors-chart', '시간대별 관람객', ['사내'], 15],
  ['queue-screen', '내과 대기 화면', ['병원', '안내'], 20],
  ['misty-morning', '강릉 가는 길', ['풍경'], 10],
  ['aquarium-wall', '수족관 벽 연출', ['전시'], 12],
  ['guide-map', '2관 세로 안내', ['안내', '세로'], 15],
  ['river-run', '한강 달리기', ['풍경', '행사'], 8],
  ['pier-dusk', '뚝섬 선착장 저녁', ['풍경'], 10],
  ['poster-b', '성수 포스터 B안', ['프로모션'], 8],
  ['poster-a', '성수 포스터 A안', ['프로모션'], 8],
  ['entrance-photo', '입구 현장 합성', ['프로모션', '세로'], 8],
]

/**
 * The files are asset ids. 'entrance-loop' is not among the contents above; it is the video that
 * seedSignage adds by itself.
 */
const playlists: [id: string, name: string, files: string[]][] = [
  ['evening-pier', '선착장 저녁', ['pier-dusk', 'river-run']],
  ['day-pier', '선착장 낮', ['river-run', 'misty-morning', 'pier-dusk']],
  ['gangneung', '강릉 바다 풍경', ['misty-morning', 'aquarium-wall']],
  ['lunch-clinic', '점심시간 안내', ['misty-morning', 'queue-screen']],
  ['clinic', '진료 대기 안내', ['queue-screen', 'visitors-chart']],
  ['busan', '부산 전시관 안내', ['aquarium-wall', 'guide-map', 'misty-morning']],
  ['opening', '플래그십 오픈 프로모션', ['poster-a', 'entrance-loop', 'poster-b']],
  ['seongsu', '성수 입구 루프', ['entrance-loop', 'entrance-photo', 'poster-a', 'floor-plan']],
]

/**
 * Days count from Sunday as 0, as activeRule does, so 6 is Saturday and [0, 6] the weekend.
 */
const everyDay = [0, 1, 2, 3, 4, 5, 6]
const workdays = [1, 2, 3, 4, 5]

/**
 * Splits "08:30-17:30" into its start and end. These rules do not pass through rulesOf, so the
 * hours must be written here with two digits for the text comparison in activeRule to hold.
 */
const rule = (id: string, label: string, days: number[], hours: string, playlist_id: string, priority = 0): SignageScheduleRule => {
  const [start = '', end = ''] = hours.split('-')
  return { id, label, days, start, end, playlist_id, priority }
}

/**
 * Rules overlap on purpose and priority settles it. At the clinic lunch (10) lies inside the
 * opening hours (0). At the pier, Saturday 14:00 matches the day rule (0) and the weekend one (20)
 * and plays 'opening'; 17:30 matches day (0) and sunset (10) and plays 'evening-pier'. Outside all
 * rules the default playlist runs.
 */
const schedules: SignageSchedule[] = [
  {
    _id: 'clinic-hours',
    name: '병원 진료 시간',
    timezone: 'Asia/Seoul',
    default_playlist_id: 'lunch-clinic',
    rules: [
      rule('b1', '진료', workdays, '08:30-17:30', 'clinic'),
      rule('b2', '점심', workdays, '12:30-13:30', 'lunch-clinic', 10),
      rule('b3', '토요 진료', [6], '08:30-12:30', 'clinic'),
    ],
  },
  {
    _id: 'pier-day',
    name: '선착장 하루',
    timezone: 'Asia/Seoul',
    default_playlist_id: 'day-pier',
    rules: [
      rule('b1', '낮 운항', everyDay, '08:00-18:30', 'day-pier'),
      rule('b2', '노을 시간', everyDay, '17:00-24:00', 'evening-pier', 10),
      rule('b3', '주말 행사', [0, 6], '13:00-16:00', 'opening', 20),
    ],
  },
]

/**
 * Fills only the id that goes with the kind and leaves the other null, the same shape that
 * assignmentOf gives.
 */
const plays = (kind: 'playlist' | 'schedule', id: string): SignageAssignment => ({
  kind,
  playlist_id: kind === 'playlist' ? id : null,
  schedule_id: kind === 'schedule' ? id : null,
})

/**
 * These ids are repeated as `group` in the sites and as keys of `shown` in playsBefore.
 */
const groups: Group[] = [
  { _id: 'seongsu', name: '성수 플래그십', assignment: plays('playlist', 'seongsu') },
  { _id: 'busan', name: '부산 전시관', assignment: plays('playlist', 'busan') },
  { _id: 'pier', name: '한강 선착장', assignment: plays('schedule', 'pier-day') },
  { _id: 'hospital', name: '병원 대기 공간', assignment: plays('schedule', 'clinic-hours') },
]

interface Site {
  name: string
  region: string
  group: string | null
  screens: number
  spots: string[]
}

/** The places that "화면 관제" reports about. */
const sites: Site[] = [
  { name: '성수', region: '서울', group: 'seongsu', screens: 26, spots: ['입구', '1층 로비', '계단', '2층 매대', '엘리베이터'] },
  { name: '부산 1관', region: '부산', group: 'busan', screens: 24, spots: ['입구', '매표소', '수족관 벽', '통로'] },
  { name: '부산 2관', region: '부산', group: 'busan', screens: 22, spots: ['입구', '체험실', '통로', '쉼터'] },
  { name: '여의도 선착장', region: '서울', group: 'pier', screens: 14, spots: ['매표소', '승선장', '대합실'] },
  { name: '뚝섬 선착장', region: '서울', group: 'pier', screens: 14, spots: ['매표소', '승선장', '대합실'] },
  { name: '병원 외래', region: '경기', group: 'hospital', screens: 24, spots: ['내과 대기실', '외과 대기실', '접수', '검사실 앞'] },
  { name: '병원 약국', region: '경기', group: 'hospital', screens: 10, spots: ['투약구', '대기석'] },
  { name: '강릉', region: '강원', group: null, screens: 18, spots: ['로비', '어린이관', '전망대'] },
]

/**
 * Newest first: the next line names the versions by position, and the rollout and the screens'
 * reports follow from that.
 */
const releases = ['2.6.0', '2.5.1', '2.4.3']
const [newest = '', current = '', old = ''] = releases

/**
 * A screen's number within its site decides its state, so each state turns up at predictable
 * places and not by chance. The sites add up to 152 screens.
 */
function screensOf(site: Site, dice: Dice, now: number): Display[] {
  return Array.from({ length: site.screens }, (_, place): Display => {
    const number = place + 1
    // Spots are dealt out in turn: with five of them, screens 1, 6 and 11 share the first.
    const spot = site.spots[place % site.spots.length] ?? ''
    const isPortrait = number % 9 === 0
    const isCanary = number === 2
    // The seventh screen of each site outside the hospital group stays silent, which makes six in
    // all.
    const isOffline = number === 7 && site.group !== 'hospital'
    const isPinned = number === 5 && site.group === 'busan'
    // Runs the old version without being pinned to it. The smallest site has ten screens and
    // therefore none.
    const isOutdated = number === 11
    // Screens in a group carry no assignment of their own, so that the group's applies. A site
    // without a group needs its own.
    const stays = site.group ? unassigned : plays('playlist', 'gangneung')
    // The dice number may repeat, but the screen number at its end keeps device ids apart within a
    // site. The last report is 12 to 4000 minutes old, up to nearly three days, for working and
    // silent screens alike; only reportsByItself tells these apart.
    return {
      _id: `${site.name}-${number}`.replaceAll(' ', '-'),
      device_id: `player-${dice.between(100_000, 999_999)}-${number}`,
      name: `${site.name} ${number}번 화면`,
      location: spot,
      region: site.region,
      tags: [...(spot === '입구' ? ['입구'] : []), ...(isPortrait ? ['세로'] : []), ...(spot.includes('대기') ? ['대기실'] : [])],
      orientation: isPortrait ? 'portrait' : 'landscape',
      group_id: site.group,
      // Three of Gangneung's have just been put up.
      assignment: !site.group && number > 15 ? unassigned : stays,
      channel: isCanary ? 'canary' : 'stable',
      pinned_version: isPinned ? old : null,
      report: {
        at: now - dice.between(12, 4000) * minuteMs,
        app_version: isCanary ? newest : isPinned || isOutdated ? old : current,
        screen_w: isPortrait ? 1080 : 1920,
        screen_h: isPortrait ? 1920 : 1080,
        current_asset_id: null,
      },
      reportsByItself: !isOffline,
    }
  })
}

/**
 * `given` is spread last and wins. A target in it replaces the default as a whole and is not
 * merged, so it has to bring all its lists.
 */
const campaign = (id: string, name: string, playlist_id: string, given: Partial<Campaign>): Campaign => ({
  ...{ _id: id, name, playlist_id, start_at: null, end_at: null, priority: 100, enabled: true },
  target: { kind: 'all', tags: [], group_ids: [], display_ids: [] },
  ...given,
})

/** Those that run now reach only screens with a tag or group, so that a new one plays what it is assigned. */
function campaignsAt(now: number): Campaign[] {
  // Counts whole days from today's midnight in Seoul. An end is exclusive, so day(16) leaves the
  // fifteenth day from today as the last full one.
  const day = (days: number) => new Date(seoulMidnight(now) + days * dayMs).toISOString()
  // Completes a partial target with empty lists; the kind is 'tags' unless given.
  const towards = (given: Partial<Campaign['target']>) => ({ kind: 'tags' as const, tags: [], group_ids: [], display_ids: [], ...given })
  // One campaign for each status, in the order ended, disabled, scheduled and active. The test at
  // the end of the suite counts on all four.
  return [
    campaign('river-fair', '한강 달리기 대회', 'day-pier', {
      target: towards({ kind: 'groups', group_ids: ['pier'] }),
      start_at: day(-40),
      end_at: day(-33),
    }),
    campaign('night-show', '야간 개장 안내', 'busan', { enabled: false, target: towards({ kind: 'groups', group_ids: ['busan'] }) }),
    campaign('winter', '겨울 특별전 예고', 'busan', { start_at: day(20), end_at: day(50), priority: 120 }),
    campaign('opening', '성수 플래그십 오픈', 'opening', {
      target: towards({ tags: ['입구'] }),
      start_at: day(-5),
      end_at: day(16),
      priority: 200,
    }),
  ]
}

const daysOfPlays = 30
const openHours = 12

/** What the screens showed in the month up to yesterday, by the day. */
function playsBefore(now: number, signage: Omit<Signage, 'plays'>, dice: Dice): Plays[] {
  // Schedules are not replayed for the past: each group counts as if one playlist had run all day,
  // and screens without a group count as 'gangneung'.
  const shown: Record<string, string> = { seongsu: 'seongsu', busan: 'busan', pier: 'day-pier', hospital: 'clinic' }
  const today = seoulMidnight(now)
  return [...signage.displays.values()].flatMap(({ device_id, group_id }) => {
    const items = signage.playlists.get(shown[group_id ?? ''] ?? 'gangneung')?.items ?? []
    const roundSeconds = items.reduce((sum, { dwell_sec }) => sum + dwell_sec, 0)
    return Array.from({ length: daysOfPlays }, (_, place) => {
      // Full rounds of the playlist in 80 to 100 percent of the opening hours. With items of 10
      // and 12 seconds a round takes 22, so at 80 percent 34560 / 22 gives 1570 rounds.
      const rounds = Math.floor((openHours * 3600 * (0.8 + dice.roll() * 0.2)) / roundSeconds)
      // Noon of each day, going backwards: place 0 is yesterday and place 29 thirty days ago, so
      // today holds no seeded showings.
      const at = today - (place + 1) * dayMs + 12 * hourMs
      // One record stands for a whole day of an asset: 1570 rounds of 10 seconds become a count of
      // 1570 and 15700 seconds.
      return items.map(({ asset_id, dwell_sec }) => ({ device_id, asset_id, at, seconds: rounds * dwell_sec, count: rounds }))
    }).flat()
  })
}

/**
 * A Map keeps the order of insertion, so the order of the tables becomes the order of making. Of
 * two records with the same id the later would replace the earlier.
 */
const byId = <Item extends { _id: string }>(items: Item[]) => new Map(items.map((item) => [item._id, item]))

export function seedSignage(world: World): Signage {
  const now = world.now()
  const dice = createDice('signage')
  const { attachments } = readFiles()
  const videoFile = attachments.get('entrance-loop')
  // The video is made even if its file is not found, with an empty url and size 0, whereas
  // pictures without a file are left out.
  const video: Asset = {
    ...{
      _id: 'entrance-loop',
      title: '입구 영상',
      type: 'video',
      url: videoFile?.url ?? '',
      mime: 'video/webm',
      size: videoFile?.size ?? 0,
    },
    ...{ width: 640, height: 360, duration_sec: 4, default_dwell_sec: 5, tags: ['프로모션'], archived: false },
    thumb_url: attachments.get('entrance-photo')?.thumbUrl,
  }
  const pictures = contents.flatMap(([file, title, tags, default_dwell_sec]): Asset[] => {
    const picture = attachments.get(file)
    // Playlists may still name a picture left out here; playableItems passes over ids that have no
    // asset.
    if (!picture) return []
    const { url, thumbUrl: thumb_url, mime, size, width = null, height = null } = picture
    return [
      {
        _id: file,
        title,
        type: 'image',
        url,
        thumb_url,
        mime,
        size,
        width,
        height,
        duration_sec: null,
        default_dwell_sec,
        tags,
        archived: false,
      },
    ]
  })
  const assets = byId([...pictures, video])
  const itemOf = (asset_id: string) => {
    // The 8 seconds serve ids without an asset.
    const dwell_sec = assets.get(asset_id)?.default_dwell_sec ?? 8
    return { asset_id, dwell_sec, transition: 'fade' as const, enabled: true }
  }
  // The tables are shared by all worlds seeded in this process. Schedules are cloned deeply, rules
  // included, and groups are copied, so that an edit in one world does not show up in the next.
  const seeded = {
    assets,
    playlists: byId(playlists.map(([_id, name, files]): Playlist => ({ _id, name, items: files.map(itemOf) }))),
    schedules: byId(structuredClone(schedules)),
    campaigns: byId(campaignsAt(now)),
    groups: byId(groups.map((group) => ({ ...group }))),
    displays: byId(sites.flatMap((site) => screensOf(site, dice, now))),
    releases,
    rollout: { stable_version: current, canary_version: newest },
    waiting: new Map([
      [
        pairingCode,
        {
          device_id: 'player-waiting',
          report: { at: now, app_version: current, screen_w: 3840, screen_h: 2160, current_asset_id: null },
        },
      ],
    ]),
  }
  // Needs the finished displays and playlists, and draws from the dice after the screens have.
  return { ...seeded, plays: playsBefore(now, seeded, dice) }
}
