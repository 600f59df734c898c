import { CountPill } from '~/foundation/kit/marks/CountPill'

interface CountPillsProps {
  unread: number
  mentions: number
}

/** What a folded zone holds. Whoever is mentioned sees that count apart from the rest. */
export function CountPills({ unread, mentions }: CountPillsProps) {
  return (
    <>
      <CountPill count={mentions} tone="mention" />
      <CountPill count={unread - Math.max(mentions, 0)} />
    </>
  )
}
