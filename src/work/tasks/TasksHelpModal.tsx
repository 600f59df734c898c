/*
 * Shows the help for tasks and requests in a modal, as a fixed run of titled topics, three of
 * which hold a table of terms and meanings. Those tables are the arrays at the top, drawn by
 * `Pairs`, while the prose stands in the modal itself. It is all plain text, tied to no behaviour,
 * so a change to the tabs, rights or commands has to be made here by hand too.
 */
import { Trash2 } from 'lucide-react'
import { Fragment, type ReactNode } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { InlineCode } from '~/foundation/kit/marks/InlineCode'

/**
 * Both sides are nodes and not strings, so that a row can hold an icon, as the one on deleting
 * does, or inline code, as the commands do.
 */
type Pair = { term: ReactNode; meaning: ReactNode }

/**
 * By these meanings an active memo to oneself fits both the first and the third row, as its writer
 * is assignee and requester at once.
 */
const tabs: Pair[] = [
  { term: '내 할일', meaning: '담당자 = 본인 (활성)' },
  { term: '받은 요청', meaning: '다른 사용자가 나에게 요청한 것' },
  { term: '내가 요청', meaning: '요청자 = 본인 (활성)' },
  { term: '완료', meaning: '완료되거나 취소된 것' },
]

/**
 * The rights narrow from row to row: anybody creates, the assignee or requester reads, edits and
 * comments, and the requester alone deletes. The rows describe this and enforce nothing.
 */
const rights: Pair[] = [
  { term: '생성', meaning: '누구나' },
  { term: '읽기 / 수정 / 댓글', meaning: '담당자 또는 요청자' },
  {
    term: (
      <>
        삭제 <Trash2 size={12} className="inline align-[-1px]" />
      </>
    ),
    meaning: '요청자만 (보통 "취소" 상태 권장)',
  },
]

/**
 * The first two rows are whole commands, the other three are parts that add a due date, a priority
 * or a channel.
 */
const commands: Pair[] = [
  { term: <InlineCode>/할일 제목</InlineCode>, meaning: '본인 메모 (담당=본인)' },
  {
    term: <InlineCode>/요청 @user 제목</InlineCode>,
    meaning: (
      <>
        <b className="font-semibold">@user 필수</b> — 다른 사람에게 요청
      </>
    ),
  },
  { term: <InlineCode>^마감</InlineCode>, meaning: '^오늘 / ^내일 / ^금 / ^2026-06-15 / ^18:00 / ^6pm' },
  { term: <InlineCode>!우선순위</InlineCode>, meaning: '!높음 / !보통 / !낮음 (또는 !high / !normal / !low)' },
  { term: <InlineCode>#channel</InlineCode>, meaning: '컨텍스트 채널 (생략 시 현재 채널)' },
]

/**
 * Keeps no state: `open` is fixed, so the parent has to stop rendering the modal once `onClose` is
 * called. The button in the footer and the modal itself share that callback.
 */
export function TasksHelpModal({ onClose }: { onClose(): void }) {
  return (
    <Modal
      open
      size="lg"
      title="할일/요청 사용법"
      onClose={onClose}
      bodyClassName="space-y-5"
      footer={
        <Button variant="primary" onClick={onClose}>
          확인
        </Button>
      }
    >
      <Topic title="기본 개념">
        <p>모든 항목에는 요청자와 담당자가 있습니다. 둘이 같은 사람이면 본인 메모, 다른 사람이면 요청입니다.</p>
      </Topic>
      <Topic title="새 할일 / 요청 만들기">
        <ol className="list-decimal pl-5">
          <li>우상단의 "새 할일" 버튼을 누릅니다.</li>
          <li>제목을 입력합니다 (필수).</li>
          <li>담당자를 비워 두면 본인 메모, 동료를 고르면 요청이 됩니다.</li>
          <li>우선순위, 마감, 채널은 필요할 때만 정합니다.</li>
          <li>생성하면 상대방 사이드바의 할일/요청 옆에 바로 badge가 나타납니다.</li>
        </ol>
      </Topic>
      <Topic title="탭으로 분류 확인">
        <Pairs pairs={tabs} />
      </Topic>
      <Topic title="할일 편집">
        <ul className="list-disc pl-5">
          <li>제목은 클릭해서 고칩니다. Enter로 저장, Esc로 취소합니다.</li>
          <li>상태와 우선순위는 제목 아래의 버튼에서 고릅니다.</li>
          <li>마감은 직접 입력하거나 "오늘 6PM / 내일 9AM / 오는 금" 중에서 고릅니다.</li>
          <li>설명은 클릭해서 고치고 ⌘+Enter로 저장합니다.</li>
          <li>채널 칩을 누르면 연결된 채널로 이동합니다.</li>
        </ul>
      </Topic>
      <Topic title="댓글">
        <p>담당자와 요청자는 댓글로 이야기합니다. ⌘+Enter로 빠르게 등록할 수 있습니다.</p>
      </Topic>
      <Topic title="실시간 sync">
        <p>상대방의 변경과 댓글은 바로 보이고, 로그인한 내 모든 기기에도 함께 반영됩니다.</p>
      </Topic>
      <Topic title="권한">
        <Pairs pairs={rights} />
      </Topic>
      <Topic title="슬래시 명령">
        <p>메시지를 "/할일" 또는 "/요청" 으로 시작하면 할일이 바로 만들어집니다.</p>
        <Pairs pairs={commands} />
        <p>슬래시 명령으로 만들면 현재 채널에 안내 메시지도 자동으로 올라가, 다른 멤버도 맥락을 알 수 있습니다.</p>
      </Topic>
      <Topic title="자주 쓰는 시나리오">
        <ul className="list-disc pl-5">
          <li>본인 메모: 담당자를 비워 두고, 잊기 쉬운 일을 마감과 함께 적어 둡니다.</li>
          <li>동료에게 요청: 담당자와 마감을 정해 보내고, "내가 요청" 탭에서 진행을 확인합니다.</li>
          <li>회의 액션 아이템: 담당자별로 하나씩 만들고 회의한 채널을 연결해 둡니다.</li>
        </ul>
      </Topic>
      <Topic title="사이드바 badge">
        <p>사이드바의 할일/요청 옆 badge는 마감이 지난 할일이 있으면 빨간색, 없으면 남색입니다.</p>
      </Topic>
    </Modal>
  )
}

function Topic({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="space-y-1.5 text-soft">
      <h3 className="font-semibold text-ink">{title}</h3>
      {children}
    </section>
  )
}

/**
 * The fragment puts each `dt` and `dd` straight into the grid, where they fill its two columns; a
 * wrapping element would take one cell for both. The index will do as a key because the arrays are
 * constants whose rows never move.
 */
function Pairs({ pairs }: { pairs: Pair[] }) {
  return (
    <dl className="grid grid-cols-[8.5rem_1fr] gap-x-3 gap-y-1">
      {pairs.map(({ term, meaning }, place) => (
        <Fragment key={place}>
          <dt className="font-medium text-body">{term}</dt>
          <dd>{meaning}</dd>
        </Fragment>
      ))}
    </dl>
  )
}
