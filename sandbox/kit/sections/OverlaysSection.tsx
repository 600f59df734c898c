/*
 * Lays out the kit's dialogs, prompts, menus and panels, each with a button that opens it. The
 * modal, both confirm dialogs and the floating panel share one state value in OverlaysSection, so
 * opening one of them takes the place of another. The drawer, the menu, the popover and the docked
 * panel keep their own state in small components further down, so they can be open beside those
 * four. The prompts need no state here: a function awaits the answer and reports a yes or a name
 * with a toast.
 */
import { Archive, BellOff, Calendar, FolderPlus, Pencil, Settings, Smile, Sparkles, Trash2 } from 'lucide-react'
import { type MouseEvent, useState } from 'react'
import { pointOf } from '~/foundation/geometry/measure'
import { Button } from '~/foundation/kit/buttons/Button'
import { ConfirmDialog } from '~/foundation/kit/dialogs/ConfirmDialog'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { askConfirmation, askText } from '~/foundation/kit/dialogs/prompts'
import { TextField } from '~/foundation/kit/fields/TextField'
import { DockedPanel } from '~/foundation/kit/panels/DockedPanel'
import { FloatingPanel } from '~/foundation/kit/panels/FloatingPanel'
import { Fold } from '~/foundation/kit/panels/Fold'
import { PanelResizeHandle } from '~/foundation/kit/panels/PanelResizeHandle'
import { SideDrawer } from '~/foundation/kit/panels/SideDrawer'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { Menu } from '~/foundation/kit/popups/Menu'
import { Popover } from '~/foundation/kit/popups/Popover'
import { toast } from '~/foundation/toast/toast'
import { Row, Section, Specimen } from '../Specimen'

/**
 * Names for the overlays that share one slot of state. 'confirm' and 'success' are two
 * ConfirmDialogs that differ in variant. A new member also needs an element that compares `opened`
 * with it, or setting it shows nothing and closes what was open.
 */
type Opened = 'modal' | 'confirm' | 'success' | 'panel'

/**
 * Resolves after 1.2 seconds and never rejects. As onConfirm it gives the dialogs and the confirm
 * popover a pending phase long enough to see.
 */
const aWhile = () => new Promise((resolve) => setTimeout(resolve, 1200))
/**
 * Given to the menu items, so choosing one, even the dangerous one, changes no data.
 */
const nothing = () => {}

/**
 * Execution stops at the await until the question is answered. A falsy answer ends the function
 * without a toast, so refusing leaves no trace.
 */
async function askToArchive() {
  if (await askConfirmation({ title: '이 그룹을 보관할까요?', confirmLabel: '보관', variant: 'danger' })) toast('보관됨', 'success')
}

async function askToApprove() {
  // The blank line in the text comes from the two \n and splits the description into a summary and
  // its consequence.
  const description = '안내 화면 2대\n\n승인하면 구매 담당자에게 넘어갑니다.'
  if (await askConfirmation({ title: '승인할까요?', description })) toast('승인됨', 'success')
}

async function askForName() {
  // One check covers every way of giving no name: null, undefined and an empty string are all
  // falsy and skip the toast. An answer of "로비" gives "로비 그룹을 만들었습니다".
  const name = await askText({ title: '새 그룹', label: '그룹 이름', placeholder: '예: 1층 로비 전체', confirmLabel: '만들기' })
  if (name) toast(`${name} 그룹을 만들었습니다`, 'success')
}

