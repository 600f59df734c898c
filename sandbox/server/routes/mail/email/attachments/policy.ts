/*
 * Decides by file extension whether an attachment may be handed out, and keeps a record of each
 * decision. Callers go through `screen`, or through `sendScreened`, which also answers the
 * request. Both the administrators' exceptions and the audit live in one state per world, which
 * the admin routes read and change.
 */
import { extname } from 'node:path'
import type { FastifyReply } from 'fastify'
import { refuseOthersThanAdministrators } from '../../../../company/rights'
import type { Context } from '../../../../context'
import { Refusal } from '../../../../refusal'
import { fieldsOf, limitOf, textsOf } from '../../../../request-fields'
import { perWorld } from '../../../../world/per-world'
import type { World } from '../../../../world/world'
import { sendDownload } from '../post/files'
import type { Enclosure } from '../post/letter'

interface Verdict {
  decision: 'allow' | 'warn' | 'block'
  category: string
  reason: string
}

/**
 * Each pattern covers the whole extension, dot included, and the first match wins. An extension
 * that no pattern knows is allowed.
 */
const riskyFormats: (Verdict & { extensions: RegExp })[] = [
  {
    extensions: /^\.(exe|msi|bat|cmd|com|scr|js|vbs|jar)$/,
    decision: 'block',
    category: 'executable',
    reason: '실행 파일은 받을 수 없습니다',
  },
  { extensions: /^\.(docm|xlsm|xlsb|pptm)$/, decision: 'block', category: 'macro', reason: '매크로가 든 문서는 받을 수 없습니다' },
  { extensions: /^\.(zip|7z|rar|html?|svg)$/, decision: 'warn', category: 'caution', reason: '보낸 사람을 확인한 뒤 여세요' },
]
const allowedByDeployment = ['.xlsb']

const policyOf = perWorld((): { allowed: string[]; audit: object[] } => ({ allowed: [], audit: [] }))

/** The verdict on a file name, written into the audit. There is no virus scanner. An allowed exception still warns. */
export function screen(world: World, userTag: string, filename: string, action: string): Verdict {
  const { allowed, audit } = policyOf(world)
  // Only the last extension counts, without regard to case: `plan.pdf.EXE ` gives `.exe`.
  const extension = extname(filename.trim()).toLowerCase()
  const { decision = 'allow', category = '', reason = '' } = riskyFormats.find(({ extensions }) => extensions.test(extension)) ?? {}
  // Exceptions matter only for blocked formats: `.xlsb` would be barred as a macro document, but
  // stands in `allowedByDeployment` and so comes out as a warning.
  const isException = decision === 'block' && [...allowed, ...allowedByDeployment].includes(extension)
  const verdict: Verdict = isException ? { decision: 'warn', category, reason: '예외로 허용된 형식입니다' } : { decision, category, reason }
  // Newest first, which lets the audit route simply cut off the front of the list.
  audit.unshift({ decision: verdict.decision, user_tag: userTag, filename, action, virus: null })
  return verdict
}

export function foundAttachment<File>(file: File | undefined): File {
  if (!file) throw new Refusal(404, '첨부를 찾을 수 없습니다.')
  return file
}

/** Answers with the attachment, or with the verdict that bars it. */
export function sendScreened({ world, asker }: Context, reply: FastifyReply, asked: Enclosure | undefined, action: string): FastifyReply {
  const file = foundAttachment(asked)
  const policy = screen(world, asker(reply.request).tag, file.filename, action)
  if (policy.decision === 'block') return reply.code(403).send({ policy })
  // The header tells the client whether the file came with `allow` or `warn`.
  return sendDownload(reply.header('x-attachment-policy', policy.decision), file)
}

export function policyRoutes({ app, world, asker }: Context): void {
  // A function, so that the answer to a change already shows the new list.
  const config = () => ({ allow_exts: policyOf(world).allowed, env_exts: allowedByDeployment, clamav_enabled: false })

  app.get('/api/v1/mail/admin/attachment-config', async (request) => {
    refuseOthersThanAdministrators(world, asker(request))
    return config()
  })

  app.put('/api/v1/mail/admin/attachment-config', async (request) => {
    refuseOthersThanAdministrators(world, asker(request))
    // Replaces the whole list and silently drops what does not fit: `exe` lacks the dot, and
    // `.EXE` could never equal the lowercased extension in `screen`.
    policyOf(world).allowed = [...new Set(textsOf(fieldsOf(request.body).allow_exts))].filter((text) => /^\.[a-z0-9]{1,12}$/.test(text))
    return config()
  })

  app.get('/api/v1/mail/admin/attachment-audit', async (request) => {
    refuseOthersThanAdministrators(world, asker(request))
    return { audit: policyOf(world).audit.slice(0, limitOf(fieldsOf(request.query).limit, 50)) }
  })
}
