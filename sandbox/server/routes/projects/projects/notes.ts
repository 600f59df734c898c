/*
 * Serves the notes on projects from one array in memory, which the four routes share and which
 * starts empty whenever they are registered. Each route first passes askedProject, so whatever
 * that refuses never reaches the notes. Changes and deletions go on through ownNote, which finds
 * the note and checks its author.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import type { ProjectNote } from '~/platform/bridge/tool-records/projects'
import type { Project } from '../../../company/projects'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, requiredText } from '../../../request-fields'
import { isoTime } from '../../../world/iso-time'
import { nameOf } from '../../../world/records'

const bodyOf = (request: FastifyRequest) => requiredText(fieldsOf(request.body), 'body', '메모 내용을 입력하세요.')

/** Everybody reads and writes notes; only its author changes one. */
export function noteRoutes({ app, world, asker }: Context, askedProject: (request: FastifyRequest) => Promise<Project>): void {
  /** The newest first. */
  let notes: ProjectNote[] = []

  async function ownNote(request: FastifyRequest): Promise<ProjectNote> {
    const { code } = await askedProject(request)
    // The project must match as well as the id, so a note asked for under another project's code
    // is not found.
    const note = notes.find(({ id, project_code }) => project_code === code && id === fieldsOf(request.params).id)
    if (!note) throw new Refusal(404, '메모를 찾을 수 없습니다.')
    if (note.author_tag !== asker(request).tag) throw new Refusal(403, '작성자만 메모를 바꿀 수 있습니다.')
    return note
  }

  app.get('/api/v1/projects/:code/notes', async (request) => {
    const { code } = await askedProject(request)
    return { notes: notes.filter(({ project_code }) => project_code === code) }
  })

  app.post('/api/v1/projects/:code/notes', async (request) => {
    const { code } = await askedProject(request)
    const { tag } = asker(request)
    // The author's name is stored as it is now and not looked up again on reading.
    const note: ProjectNote = {
      id: randomUUID(),
      project_code: code,
      body: bodyOf(request),
      author_tag: tag,
      author_name: nameOf(world, tag),
      created_at: isoTime(world.now()),
      edited: false,
    }
    // Listing doesn't sort, so the order rests on putting new notes in front.
    notes.unshift(note)
    return { note }
  })

  // ownNote is awaited before the body is read, so somebody else's attempt fails on the author
  // first. The note is changed in place and so stays in the list.
  app.patch('/api/v1/projects/:code/notes/:id', async (request) => ({
    note: Object.assign(await ownNote(request), { body: bodyOf(request), edited: true }),
  }))

  app.delete('/api/v1/projects/:code/notes/:id', async (request) => {
    const note = await ownNote(request)
    notes = notes.filter((other) => other !== note)
    return { ok: true }
  })
}