export function OverlaysSection() {
  // Null means that none of the four is open. With 'panel' set, pressing 승인 stores 'success': the
  // floating panel's condition turns false and it unmounts in the same render that opens the
  // dialog.
  const [opened, setOpened] = useState<Opened | null>(null)
  // Clears the slot without asking which overlay called, which works because only one can hold it.
  // Cancel, save and each onClose of the four share it.
  const close = () => setOpened(null)
  return (
    <Section id="overlays" title="Dialogs, menus, panels">
      <Specimen
        name="Modal"
        note="A card, or a bottom sheet on the narrow layout. Escape, the backdrop and the phone's back button close it."
      >
        <Button onClick={() => setOpened('modal')}>새 일정</Button>
        <Modal
          open={opened === 'modal'}
          onClose={close}
          icon={<Calendar size={18} />}
          title="현장 점검 일정"
          description="참석자에게 알림이 갑니다."
          footer={
            <>
              <Button onClick={close}>취소</Button>
              <Button variant="primary" onClick={close}>
                저장
              </Button>
            </>
          }
        >
          <div className="grid gap-3">
            <TextField label="제목" autoFocus defaultValue="성수 현장 점검" />
            <TextField label="장소" placeholder="장소 선택" />
            <RequestDrawerButton />
          </div>
        </Modal>
      </Specimen>
      <Specimen name="ConfirmDialog" note="Enter confirms. While the answer is on its way nothing closes it.">
        <Row>
          <Button onClick={() => setOpened('confirm')}>채널 보관</Button>
          <Button onClick={() => setOpened('success')}>승인</Button>
        </Row>
        <ConfirmDialog
          open={opened === 'confirm'}
          onClose={close}
          variant="danger"
          title="이 채널을 보관할까요?"
          description="성수 플래그십 오픈 — 채널이 읽기 전용이 되고 사이드바에서 숨겨집니다. 대화·검색 기록은 보존되며 언제든 복원할 수 있습니다."
          confirmLabel="채널 보관"
          onConfirm={aWhile}
        />
        <ConfirmDialog open={opened === 'success'} onClose={close} variant="success" title="요청을 승인할까요?" onConfirm={aWhile} />
      </Specimen>
      <Specimen name="ConfirmPopover" note="A short question beside the button that asks it; wraps that button.">
        <ConfirmPopover
          title="메시지 삭제"
          description="모든 수신자의 화면에서도 본문이 사라지고 ‘삭제된 메시지’로 표시됩니다."
          placement="bottom-start"
          onConfirm={aWhile}
        >
          <Button variant="plain-danger">
            <Trash2 size={14} />
            삭제
          </Button>
        </ConfirmPopover>
      </Specimen>
      <Specimen name="prompts" note="Questions to wait for in the middle of a function. NamePromptDialog is the second as a component.">
        <Row>
          <Button onClick={askToArchive}>그룹 보관</Button>
          <Button onClick={askForName}>새 그룹</Button>
        </Row>
      </Specimen>
      <MenuSpecimen />
      <Specimen name="FloatingPanel" note="Can be moved by its header; the page behind stays usable.">
        <Button onClick={() => setOpened('panel')}>패널 열기</Button>
        {opened === 'panel' && (
          <FloatingPanel title="AI 답변" icon={<Sparkles size={16} />} width={420} onClose={close}>
            목요일 오후 3시에 현장에서 점검합니다. 전기 공사는 수요일까지 끝납니다.
          </FloatingPanel>
        )}
      </Specimen>
      <Specimen name="Fold" note="What is needed now and then, behind its title.">
        <Fold title="고급 설정">
          <p className="text-muted">채널을 비우면 모두 허용합니다.</p>
        </Fold>
      </Specimen>
      <Specimen name="SideDrawer" note="A panel over the right side, with room for the window controls of the desktop.">
        <RequestDrawerButton />
      </Specimen>
      <ResizeSpecimen />
      <DockedSpecimen />
    </Section>
  )
}

/**
 * Used twice, inside the modal and in the SideDrawer specimen, and each use has its own isOpen.
 * Opening the drawer from the modal leaves `opened` alone, so the modal stays open with it. The
 * drawer is mounted only while open and so starts fresh each time. Its approve button asks for
 * confirmation but does not close the drawer, whatever the answer.
 */
function RequestDrawerButton() {
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <Button onClick={() => setOpen(true)}>요청 정보</Button>
      {isOpen && (
        <SideDrawer
          title="요청 정보"
          subtitle="PR-2603-118"
          icon={<Settings size={18} />}
          onClose={() => setOpen(false)}
          footer={
            <Button variant="primary" onClick={askToApprove}>
              승인
            </Button>
          }
        >
          입구 양쪽 안내 화면. 직사광 아래에서도 읽히는 고휘도 제품이 필요합니다.
        </SideDrawer>
      )}
    </>
  )
}

