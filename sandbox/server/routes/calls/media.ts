/*
 * Puts the world's media server behind HTTP: an SDP offer posted to a path is exchanged for an
 * answer, and the session that arises can be closed by its id. The token travels in the query as
 * pass and is handed on to the exchange, which also gets the path and the action.
 */
import type { Context } from '../../context'
import { type MediaAction, mediaServerOf } from '../../media-server/media-server'
import { Refusal } from '../../refusal'
import { fieldsOf, oneOf, textOf } from '../../request-fields'
import { defineSwitch } from '../../trouble/switch'

interface MediaRequest {
  Params: { path: string; action: string }
  Body: string
}

/** How many streams the media server carries, and to how many readers in all. */
export const mediaLoad = defineSwitch<void, { publishers: number; readers: number }>('media/load')

const readAction = (action: string) => oneOf<MediaAction>(['whip', 'whep'], action)

/** The media server's own interface: an offer goes in, an answer comes out. */
export function routes({ app, world, onSwitch }: Context): void {
  onSwitch(mediaLoad, () => mediaServerOf(world).load())

  app.register(async (scope) => {
    // Fastify parses only JSON and plain text by itself and would refuse an SDP body with 415.
    // Registering inside this scope keeps the parser to these two routes.
    scope.addContentTypeParser('application/sdp', { parseAs: 'string' }, (_request, body, done) => done(null, body))

    scope.post<MediaRequest>('/media/:path/:action', async ({ params, query, body }, reply) => {
      const action = readAction(params.action)
      if (!action) throw new Refusal(404, 'not found')
      const token = textOf(fieldsOf(query).pass) ?? ''
      const { answer, session } = await mediaServerOf(world).exchange(action, params.path, token, String(body))
      // The location names the delete route below, which is where a client ends the session.
      return reply.code(201).type('application/sdp').header('location', `/media/sessions/${session}`).send(answer)
    })

    scope.delete<{ Params: { id: string } }>('/media/sessions/:id', async ({ params }) => {
      mediaServerOf(world).closeSession(params.id)
      return {}
    })
  })
}
