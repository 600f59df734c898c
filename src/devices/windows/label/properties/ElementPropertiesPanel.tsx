/*
 * Shows the properties of the selected element beside the canvas, or a hint when nothing is
 * selected. The designer supplies the element and the scene, and edits made in the sections go
 * back through its change function. The header removes the element by its id, and the sections
 * below depend on its type.
 */
import { MousePointerClick, Trash2 } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import type { LabelElement, LabelScene } from '../../../labels/scene/label-scene'
import type { Designer } from '../state/use-designer'
import { elementKindLabels } from './element-kinds'
import { ImageSection } from './ImageSection'
import { PlaceSection } from './PlaceSection'
import type { SectionProps } from './PropertySection'
import { LineSection, QrSection, RectSection } from './ShapeSections'
import { TextSection } from './TextSection'

interface ElementPropertiesPanelProps {
  designer: Designer
}

export function ElementPropertiesPanel({ designer }: ElementPropertiesPanelProps) {
  const { selected, scene, change, remove } = designer
  // Sections is keyed by the element's id, so selecting another element mounts the fields afresh.
  // Without the key, two texts selected in turn would share whatever state their fields hold.
  return (
    <aside aria-label="속성" className="flex w-55 shrink-0 flex-col overflow-y-auto border-line border-l bg-sheet">
      {selected ? (
        <>
          <header className="flex h-10 shrink-0 items-center justify-between border-line border-b pr-2 pl-4">
            <h2 className="font-semibold text-ink">{elementKindLabels[selected.type]}</h2>
            <IconButton size="small" label="요소 삭제 (Del)" onClick={() => remove(selected.id)}>
              <Trash2 />
            </IconButton>
          </header>
          <Sections key={selected.id} element={selected} scene={scene} onChange={change} />
        </>
      ) : (
        <p className="m-auto flex flex-col items-center gap-2 p-6 text-center text-muted text-small">
          <MousePointerClick size={20} className="text-faint" />
          요소를 클릭하면 속성을 편집할 수 있습니다.
        </p>
      )}
    </aside>
  )
}

interface SectionsProps extends SectionProps<LabelElement> {
  /**
   * Goes to PlaceSection alone; the sections for a single type see only their element.
   */
  scene: LabelScene
}

function Sections({ element, scene, onChange }: SectionsProps) {
  // Place comes first for every type. Each test on the type also narrows the element for
  // TypeScript, so a section receives exactly the kind it edits, and at most one of the five is
  // shown.
  return (
    <div className="divide-y divide-line">
      <PlaceSection element={element} scene={scene} onChange={onChange} />
      {element.type === 'text' && <TextSection element={element} onChange={onChange} />}
      {element.type === 'qr' && <QrSection element={element} onChange={onChange} />}
      {element.type === 'image' && <ImageSection element={element} onChange={onChange} />}
      {element.type === 'rect' && <RectSection element={element} onChange={onChange} />}
      {element.type === 'line' && <LineSection element={element} onChange={onChange} />}
    </div>
  )
}
