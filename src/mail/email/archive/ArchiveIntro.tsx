/*
 * Explains the mail archive to its users as a list of seven questions with their answers. It is
 * fixed text without state or loading, and each entry is laid out by `ArchiveIntroItem`.
 */
import { Clock, Database, FileText, Info, LockKeyhole, type LucideIcon, Search, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { DeletedOnServerBadge } from './DeletedOnServerBadge'

/**
 * The answers describe how the archive behaves, such as when mails are taken in and how they are
 * checked, but nothing here is tied to that behaviour. Whoever changes it has to change the words
 * too. The list scrolls within itself, as `ArchiveSearch` limits the height of the area around it.
 */
export function ArchiveIntro() {
  return (
    <dl className="flex min-h-0 flex-col gap-3 overflow-y-auto rounded-8 bg-sunken p-3 text-small">
      <ArchiveIntroItem icon={FileText} title="무엇을 보관하나요">
        메일 한 통을 받은 모습 그대로 보관합니다. 본문과 헤더, 첨부 파일, 전자 서명까지 아무것도 바꾸지 않으므로 다른 메일 프로그램에서
        열거나 증빙 자료로 쓸 수 있습니다.
      </ArchiveIntroItem>
      <ArchiveIntroItem icon={Clock} title="언제 담기나요">
        <ul className="list-disc pl-4">
          <li>새 메일을 가져올 때</li>
          <li>메일 본문을 열 때</li>
          <li>메일을 삭제하기 직전에</li>
          <li>보관함을 처음 만들 때 한 번, 메일 서버에 있던 지난 메일을 모두 모았습니다</li>
        </ul>
      </ArchiveIntroItem>
      <ArchiveIntroItem icon={Database} title="어떻게 저장·관리되나요">
        회사 서버에 압축해 저장하고, 읽을 때마다 체크섬으로 내용이 그대로인지 확인합니다. 손상된 메일은 보여 주지 않고 오류로 알립니다. 같은
        메일이 여러 폴더에 있어도 한 부만 저장하며, 서버의 정기 백업에도 포함됩니다.
      </ArchiveIntroItem>
      <ArchiveIntroItem icon={Trash2} title="지우면 어떻게 되나요">
        메일함이나 메일 서버에서 지워도 보관본은 남고 <DeletedOnServerBadge inline /> 표시가 붙습니다. 보관함은 자동으로 비워지지 않으며, 이
        화면에서도 지울 수 없습니다.
      </ArchiveIntroItem>
      <ArchiveIntroItem icon={Search} title="무엇을 할 수 있나요">
        모든 기간, 모든 계정의 메일을 한 번에 검색하고 본문과 첨부를 볼 수 있습니다. 원문(.eml)을 내려받으면 다른 메일 프로그램에서도
        열립니다. 첨부는 메일 서버에 접속하지 않고 보관본에서 꺼내며, 내려받기 전에 백신 검사와 확장자 검사를 거칩니다.
      </ArchiveIntroItem>
      <ArchiveIntroItem icon={LockKeyhole} title="누가 볼 수 있나요">
        내 메일은 나만 볼 수 있고, 다른 사람의 보관함은 열 수 없습니다. 메일 계정을 삭제한 뒤에도 이미 보관된 메일은 계속 읽을 수 있습니다.
      </ArchiveIntroItem>
      <ArchiveIntroItem icon={Info} title="알아두실 점">
        보관함이 생기기 전에 메일 서버에서 지운 메일은 모으지 못했습니다. 작성 중인 초안처럼 메일 서버에 없는 항목도 보관되지 않습니다.
      </ArchiveIntroItem>
    </dl>
  )
}

/**
 * The icon is renamed because JSX takes a lower-case tag for an HTML element. `children` may be
 * more than text: one answer holds a list, another a badge.
 */
function ArchiveIntroItem({ icon: Icon, title, children }: { icon: LucideIcon; title: string; children: ReactNode }) {
  // A `div` may group a term with its answer inside a `dl`. The answer's indent of 5.5 steps, 22px
  // at 4px each, is the 14px icon plus the 8px gap, so it lines up with the title.
  return (
    <div>
      <dt className="flex items-center gap-2 font-semibold text-ink">
        <Icon size={14} className="text-accent" />
        {title}
      </dt>
      <dd className="mt-0.5 pl-5.5 text-soft">{children}</dd>
    </div>
  )
}
