/*
 * Opens a channel dialog and sends the current colour from it, while the button reflects how far
 * the sending has got. Control runs from open, which checks that publishing is possible, to the
 * dialog, then to send, which drives the state, and to post, which draws the picture and hands it
 * over.
 */
import { Check, Send } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { ChannelPickerDialog } from '~/foundation/pickers/ChannelPickerDialog'
import type { PluginContext } from '~/foundation/plugins/context'
import { useActionState } from '../pieces/action-state'
import { sharePicture } from '../pieces/share-picture'
import type { RgbColor } from './colours/colour'
import { colorSummary } from './colours/notations'
import { swatchDataUrl, swatchPngBytes } from './colours/swatch'

/**
 * A failure reads like idle, so the button invites another try.
 */
const labels = { idle: '메신저로 공유', busy: '공유 중…', done: '공유됨', fail: '메신저로 공유' }
const sent = { width: 320, height: 96 }

interface ColorShareProps {
  ctx: PluginContext
  hex: string
  color: RgbColor
}

/** Posts the colour into a channel, as a small picture with its notations. */
export function ColorShare({ ctx, hex, color }: ColorShareProps) {
  const [isOpen, setIsOpen] = useState(false)
  const [state, setState] = useActionState()
  // Drops the leading '#': '#4f46e5' gives 'color-4f46e5.png'.
  const name = `color-${hex.slice(1)}.png`
  const summary = colorSummary(hex, color)

  const open = () => {
    if (ctx.publish) setIsOpen(true)
    else ctx.notify('메신저 공유 권한 없음', 'error')
  }
  const post = async (channel: string, body: string) => {
    const picture = { name, bytes: await swatchPngBytes(hex, sent.width, sent.height), ...sent }
    // An emptied message falls back to the summary, so the post still carries the notations.
    await sharePicture(ctx, channel, picture, { title: '[Color Picker]', body: body || summary, what: hex })
  }
  const send = async (channel: string, body: string) => {
    setState('busy')
    // The button leaves its busy state, and the failure is thrown on to the dialog that called
    // send. The lines below are then skipped, so the dialog stays open with a chance to retry.
    await post(channel, body).catch((failure) => {
      setState('idle')
      throw failure
    })
    setIsOpen(false)
    setState('done')
  }
  // The preview is drawn only while the dialog is open, at 280 by 80; the posted picture is 320 by
  // 96.
  return (
    <>
      <Button busy={state === 'busy'} icon={state === 'done' ? <Check size={14} /> : <Send size={14} />} onClick={open}>
        {labels[state]}
      </Button>
      <ChannelPickerDialog
        open={isOpen}
        title="컬러 공유"
        defaultBody={summary}
        bodyPlaceholder="간단한 설명 (선택)"
        attachmentPreview={{ src: isOpen ? swatchDataUrl(hex, 280, 80) : '', name, mime: 'image/png' }}
        recentKey="color-picker"
        onSend={send}
        onCancel={() => setIsOpen(false)}
      />
    </>
  )
}
