/*
 * Decides which actions a mail offers in its folder and draws them as buttons or, on a narrow
 * window, partly in a menu. `offersFor` turns the callbacks, the folder role and the read state
 * into four groups of offers, and both layouts draw from these, so they cannot differ in what they
 * offer. Spam reports and deletions are wrapped in a question first, except where the deletion
 * asks by itself. The callbacks do the work; this code keeps no state but whether the menu is
 * open.
 */
import {
  ArchiveRestore,
  Ellipsis,
  Forward,
  Hash,
  type LucideIcon,
  Mail,
  MailOpen,
  Reply,
  ReplyAll,
  ShieldAlert,
  ShieldCheck,
  Sparkles,
  Trash2,
} from 'lucide-react'
import { useState } from 'react'
import { Button, type ButtonProps } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { Menu } from '~/foundation/kit/popups/Menu'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useIsNarrow } from '~/foundation/window/viewport'
import type { ComposeMode } from '../compose/compose-target'
import { deletesForGood, type FolderRole } from '../folder-role'

/** An action whose callback is absent is not offered. */
export interface MailActions {
  /**
   * While it is unknown, neither restoring nor any spam action is offered.
   */
  folderRole?: FolderRole
  onCompose(mode: Exclude<ComposeMode, 'new'>): void
  onToggleSeen(seen: boolean): void
  onRegisterChannel?(): void
  onToggleAi?(): void
  onReportSpam?(): void
  onNotSpam?(): void
  onRestore?(): void
  /**
   * `purge` is true for a deletion that the user has confirmed here as final.
   */
  onDelete?(purge: boolean): void
}

const questions = {
  spam: { title: '스팸으로 신고할까요?', description: '이 메일을 스팸함으로 옮기고 스팸으로 신고합니다.', confirmLabel: '스팸 신고' },
  purge: { title: '영구 삭제할까요?', description: '이 메일을 완전히 삭제합니다. 복구할 수 없습니다.', confirmLabel: '영구 삭제' },
  trash: {
    title: '휴지통으로 옮길까요?',
    description: '이 메일을 휴지통으로 옮깁니다. 휴지통에서 되돌릴 수 있습니다.',
    confirmLabel: '휴지통으로',
  },
}

/**
 * Builds the handler without asking yet; the question comes up when the offer is selected, and a
 * refusal ends there without calling `act`.
 */
const afterAsking = (question: keyof typeof questions, act: () => void) => async () => {
  if (await askConfirmation({ ...questions[question], variant: 'danger' })) act()
}

/**
 * One action as data, free of layout, so that a button and a menu entry can be made from the same
 * record.
 */
interface Offer {
  label: string
  /** Its tooltip. */
  hint?: string
  /** Where the menu words it differently. */
  menuLabel?: string
  Icon: LucideIcon
  danger?: boolean
  onSelect(): void
}

function spamOffer({ folderRole, onNotSpam, onReportSpam }: MailActions): Offer | undefined {
  // Comes first, so a mail in junk is never offered a spam report, even when `onNotSpam` is
  // missing. Moving out of junk is not asked about.
  if (folderRole?.inJunk) return onNotSpam && { label: '스팸 아님', hint: '받은편지함으로 이동', Icon: ShieldCheck, onSelect: onNotSpam }
  // A report moves the mail into the junk folder, so without such a folder there is nothing to
  // offer.
  if (!folderRole?.hasJunk || !onReportSpam) return undefined
  return { label: '스팸 신고', hint: '스팸함으로 이동', Icon: ShieldAlert, onSelect: afterAsking('spam', onReportSpam) }
}

function deleteOffer({ folderRole, onDelete }: MailActions): Offer | undefined {
  if (!onDelete) return undefined
  // Who deletes there asks by itself, since nothing brings the mail back.
  if (folderRole?.lacksTrash) return { label: '삭제', hint: '영구 삭제', Icon: Trash2, danger: true, onSelect: () => onDelete(false) }
  // Chooses the label, the tooltip, the question and the argument of `onDelete` together. In the
  // trash, for example, the button reads '영구 삭제', asks the `purge` question and calls
  // `onDelete(true)`; in the inbox of an account with a trash folder it asks the `trash` question
  // and calls `onDelete(false)`.
  const purge = deletesForGood(folderRole)
  const texts = purge ? { label: '영구 삭제', hint: '영구 삭제' } : { label: '삭제', hint: '휴지통으로 이동' }
  return { ...texts, Icon: Trash2, danger: true, onSelect: afterAsking(purge ? 'purge' : 'trash', () => onDelete(purge)) }
}