function ResizeSpecimen() {
  // The one source for the box's style, the number printed in it and the handle's width, so the
  // three cannot drift apart. The start of 200 lies within the handle's 120 to 320 and is repeated
  // in onReset; change both together. onResize and onCommit share a setter because the width is
  // stored nowhere else, so a reload brings back 200.
  const [width, setWidth] = useState(200)
  return (
    <Specimen name="PanelResizeHandle" note="On the edge of a panel; its width is kept by ~/foundation/panel-widths.">
      <div className="relative h-24 rounded-8 border border-line bg-sunken p-3 text-muted" style={{ width }}>
        {width}
        <PanelResizeHandle
          side="right"
          width={width}
          min={120}
          max={320}
          onResize={setWidth}
          onCommit={setWidth}
          onReset={() => setWidth(200)}
        />
      </div>
    </Specimen>
  )
}

function DockedSpecimen() {
  // Passed on as `visible` while the panel stays in the tree, unlike the drawer, which is mounted
  // only when open. The thread button toggles it; the panel's own onClose can only set it to
  // false.
  const [isOpen, setOpen] = useState(false)
  return (
    <Specimen name="DockedPanel" note="Beside a conversation, or over it where that would get too narrow." wide>
      <div className="relative flex h-40 overflow-hidden rounded-8 border border-line">
        <div className="flex-1 p-3">
          <Button onClick={() => setOpen(!isOpen)}>스레드</Button>
        </div>
        <DockedPanel label="스레드" visible={isOpen} onClose={() => setOpen(false)}>
          <p className="p-4 text-muted">답글</p>
        </DockedPanel>
      </div>
    </Specimen>
  )
}

function MenuSpecimen() {
  // Both the place of the menu and whether it is open. A left click stores the button element, a
  // right click stores a point, and null means closed. One value for both means there can be no
  // open menu without an anchor.
  const [menuAt, setMenuAt] = useState<Element | { x: number; y: number } | null>(null)
  // Works like menuAt but only takes an element. The click handlers read currentTarget, the button
  // itself, where target could be a child of it. They read it directly in the handler; inside an
  // updater function it could be read after React has cleared it.
  const [popoverAt, setPopoverAt] = useState<Element | null>(null)
  const openHere = (event: MouseEvent) => {
    // Without this the browser's own context menu would open as well.
    event.preventDefault()
    // Sets a point without looking at the old value, so a right click while the menu is open moves
    // it, where a left click would close it.
    setMenuAt(pointOf(event))
  }
  return (
    <Specimen name="Menu" note="Opens beside an element or where the right click was. Popover (kit/Popover) holds anything else.">
      <Row>
        <Button onClick={(event) => setMenuAt(menuAt ? null : event.currentTarget)} onContextMenu={openHere}>
          섹션 메뉴
        </Button>
        <Button onClick={(event) => setPopoverAt(popoverAt ? null : event.currentTarget)}>팝오버</Button>
      </Row>
      {menuAt && (
        <Menu
          anchor={menuAt}
          onClose={() => setMenuAt(null)}
          items={[
            { label: '이름 변경', icon: <Pencil />, onSelect: nothing },
            { label: '아이콘', icon: <Smile />, onSelect: nothing },
            'separator',
            { label: '섹션 추가', icon: <FolderPlus />, onSelect: nothing },
            { label: '뮤트 채널 숨기기', icon: <BellOff />, checked: true, onSelect: nothing },
            { label: '보관된 채널', icon: <Archive />, endElement: 3, onSelect: nothing },
            'separator',
            { label: '섹션 삭제', icon: <Trash2 />, danger: true, onSelect: nothing },
          ]}
        />
      )}
      {popoverAt && (
        <Popover anchor={popoverAt} label="확대" onClose={() => setPopoverAt(null)} className="w-60 p-3">
          화면 배율은 이 창에만 적용됩니다.
        </Popover>
      )}
    </Specimen>
  )
}
