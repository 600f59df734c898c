/*
 * Shows the fields and dialogs that choose colleagues and channels, and the avatars that open a
 * person's card. The fields are controlled: each choice goes through a setter into local state and
 * comes back as the value. Channels for the single field come from the app store. The two dialogs
 * share one state value and one send function, which waits a moment and then closes whichever is
 * open.
 */
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import { UserCard } from '~/foundation/people/UserCard'
import { ChannelPicker } from '~/foundation/pickers/ChannelPicker'
import { ChannelPickerDialog } from '~/foundation/pickers/ChannelPickerDialog'
import { EmployeePicker } from '~/foundation/pickers/EmployeePicker'
import { TargetPickerDialog } from '~/foundation/pickers/target-picker/TargetPickerDialog'
import { useAppStore } from '~/foundation/store/app-store'
import { Row, Section, Specimen } from '../Specimen'

/**
 * Resolves after 0.8 seconds and never rejects, so the close that follows it in send is always
 * reached.
 */
const aWhile = () => new Promise((resolve) => setTimeout(resolve, 800))

export function PickersSection() {
  const channels = useAppStore((state) => state.channels)
  // An empty string means nobody is chosen. The multiple picker below holds an array instead,
  // where an empty array means the same.
  const [person, setPerson] = useState('')
  const [people, setPeople] = useState<string[]>(['seoyeon.kim'])
  // The setter also serves as onCreateChannel, so whatever that callback passes becomes the chosen
  // value; no channel is made here.
  const [channel, setChannel] = useState('')
  // Undefined means that neither is open. ChannelPickerDialog stays mounted and follows its open
  // prop, while TargetPickerDialog is mounted only while 'target' is set, so its state starts anew
  // each time.
  const [dialog, setDialog] = useState<'channel' | 'target'>()
  const close = () => setDialog(undefined)
  // Takes no notice of what the dialogs pass in. The close comes after the wait, so the dialog is
  // still there while the promise is pending.
  const send = async () => {
    await aWhile()
    close()
  }
  return (
    <Section id="pickers" title="People and channels">
      <Specimen name="EmployeePicker" from="pickers/EmployeePicker" note="Chooses colleagues by their user tags. Searches the server.">
        <div className="grid gap-3">
          <EmployeePicker value={person} onChange={setPerson} />
          <EmployeePicker isMulti value={people} onChange={setPeople} />
          <EmployeePicker value="" onChange={setPerson} disabled />
        </div>
      </Specimen>
      <Specimen name="ChannelPicker" from="pickers/ChannelPicker" note="A form's field for one channel. May offer none, and to create one.">
        <ChannelPicker value={channel} onChange={setChannel} channels={channels} showClear onCreateChannel={setChannel} />
      </Specimen>
      <Specimen
        name="ChannelPickerDialog"
        from="pickers/ChannelPickerDialog"
        note="Sends something to a channel. TargetPickerDialog (pickers/target-picker) also finds channels by their project or proposal."
      >
        <Row>
          <Button onClick={() => setDialog('channel')}>채널에 공유</Button>
          <Button onClick={() => setDialog('target')}>메일 등록</Button>
        </Row>
        <ChannelPickerDialog open={dialog === 'channel'} recentKey="kit" onSend={send} onCancel={close} />
        {dialog === 'target' && (
          <TargetPickerDialog title="메일 등록" subject="kit" defaultBody="견적서 회신" onConfirm={send} onCancel={close} />
        )}
      </Specimen>
      <Specimen name="ProfileAvatar" from="people/ProfileAvatar" note="Opens the person's card, which the shell renders.">
        <Row>
          <ProfileAvatar tag="seoyeon.kim" />
          <ProfileAvatar tag="jaehee.ahn" />
          <ProfileAvatar tag="emma.clarke" />
        </Row>
        <UserCard />
      </Specimen>
    </Section>
  )
}