function offersFor(seen: boolean, actions: MailActions) {
  const { folderRole, onCompose, onToggleSeen, onRestore, onRegisterChannel, onToggleAi } = actions
  // Drops the `false` and `undefined` that the `&&` conditions below leave behind. A null would
  // pass this test, but the type does not admit one.
  const present = (...offers: (Offer | false | undefined)[]) => offers.filter((offer) => typeof offer === 'object')
  const restore = '받은편지함으로 복구'
  // The groups stay apart because the two layouts order them differently: the wide row puts
  // deletion before sharing, the menu puts it last.
  return {
    answers: present(
      { label: '답장', Icon: Reply, onSelect: () => onCompose('reply') },
      { label: '전체답장', Icon: ReplyAll, onSelect: () => onCompose('replyAll') },
      { label: '전달', Icon: Forward, onSelect: () => onCompose('forward') },
    ),
    filing: present(
      { label: seen ? '안읽음으로' : '읽음으로', Icon: seen ? Mail : MailOpen, onSelect: () => onToggleSeen(!seen) },
      folderRole?.inTrash && onRestore && { label: '복구', hint: restore, menuLabel: restore, Icon: ArchiveRestore, onSelect: onRestore },
      spamOffer(actions),
    ),
    deleting: present(deleteOffer(actions)),
    sharing: present(
      onRegisterChannel && { label: '채널에 등록', Icon: Hash, onSelect: onRegisterChannel },
      onToggleAi && { label: 'AI 비서', hint: 'AI 비서 창 열기', Icon: Sparkles, onSelect: onToggleAi },
    ),
  }
}

/**
 * The offer's handler is called without the click event, so a callback with an optional argument
 * does not receive one by accident.
 */
function buttonsOf(offers: Offer[], variant: ButtonProps['variant']) {
  return offers.map(({ label, hint, Icon, onSelect }, place) => (
    // Keyed by place: the read toggle changes its label and is to keep the focus.
    <Button key={place} size="small" variant={variant} icon={<Icon size={14} />} {...tooltip(hint)} onClick={() => onSelect()}>
      {label}
    </Button>
  ))
}

export function ReaderActions({ seen, actions }: { seen: boolean; actions: MailActions }) {
  // Answers stay visible as buttons at either width; the other groups move into the menu when
  // narrow.
  const isNarrow = useIsNarrow()
  const { answers, filing, deleting, sharing } = offersFor(seen, actions)
  return (
    <div className="mt-2.5 flex flex-wrap items-center gap-1">
      {buttonsOf(answers, 'secondary')}
      {isNarrow ? (
        <MoreMenu offers={[...filing, ...sharing, ...deleting]} />
      ) : (
        <>
          {buttonsOf(filing, 'plain')}
          {buttonsOf(deleting, 'plain-danger')}
          <span className="ml-auto flex gap-1">{buttonsOf(sharing, 'plain')}</span>
        </>
      )}
    </div>
  )
}

function MoreMenu({ offers }: { offers: Offer[] }) {
  // Serves as both the open state and the place to attach to: null means closed, and otherwise it
  // holds the button that was pressed. A second press on the button sets it back to null.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null)
  // Tooltips are not carried over to the menu, so an entry may need the longer wording: '복구' on a
  // button becomes '받은편지함으로 복구' here.
  const items = offers.map(({ label, menuLabel, Icon, danger, onSelect }) => ({
    label: menuLabel ?? label,
    icon: <Icon size={16} />,
    danger,
    onSelect,
  }))
  return (
    <>
      <IconButton
        label="더보기"
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        className="ml-auto"
        onClick={(event) => setAnchor(anchor ? null : event.currentTarget)}
      >
        <Ellipsis />
      </IconButton>
      {anchor && <Menu label="더보기" placement="bottom-end" anchor={anchor} items={items} onClose={() => setAnchor(null)} />}
    </>
  )
}
