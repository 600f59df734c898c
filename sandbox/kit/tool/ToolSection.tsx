/*
 * Two specimens of the tool-page kit are shown here: a complete sample page, and a smaller list
 * beside a detail panel. The second keeps its own state: how many rows of the shared sample array
 * to show, which request is selected, and a measured width. A click on a row stores that request
 * and fills the detail side; closing stores null, which empties it again.
 */
import { ListChecks, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { LongList } from '~/foundation/kit/lists/LongList'
import { RowControls } from '~/foundation/kit/lists/RowControls'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { DetailPanel, DetailSection } from '~/foundation/kit/page/DetailPanel'
import { useElementWidth } from '~/foundation/kit/page/element-width'
import { ListDetail } from '~/foundation/kit/page/ListDetail'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Section, Specimen } from '../Specimen'
import { SampleTool } from './SampleTool'
import { type SampleRequest, sampleRequests, statusTones } from './sample-requests'

export function ToolSection() {
  return (
    <Section id="tool" title="A tool’s page">
      <Specimen
        name="Page, PageHeader, PageTabs, Toolbar, FilterSelect, DetailPanel, Table"
        from="kit/page, kit/table"
        note="Five thousand rows are windowed, twenty scroll with the page. The source to copy from is SampleTool.tsx."
        height={760}
        wide
      >
        <SampleTool />
      </Specimen>
      <Specimen
        name="ListDetail, LongList, RowControls, useElementWidth"
        from="kit/page, kit/lists"
        note="One after the other where its own width does not hold both. The list gets fifty more rows when its end comes near."
        height={320}
        wide
      >
        <GrowingList />
      </Specimen>
    </Section>
  )
}

function GrowingList() {
  // Starts with 50 rows and grows to 100, 150 and so on as the list reports its end. A count
  // beyond the array's length does no harm, because slice stops at the last item.
  const [count, setCount] = useState(50)
  // Holds the request object itself, not its id. The row highlight compares by identity, which
  // works because slice hands out the same objects of the module-level array on every render.
  const [selected, setSelected] = useState<SampleRequest | null>(null)
  // The first value goes to the paragraph in the detail panel as its ref, the second is the width
  // printed there. That paragraph exists only while a request is selected.
  const [measured, width] = useElementWidth()
  const list = (
    <LongList label="요청 목록" items={sampleRequests.slice(0, count)} itemKey={({ id }) => id} onEndReached={() => setCount(count + 50)}>
      {(request) => (
        <div className={`has-row-controls flex items-center gap-2 px-4 ${request === selected ? 'bg-accent-row' : 'hover:bg-sunken'}`}>
          <StatusDot tone={statusTones[request.status]} label={request.status} />
          <button type="button" className="h-10 flex-1 truncate text-left" onClick={() => setSelected(request)}>
            {request.id} {request.item}
          </button>
          <RowControls>
            <IconButton size="small" label="수정">
              <Pencil />
            </IconButton>
            <IconButton size="small" label="삭제">
              <Trash2 />
            </IconButton>
          </RowControls>
        </div>
      )}
    </LongList>
  )
  return (
    <ListDetail
      list={list}
      placeholder={<EmptyState icon={<ListChecks size={20} />} title="요청을 선택하세요" />}
      detail={
        selected && (
          <DetailPanel label={selected.item}>
            <DetailSection>
              <p ref={measured}>이 문단의 너비는 {width} px입니다.</p>
            </DetailSection>
          </DetailPanel>
        )
      }
      onClose={() => setSelected(null)}
    />
  )
}
