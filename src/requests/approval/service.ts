/*
 * Fetches approval templates, documents, counts and lines from the host and turns the raw answers
 * into typed records. Each call awaits the host's approvals part and passes the answer through a
 * reader built once below, so callers deal with records and not with raw JSON. Nothing is cached
 * here.
 */
import { createWindowSignal } from '~/foundation/window/window-signal'
import { hostPart } from '~/platform/bridge/host-part'
import { fieldOf, listOf, mapOf, mustRead, numberOf } from '~/platform/bridge/json-fields'
import {
  type ApprovalBox,
  readApprovalDocument,
  readApprovalTemplate,
  readLinePreset,
  readLineStep,
} from '~/platform/bridge/tool-records/approvals'

/** The user's other windows are told of each document that was saved, decided or deleted. */
export const approvalsChanged = createWindowSignal('approvals-changed')

/**
 * Templates arrive under their own field name, while documents and presets both arrive under
 * "items".
 */
const readTemplates = fieldOf('templates', listOf(readApprovalTemplate))
const readDocuments = fieldOf('items', listOf(readApprovalDocument))
const readPresets = fieldOf('items', listOf(readLinePreset))
const readSteps = fieldOf('steps', listOf(readLineStep))

export const listTemplates = async () => readTemplates(await hostPart('approvals').templates())
/** As many as a box shows at first. */
export const pageOfDocuments = 50
export const listDocuments = async (box: ApprovalBox, limit = pageOfDocuments) =>
  readDocuments(await hostPart('approvals').list({ box, limit }))
/**
 * The answer is read as a map of numbers, with its keys left as the host sends them.
 */
export const countDocuments = async () => mapOf(numberOf)(await hostPart('approvals').stats())
export const getDocument = async (id: string) => mustRead(readApprovalDocument, await hostPart('approvals').get(id))
export const listLinePresets = async () => readPresets(await hostPart('approvals').linePresets())
export const getRecentLine = async () => readSteps(await hostPart('approvals').recentLine())
