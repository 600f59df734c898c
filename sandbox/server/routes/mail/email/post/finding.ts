import type { FastifyRequest } from 'fastify'
import type { Context } from '../../../../context'
import { Refusal } from '../../../../refusal'
import { type Fields, fieldsOf } from '../../../../request-fields'
import { type Folder, folders, type Mail, special } from './mailbox'
import { type PostOffice, postOfficeOf } from './post-office'
import type { Account, Desk } from './records'

/** The asker's mail, and the request's fields wherever they stand. */
export async function deskAsked({ world, asker }: Context, request: FastifyRequest) {
  const office = await postOfficeOf(world)
  const fields: Fields = { ...fieldsOf(request.query), ...fieldsOf(request.body), ...fieldsOf(request.params) }
  return { office, desk: office.deskOf(asker(request)), fields }
}

/** The same with the account that the request names, which has to be the asker's. */
export async function accountAsked(context: Context, request: FastifyRequest) {
  const asked = await deskAsked(context, request)
  return { ...asked, account: accountIn(asked.desk, asked.fields.account_id ?? asked.fields.account) }
}

/** The same with the mail that the request names. */
export async function mailAsked(context: Context, request: FastifyRequest) {
  const asked = await accountAsked(context, request)
  const mail = mailsIn(asked.account, asked.fields.folder).find(({ uid }) => uid === Number(asked.fields.uid))
  if (!mail) throw new Refusal(404, '메일을 찾을 수 없습니다.')
  return { ...asked, mail }
}

function accountIn(desk: Desk, id: unknown): Account {
  const account = desk.accounts.find((account) => account.id === id)
  if (!account) throw new Refusal(404, '메일 계정을 찾을 수 없습니다.')
  return account
}

/** POP3 knows no folders; the sent mail is kept by the messenger. */
export function foldersOf({ login }: Account): readonly Folder[] {
  return login.protocol === 'pop3' ? folders.filter(({ path }) => path === 'INBOX' || path === special.sent) : folders
}

export function folderIn(account: Account, path: unknown): string {
  const folder = foldersOf(account).find((folder) => folder.path === path)
  if (!folder) throw new Refusal(404, '폴더를 찾을 수 없습니다.')
  return folder.path
}

export const mailsIn = (account: Account, path: unknown): Mail[] => account.mailbox.list(folderIn(account, path))

/** For what needs the mail server itself. Not a 401, which would end the user's session. */
export function refuseWithoutLogin(office: PostOffice, account: Account): void {
  if (!office.isConnected(account)) throw new Refusal(502, '메일 서버가 로그인을 거부했습니다. 계정 설정에서 비밀번호를 확인하세요.')
}
