/*
 * Fills the roadmap with its first projects and items, and can be run repeatedly. The default
 * project is ensured first, since both branches that follow put items into it; then the roadmap
 * items are added or, if that was done before, older items are moved over, and the session import
 * comes last. Markers in the key-value store tell which steps are finished. For the two imports
 * the marker is written after the items, so an import that throws is tried again at the next run,
 * and items already stored are skipped then.
 */
import type { PluginContext } from '~/foundation/plugins/context'
import { addMissingVisionItems, adoptVisionItems } from '../data/items'
import { listVisionProjects, saveVisionProject } from '../data/projects'
import { defaultProjectId, nowIso, type VisionProject } from '../data/records'
import { visionSeedItems } from './roadmap-items'
import { sessionOneItems, sessionOneProjectId } from './session-one-items'

/** Each keeps a step from running again. */
const seededMarker = 'vision.seeded.v1'
const backfilledMarker = 'vision.projects.backfilled.v1'
const sessionOneMarker = 'vision.session1.seeded.v1'

const defaultProject = {
  id: defaultProjectId,
  name: 'Parlora 상용화',
  description: '메신저 본체의 상용화 로드맵 + 차별화 비전. 최초 자동 생성.',
  color: 'indigo',
}

const sessionOneProject = {
  id: sessionOneProjectId,
  name: 'Session 1 — 안정성·보안 패치',
  description: '2026-05 세션에서 진단·완료한 항목. 회귀 추적·재발 방지 참조용.',
  color: 'emerald',
}

/** False when the project is there already, under whatever name. */
async function ensureProject(ctx: PluginContext, project: Omit<VisionProject, 'archived' | 'created_at' | 'updated_at'>): Promise<boolean> {
  // Compares ids and not names, so a project the user has renamed is found and not overwritten.
  if ((await listVisionProjects(ctx)).some(({ id }) => id === project.id)) return false
  const now = nowIso()
  await saveVisionProject(ctx, { ...project, archived: false, created_at: now, updated_at: now })
  return true
}

async function ensureDefaultProject(ctx: PluginContext): Promise<void> {
  if (await ensureProject(ctx, defaultProject)) ctx.log.info('vision: default project created')
}

/** Items from before there were projects go into the default one, once. */
async function backfillProjectIds(ctx: PluginContext): Promise<void> {
  const { kv } = ctx.storage
  if (await kv.get(backfilledMarker)) return
  // A failure is logged and not passed on, so the session import after this step still runs. The
  // marker is set either way, which limits the move to one attempt.
  try {
    await adoptVisionItems(ctx, defaultProjectId)
  } catch (failure) {
    ctx.log.warn('vision: project_id backfill failed', failure)
  }
  await kv.set(backfilledMarker, nowIso())
}

async function seedSessionOneItems(ctx: PluginContext): Promise<void> {
  const { kv } = ctx.storage
  if (await kv.get(sessionOneMarker)) return
  // Sits behind the marker, unlike the default project, so a session project that the user deletes
  // later is not created again.
  await ensureProject(ctx, sessionOneProject)
  // Counts the items added, not the length of the list: if all of them are stored already, the log
  // says 0 items.
  const count = await addMissingVisionItems(ctx, sessionOneItems)
  await kv.set(sessionOneMarker, nowIso())
  ctx.log.info(`vision: session 1 import — ${count} items, project ${sessionOneProjectId}`)
}

async function seedRoadmap(ctx: PluginContext): Promise<void> {
  const count = await addMissingVisionItems(ctx, visionSeedItems)
  await ctx.storage.kv.set(seededMarker, nowIso())
  ctx.log.info(`vision: seeded ${count} items`)
}

/** Fills a new roadmap. At later starts it only sees to it that the default project exists. */
export async function seedVisionData(ctx: PluginContext): Promise<void> {
  await ensureDefaultProject(ctx)
  if (await ctx.storage.kv.get(seededMarker)) await backfillProjectIds(ctx)
  else await seedRoadmap(ctx)
  await seedSessionOneItems(ctx)
}
