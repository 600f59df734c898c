/*
 * Raises one toast per button, one for each level: info, success, warn and error. The first passes
 * no level and relies on the default; the success one adds an action button and the error one a
 * title.
 */
import { Button } from '~/foundation/kit/buttons/Button'
import { toast } from '~/foundation/toast/toast'
import { Row, Section, Specimen } from '../Specimen'

/**
 * Handler of the success toast's action, which therefore leads nowhere.
 */
const nothing = () => {}

export function ToastsSection() {
  return (
    <Section id="toasts" title="Toasts">
      <Specimen name="toast" from="toast/toast" note="The outcome of an action. Errors stay and can be copied; equal ones count up." wide>
        <Row>
          <Button onClick={() => toast('110%')}>info</Button>
          <Button onClick={() => toast('메시지를 전달했습니다', 'success', { action: { label: '채널 보기', onClick: nothing } })}>
            success
          </Button>
          <Button onClick={() => toast('클립보드에 이미지가 없습니다', 'warn')}>warn</Button>
          <Button
            onClick={() =>
              toast('오픈점검표_v3.xlsx 를 올리지 못했습니다. 네트워크 상태를 확인해 주세요.', 'error', { title: '파일 업로드 실패' })
            }
          >
            error
          </Button>
        </Row>
      </Specimen>
    </Section>
  )
}
