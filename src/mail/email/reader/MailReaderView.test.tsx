/*
 * Checks which filing and deleting buttons the reader offers for each kind of folder, and how far
 * a finger may slide on a strip before its press no longer counts. The first table renders the
 * whole reader with real folder roles; the second uses a small strip with just the drag guard.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { mustRead } from '~/platform/bridge/json-fields'
import { readMailMessage } from '~/platform/bridge/tool-records/mail'
import { folderRoleOf } from '../folder-role'
import { useDragClickGuard } from './drag-click-guard'
import { MailReaderView } from './MailReaderView'

// The frame plays no part in these tests, so the body is drawn as nothing.
vi.mock('./MailHtmlFrame', () => ({ MailHtmlFrame: () => null }))

const act = () => {}
/**
 * No callbacks for channels or the assistant, so their buttons are absent and deletion comes last
 * in the row.
 */
const actions = { onCompose: act, onToggleFlag: act, onToggleSeen: act, onReportSpam: act, onNotSpam: act, onRestore: act, onDelete: act }
const special = { junk: 'Junk', trash: 'Trash' }

// An account without a junk folder is offered no spam report. In the trash the mail can be
// restored, and there and in junk the deletion is for good.
test.each([
  ['INBOX', special, ['스팸 신고', '삭제']],
  ['INBOX', {}, ['삭제']],
  ['Trash', special, ['복구', '스팸 신고', '영구 삭제']],
  ['Junk', special, ['스팸 아님', '영구 삭제']],
])('a mail in %s of an account with %o offers %j', (folder, folders, offered) => {
  render(<MailReaderView msg={mustRead(readMailMessage, { uid: 1 })} folderRole={folderRoleOf(folder, folders)} {...actions} />)
  const labels = screen.getAllByRole('button').map((button) => button.textContent)
  // Skips the answer buttons and the read toggle. The toggle reads '읽음으로' because the mail counts
  // as unread here.
  expect(labels.slice(labels.indexOf('읽음으로') + 1)).toEqual(offered)
})

function Strip({ onPress }: { onPress(): void }) {
  return (
    <div {...useDragClickGuard()}>
      <button type="button" onClick={onPress} />
    </div>
  )
}

// The limit itself is still a press: 8 px lets the click through and 9 px swallows it.
test.each([
  [8, 1],
  [9, 0],
])('after a way of %i px the chip under the finger is pressed %i times', (clientX, presses) => {
  const onPress = vi.fn()
  render(<Strip onPress={onPress} />)
  const chip = screen.getByRole('button')
  fireEvent.pointerDown(chip, { clientX: 0, clientY: 0 })
  fireEvent.pointerMove(chip, { clientX, clientY: 0 })
  fireEvent.click(chip)
  expect(onPress).toHaveBeenCalledTimes(presses)
})
