/*
 * Explains the difference between a grade, which each person has, and a post, which follows from
 * being appointed. The text is fixed: the grades named in it do not come from the loaded
 * definitions, so changing those leaves this card as it is.
 */
import { Info } from 'lucide-react'
import type { ReactNode } from 'react'
import { CrownMark } from '../pieces/badges'

export function LeadershipRulesCard() {
  return (
    <section className="space-y-2 rounded-8 bg-sunken p-3 text-small text-soft">
      <h3 className="flex items-center gap-1.5 font-semibold text-base text-ink">
        <Info size={16} className="text-accent" />
        직급과 직책 규칙
      </h3>
      <div className="grid @xl:grid-cols-2 gap-2">
        <Ladder title="직급" meaning="(경력 등급)">
          사원 · 선임 · 책임 — 사람마다 하나, 전사 공통.
          <br />
          ‘회원’ 탭에서 각자 지정합니다.
        </Ladder>
        <Ladder mark={<CrownMark />} title="직책" meaning="(조직 역할)">
          팀원 · 팀장 · 본부장 · 대표 — 아래에서 <b className="font-semibold text-ink">장을 지정</b>하면 자동 반영.
          <br />
          지정 안 되면 모두 팀원.
        </Ladder>
      </div>
      <p>
        표시 형식: <em className="font-medium text-ink not-italic">[소속 조직] · [직급] · [직책] · [이름]</em> — 예: 개발팀 · 선임 · 팀원 ·
        홍길동
      </p>
    </section>
  )
}

/**
 * Sets one of the two terms beside its meaning, with the explanation below. `mark` stands before
 * the title and may be left out, as it is for the grades.
 */
function Ladder({ mark, title, meaning, children }: { mark?: ReactNode; title: string; meaning: string; children: ReactNode }) {
  return (
    <div className="rounded-6 bg-sheet px-3 py-2">
      <h4 className="flex items-center gap-1 font-semibold text-ink">
        {mark}
        {title} <span className="font-normal text-muted">{meaning}</span>
      </h4>
      <p>{children}</p>
    </div>
  )
}
