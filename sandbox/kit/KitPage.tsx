import { Button } from '~/foundation/kit/Button'

export function KitPage() {
  return <Button>확인</Button>
}
