import { useAppStore } from '~/foundation/store/app-store'
import type { ChannelRecord, UserProfile } from '~/platform/bridge/records'
import { channelPlans } from '../people/channels'
import { colleagues } from '../people/colleagues'

const channels = channelPlans.map(
  ({ slug, name, description, kind, visibility = 'public', archivedFor }): ChannelRecord => ({
    slug,
    name,
    description: description.replace('{opening}', '3월 27일'),
    kind,
    visibility,
    archived: archivedFor !== undefined,
  }),
)

const people = colleagues.map(
  ({ tag, name, departed }): UserProfile => ({
    user_tag: tag,
    display_name: name,
    email: `${tag}@parlora.example`,
    avatar_url: null,
    departed,
    last_seen_at: new Date(Date.now() - 40 * 60_000).toISOString(),
  }),
)

const targets = {
  projects: [
    { slug: 'project-260112', name: '강릉 바다박물관 상설전', sub: '강릉시', year: 2026 },
    { slug: 'project-260204', name: '한강 선착장 안내 화면', sub: '서울시', year: 2026 },
    { slug: 'project-250317', name: '부산 전시관 안내', sub: '부산관광공사', year: 2025 },
  ],
  proposals: [{ slug: 'proposal-jeju-lounge', name: '제주 공항 라운지', sub: '제주공항' }],
  channels: channels.filter(({ kind }) => !kind),
}

const aMoment = () => new Promise((resolve) => setTimeout(resolve, 300))
const nothing = () => {}

/** What the pieces on the page ask of their host, answered with the sandbox's company. */
export function installSampleHost() {
  const api = {
    __web: true,
    searchUsers: async (query: string, limit: number) => {
      await aMoment()
      return people.filter(({ user_tag, display_name }) => `${user_tag}${display_name}`.includes(query)).slice(0, limit)
    },
    resolveProfiles: async (tags: string[]) => people.filter(({ user_tag }) => tags.includes(user_tag)),
    projects: { pickTargets: async () => targets },
    onWelcome: () => nothing,
    subscribePresence: async () => {},
    unsubscribePresence: async () => {},
  }
  Object.assign(globalThis, { api })
  useAppStore.getState().setChannels(channels)
  useAppStore.getState().setSubscriptions(channels.slice(0, 8).map(({ slug }) => ({ channel_slug: slug })))
}
