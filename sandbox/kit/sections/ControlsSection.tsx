import { AtSign, Bell, Bookmark, Calendar, ChartColumn, ListChecks, Pin, Plus, Search, Smile, Trash2, X } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { CardAction, MessageCard } from '~/foundation/kit/cards/MessageCard'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { ChoiceCard } from '~/foundation/kit/choices/ChoiceCard'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { ChannelIcon } from '~/foundation/kit/marks/ChannelIcon'
import { CountPill } from '~/foundation/kit/marks/CountPill'
import { RepeatPill } from '~/foundation/kit/marks/RepeatPill'
import { BetaBadge, NewBadge } from '~/foundation/kit/marks/StageBadges'
import { Tag } from '~/foundation/kit/marks/Tag'
import { Tooltip } from '~/foundation/kit/popups/Tooltip'
import { SettingsCheckbox } from '~/foundation/kit/settings/SettingsCheckbox'
import { SettingsSwitch } from '~/foundation/kit/settings/SettingsSwitch'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { UnderlinedTabs } from '~/foundation/kit/tabs/UnderlinedTabs'
import { Row, Section, Specimen } from '../Specimen'

const filters = [
  { key: 'all', label: '전체' },
  { key: 'unread', label: '읽지 않음', count: 1 },
  { key: 'important', label: '중요', count: 128 },
]
const pages = [
  { key: 'all', label: '전체', count: 128 },
  { key: 'mine', label: '내 요청', count: 6 },
  { key: 'review', label: '결재할 요청', count: 3 },
  { key: 'progress', label: '집행 현황' },
]

