import { Button } from '~/foundation/kit/buttons/Button'

interface CreateWebhookButtonProps {
  isCreating: boolean
  disabled: boolean
}

/** Sends the form of a new webhook, whichever way it reports. */
export function CreateWebhookButton({ isCreating, disabled }: CreateWebhookButtonProps) {
  return (
    <Button type="submit" disabled={disabled} busy={isCreating} className="ml-auto">
      {isCreating ? '생성 중…' : '웹훅 생성'}
    </Button>
  )
}
