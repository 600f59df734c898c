/*
 * Turns ranks that count from 1 into a medal or a label; only ranks 1 to 3 have a medal.
 */
import { formatScore } from '../kit/score'

const medals = ['🥇', '🥈', '🥉']

export const rankMedal = (rank: number): string | undefined => medals[rank - 1]

/** "1,204위" */
export const formatRank = (rank: number | null): string => (rank === null || rank < 1 ? '—' : `${formatScore(rank)}위`)
