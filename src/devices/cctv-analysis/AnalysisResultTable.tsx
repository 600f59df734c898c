import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { LabelValue, MatchMark } from './AnalysisMarks'
import type { StreamAnalysisResult } from './analysis'

interface AnalysisResultTableProps {
  result: StreamAnalysisResult
  /** The profile that was chosen, which may still be under way. */
  profileToken: string | undefined
  isRunning: boolean
  onChooseProfile(token: string): void
}

/** What the encoder is set to beside what its stream was found to be. */
export function AnalysisResultTable({ result, profileToken, isRunning, onChooseProfile }: AnalysisResultTableProps) {
  const { device, stream, profiles, rows } = result
  const activeToken = profileToken ?? stream.token
  const facts = [
    { label: '제조사', value: device.manufacturer },
    { label: '모델', value: device.model },
    { label: '펌웨어', value: device.firmware },
    { label: '스트림', value: stream.label },
  ]
  const hasFacts = device.manufacturer || device.model || stream.label
  return (
    <>
      {hasFacts && (
        <dl className="flex flex-wrap gap-x-5 gap-y-1 rounded-8 bg-sunken px-3 py-2">
          {facts.map(({ label, value }) => value && <LabelValue key={label} label={label} value={value} />)}
        </dl>
      )}
      {profiles.length > 1 && (
        <div className="flex flex-wrap items-center gap-2">
          <span className="text-small text-soft">스트림 프로파일:</span>
          {profiles.map(({ token, label, resolution }) => (
            <ToggleButton key={token} pressed={token === activeToken} disabled={isRunning} onClick={() => onChooseProfile(token)}>
              {label} <span className="text-muted">{resolution}</span>
            </ToggleButton>
          ))}
        </div>
      )}
      <div className="overflow-x-auto">
        <table className="w-full min-w-120 text-left">
          <thead className="border-line border-b text-muted text-small *:h-8 *:*:px-3 *:*:font-medium">
            <tr>
              <th scope="col">분석 항목</th>
              <th scope="col">설정값</th>
              <th scope="col">실측값</th>
              <th scope="col" className="w-16 text-center">
                판정
              </th>
            </tr>
          </thead>
          <tbody className="divide-y divide-well border-well border-b *:h-10 *:*:px-3 *:*:py-2">
            {rows.map(({ key, label, note, configured, measured, match }) => (
              <tr key={key}>
                <th scope="row" className="font-medium text-ink">
                  {label}
                  {note && <p className="font-normal text-muted text-small">{note}</p>}
                </th>
                <td className="font-mono">{configured || '—'}</td>
                <td className="font-mono">{measured || '—'}</td>
                <td>
                  <span className="flex justify-center">
                    <MatchMark match={match} />
                  </span>
                </td>
              </tr>
            ))}
          </tbody>
        </table>
      </div>
      <p className="max-w-170 text-muted text-small">
        설정값은 ONVIF(인코더 설정)·Axis VAPIX(Zipstream)에서, 실측값은 실제 RTSP 스트림을 ffmpeg 로 분석합니다. GOP·비트레이트 변동은 약
        6~8초 표본 기준 추정이며, 장면 움직임이 적으면 가변(VBR)도 고정처럼 보일 수 있습니다.
      </p>
    </>
  )
}