export function ControlsSection() {
  const [filter, setFilter] = useState('all')
  const [page, setPage] = useState('all')
  const [checked, setChecked] = useState(true)
  const [search, setSearch] = useState('조명')
  const [choice, setChoice] = useState<'public' | 'private'>('public')
  return (
    <Section id="controls" title="Controls">
      <Specimen name="Button" note="One filled button per surface, at the right end. Danger is filled only where it confirms.">
        <Row>
          <Button variant="primary">
            <Plus size={14} />새 요청
          </Button>
          <Button>취소</Button>
          <Button variant="danger">삭제</Button>
          <Button variant="plain">초기화</Button>
          <Button variant="plain-danger">삭제</Button>
        </Row>
        <Row>
          <Button variant="primary" busy>
            저장 중…
          </Button>
          <Button disabled>취소</Button>
          <Button variant="danger" disabled>
            삭제
          </Button>
        </Row>
      </Specimen>
      <Specimen name="IconButton" note="Always with a label: it is the tooltip and the accessible name. Icons size themselves.">
        <Row>
          <IconButton label="닫기" size="small">
            <X />
          </IconButton>
          <IconButton label="검색">
            <Search />
          </IconButton>
          <IconButton label="고정" active>
            <Pin />
          </IconButton>
          <IconButton label="이모지" size="composer">
            <Smile />
          </IconButton>
          <IconButton label="알림">
            <Bell />
            <CountPill count={5} onIcon />
          </IconButton>
          <IconButton label="멘션">
            <AtSign />
            <CountPill count={120} tone="mention" onIcon />
          </IconButton>
          <IconButton label="저장" disabled>
            <Bookmark />
          </IconButton>
        </Row>
      </Specimen>
      <Specimen name="SegmentedTabs" note="Switches a filter or another small choice.">
        <Row>
          <SegmentedTabs label="메시지" items={filters} selected={filter} onSelect={setFilter} />
        </Row>
        <Row>
          <SegmentedTabs label="메시지" size="md" items={filters} selected={filter} onSelect={setFilter} />
        </Row>
      </Specimen>
      <Specimen name="UnderlinedTabs" note="Switches the page of a tool.">
        <UnderlinedTabs label="요청" items={pages} selected={page} onSelect={setPage} />
      </Specimen>
      <Specimen
        name="TextField"
        note="Passes on what an input takes. A hint, or the reason of an error, stands below. SearchField narrows down a list."
      >
        <div className="grid gap-3 sm:grid-cols-2">
          <TextField label="제목" defaultValue="성수 현장 점검" />
          <TextField label="참석 인원" defaultValue="24명" error="현장에는 12명까지 들어갈 수 있습니다." />
          <TextField label="주소" defaultValue="build-alerts" hint="알림을 보낼 때 쓰는 이름입니다." />
          <TextField label="시작" defaultValue="2026-03-12 15:00" endElement={<Calendar size={16} />} />
          <SearchField placeholder="품목·번호 검색" value={search} onSearch={setSearch} />
        </div>
        <div className="mt-3 rounded-8 bg-frame p-3">
          <TextField aria-label="채널 검색" placeholder="채널 검색" startElement={<Search size={16} />} onFrame />
        </div>
      </Specimen>
      <Specimen name="SelectField" note="A drop-down list, and TextArea (kit/TextArea) for several lines. A filter that is set is tinted.">
        <Row>
          <SelectField aria-label="상태">
            <option>모든 상태</option>
            <option>승인 대기</option>
          </SelectField>
          <SelectField aria-label="월" filtering>
            <option>3월</option>
          </SelectField>
          <SelectField aria-label="부서" disabled>
            <option>모든 부서</option>
          </SelectField>
        </Row>
        <div className="grid gap-3">
          <SelectField label="장소">
            <option>장소 선택</option>
            <option>성수 플래그십</option>
          </SelectField>
          <TextArea label="어떤 일이 있었나요?" rows={3} placeholder="자세히 적어 주세요." />
        </div>
      </Specimen>
      <Specimen name="ChoiceCard" note="One of a few choices that need a word of explanation.">
        <div role="radiogroup" aria-label="채널 유형" className="flex gap-2">
          {(['public', 'private'] as const).map((visibility) => (
            <ChoiceCard
              key={visibility}
              name="visibility"
              icon={<ChannelIcon visibility={visibility} />}
              title={visibility === 'public' ? '공개' : '비공개'}
              description={visibility === 'public' ? '누구나 둘러보고 구독' : '초대된 멤버만 접근'}
              selected={choice === visibility}
              onSelect={() => setChoice(visibility)}
            />
          ))}
        </div>
      </Specimen>
      <Specimen name="Checkbox" note="SettingsSwitch is for a setting that takes effect at once.">
        <Row>
          <Checkbox label="30분 전에 알리기" checked={checked} onChange={setChecked} />
          <Checkbox label="꺼짐" checked={!checked} onChange={() => setChecked(!checked)} />
          <SettingsSwitch aria-label="켜짐" value={checked} onChange={setChecked} />
          <SettingsSwitch aria-label="꺼짐" value={!checked} onChange={() => setChecked(!checked)} />
        </Row>
        <SettingsCheckbox label="메시지 미리보기" hint="알림에 메시지 내용을 함께 보여 줍니다." checked={checked} onChange={setChecked} />
      </Specimen>
      <Specimen name="CountPill" note="Rose means “for you”; other counts stay tinted. Nothing to count, no pill.">
        <Row>
          <CountPill count={4} tone="neutral" />
          <CountPill count={4} />
          <CountPill count={2} tone="mention" />
          <CountPill count={1200} />
          <RepeatPill count={2} />
        </Row>
        <Row>
          <Tag tone="emerald">집행 완료</Tag>
          <Tag tone="amber">승인 대기</Tag>
          <Tag tone="rose">반려</Tag>
          <Tag tone="sky">승인</Tag>
          <Tag tone="violet">협의</Tag>
          <Tag tone="indigo">내 차례</Tag>
          <Tag>BOT</Tag>
          <BetaBadge />
          <NewBadge size="sm" />
        </Row>
        <p className="text-muted text-small">Tag is in kit/Tag, the marks of young tools and new entries in kit/StageBadges.</p>
      </Specimen>
      <Specimen name="ListRow" note="One row of a list, pressed as a whole.">
        <div className="-mx-2 max-w-80">
          <ListRow active startElement={<ListChecks size={16} />} title="견적서 최종본 확인" metaElements={['오늘', '디자인']} />
          <ListRow startElement={<ListChecks size={16} />} title="현장 사진 폴더 정리" metaElements={['3월 13일', null]} />
          <ListRow startElement={<Trash2 size={16} />} title="휴지통" endElement={<CountPill count={3} tone="neutral" />} />
        </div>
      </Specimen>
      <Specimen name="MessageCard" note="In a conversation, for a thing that can be opened. Without onOpen it is no button.">
        <MessageCard
          icon={<ChartColumn size={18} />}
          title="성수 사전 예약 리포트"
          detail="주말 예약이 평일의 2.4배입니다"
          endElement={<CardAction>열기</CardAction>}
          tip="리포트 열기"
          onOpen={() => {}}
        />
        <MessageCard icon={<ChartColumn size={18} />} title="지난주 리포트" detail="보관됨" endElement="종료" ended onOpen={() => {}} />
      </Specimen>
      <Specimen name="Tooltip" note="For texts cut off and full dates. IconButton has its own.">
        <Tooltip text="성수 플래그십 오픈 — 3월 27일 오픈 준비">
          <span className="block max-w-50 truncate">성수 플래그십 오픈 — 3월 27일 오픈 준비</span>
        </Tooltip>
      </Specimen>
    </Section>
  )
}
