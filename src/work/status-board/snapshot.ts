import { readLocalRecord } from '~/foundation/storage/local-storage'
import { writeUserLocal } from '~/foundation/store/user-change'
import { readBoardDay, type StatusBoardDay } from '~/platform/bridge/tool-records/status-board'

const keyOf = (userTag: string) => `parlora.status-board-snap.${userTag}`

/** One board for each user, kept on the device so that the page opens without waiting. */
export const statusBoardSnapshot = {
  read(userTag: string, date: string): StatusBoardDay | null {
    if (!userTag) return null
    const stored = readLocalRecord(keyOf(userTag))
    return (stored.date === date && readBoardDay(stored.board)) || null
  },
  write(userTag: string, date: string, board: StatusBoardDay): void {
    if (userTag) writeUserLocal(keyOf(userTag), JSON.stringify({ date, board }))
  },
}
