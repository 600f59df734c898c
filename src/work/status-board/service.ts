/*
 * Asks the bridge for the board, the user's own entry and what goes with them, and turns the
 * replies into typed records. Most replies pass through `mustRead`; the history and the
 * connections go straight to their list readers, and saving returns the bridge's reply as it came.
 */
import { fieldOf, listOf, mustRead, orElse, recordOf } from '~/platform/bridge/json-fields'
import {
  type OwnStatusEntry,
  readBoardConfig,
  readBoardDay,
  readConnection,
  readHallOfFame,
  readHighlights,
  readHistoryEntry,
  readOwnEntry,
  readPairing,
  readStatusDraft,
} from '~/platform/bridge/tool-records/status-board'

const historyDays = 14

/**
 * Null stands for a day without a readable entry of one's own.
 */
const readOwn = recordOf({ update: orElse(readOwnEntry, null) })

export const fetchBoard = async (date: string) => mustRead(readBoardDay, await api.statusBoard.get({ date }))
export const fetchOwnEntry = async (date: string) => mustRead(readOwn, await api.statusBoard.me(date))
/**
 * The entry's fields are spread beside the date, so the bridge gets one flat object. The order
 * matters: a `date` within the entry would win.
 */
export const saveOwnEntry = (date: string, entry: OwnStatusEntry) => api.statusBoard.saveMe({ date, ...entry })
export const fetchDraft = async (date: string) => mustRead(fieldOf('draft', readStatusDraft), await api.statusBoard.aiDraft(date))
export const fetchHighlights = async (date: string) =>
  mustRead(fieldOf('highlights', readHighlights), await api.statusBoard.highlights(date))
/** The newest first. */
export const fetchHistory = async (tag: string) =>
  fieldOf('history', listOf(readHistoryEntry))(await api.statusBoard.history(tag, historyDays))
export const fetchHallOfFame = async () => mustRead(readHallOfFame, await api.statusBoard.aces())
export const fetchBoardConfig = async () => mustRead(readBoardConfig, await api.statusBoard.getConfig())
export const issuePairing = async () => mustRead(readPairing, await api.statusBoard.connect())
export const fetchConnections = async () => fieldOf('connections', listOf(readConnection))(await api.statusBoard.connections())
