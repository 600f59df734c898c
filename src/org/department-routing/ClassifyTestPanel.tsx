/*
 * Lets an administrator try a sample text against the classifier and see the departments it
 * matches. The trimmed text goes to the service through a useAction wrapper, which supplies the
 * busy state and the title for errors. The answer is kept in local state and drawn below the
 * button.
 */
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { Tag } from '~/foundation/kit/marks/Tag'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { type ClassifyTestResult, formatConfidence } from './records'
import { departmentsApi } from './service'

/** Shows which departments a sample text would go to. Nobody is told of it. */
export function ClassifyTestPanel() {
  // Kept as typed and trimmed only for the check and the request. Text of blanks alone leaves the
  // button disabled.
  const [text, setText] = useState('')
  const [result, setResult] = useState<ClassifyTestResult>()
  const preview = useAction(
    async () => {
      // Clears the earlier answer first, so that matches of another text are not on show while
      // this one runs or after it fails.
      setResult(undefined)
      setResult(await departmentsApi.classify(text.trim()))
    },
    { errorTitle: '분류 실패' },
  )
  return (
    <SettingsSection title="분류 테스트 (실제 알림 없음)">
      <div className="space-y-2">
        <TextArea
          rows={2}
          aria-label="분류할 메시지"
          placeholder="예) 회의실 프린터 토너가 떨어졌어요"
          value={text}
          onChange={(event) => setText(event.target.value)}
        />
        <div className="flex justify-end">
          <Button busy={preview.isBusy} disabled={!text.trim()} onClick={() => void preview.run()}>
            분류 미리보기
          </Button>
        </div>
        {result && <Result result={result} />}
      </div>
    </SettingsSection>
  )
}

/**
 * The status role lets screen readers announce the answer when it appears. Without matches the
 * method and the counts still show, followed by a line saying that no department is concerned.
 */
function Result({ result }: { result: ClassifyTestResult }) {
  const { method, model, active_departments, scoped_departments, matches } = result
  return (
    <div role="status" className="space-y-1.5 rounded-8 bg-sunken p-3 text-small">
      <p className="text-soft">
        방식 <strong className="text-ink">{method}</strong>
        {model && ` (${model})`} · 활성 부서 {active_departments} · 채널적용 {scoped_departments}
      </p>
      {matches.length === 0 && <p className="text-muted">관련 부서 없음</p>}
      {matches.map(({ department_slug, department_name, confidence, reason }) => (
        <p key={department_slug}>
          <Tag tone="indigo">{formatConfidence(confidence)}</Tag> <strong className="text-ink">{department_name}</strong>{' '}
          <span className="text-muted">— {reason}</span>
        </p>
      ))}
    </div>
  )
}
