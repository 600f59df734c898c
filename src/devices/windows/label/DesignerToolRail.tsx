/*
 * Draws the vertical toolbar that adds elements and steps through the history. The upper buttons
 * come from one table, and a press passes the row's type to the designer. Undo and redo sit at the
 * bottom, disabled while the designer has no step to go to.
 */
import { Image, Minus, QrCode, Redo2, Square, Type, Undo2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import type { LabelElement } from '../../labels/scene/label-scene'
import type { Designer } from './state/use-designer'

/**
 * The type is both the React key and the argument of designer.add, so a type may have one row
 * only. The order here is the order on screen.
 */
const tools: [type: LabelElement['type'], label: string, icon: ReactNode][] = [
  ['text', '텍스트 추가', <Type key="text" />],
  ['qr', 'QR 코드 추가', <QrCode key="qr" />],
  ['image', '이미지 추가', <Image key="image" />],
  ['rect', '사각형 추가', <Square key="rect" />],
  ['line', '선 추가', <Minus key="line" />],
]

export function DesignerToolRail({ designer }: { designer: Designer }) {
  return (
    <div
      role="toolbar"
      aria-label="도구"
      aria-orientation="vertical"
      className="flex w-12 shrink-0 flex-col items-center gap-1 border-line border-r bg-sheet py-2"
    >
      {tools.map(([type, label, icon]) => (
        <IconButton key={type} label={label} onClick={() => designer.add(type)}>
          {icon}
        </IconButton>
      ))}
      <div className="flex-1" />
      <IconButton label="실행 취소 (⌘Z)" disabled={!designer.canUndo} onClick={designer.undo}>
        <Undo2 />
      </IconButton>
      <IconButton label="다시 실행 (⌘⇧Z)" disabled={!designer.canRedo} onClick={designer.redo}>
        <Redo2 />
      </IconButton>
    </div>
  )
}
