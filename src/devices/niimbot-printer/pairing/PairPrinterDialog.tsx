/*
 * Runs a Bluetooth search while the dialog is mounted, lists what it finds and turns the picked
 * device into a connected, identified printer. An effect starts the search, which feeds the
 * candidate list and settles a promise with the device. That device goes through
 * PrinterClient.fromDevice and identifyPrinter, and the record and the open client are then handed
 * to onPaired. The phase decides what is shown: scanning, connecting or an error. A new search
 * needs two things together: the shown state reset, and a change of showAll or attempt to run the
 * effect again.
 */
import { Bluetooth, Printer, RotateCw } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Switch } from '~/foundation/kit/choices/Switch'
import { classes } from '~/foundation/kit/classes'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { errorMessage } from '~/platform/bridge/errors'
import type { PrinterRecord } from '../connection/printers'
import { PrinterClient } from '../link/printer-client'
import { type DeviceCandidate, isCancellation, searchDevices } from './device-search'
import { identifyPrinter } from './identify-printer'
import { PrinterPairingHelp } from './PrinterPairingHelp'

/**
 * The connecting kind carries the device's id, so that the list can mark that row and lock the
 * others.
 */
type Phase = { kind: 'scanning' } | { kind: 'connecting'; id: string } | { kind: 'error'; text: string }

/**
 * Typed as Phase so that the state made from it can also hold the other kinds.
 */
const scanning: Phase = { kind: 'scanning' }

interface PairPrinterDialogProps {
  /** Shows every device near, not only what looks like a printer. */
  showAll: boolean
  /**
   * The parent owns the setting. Its new value comes back as a prop, and that restarts the search.
   */
  onShowAll(showAll: boolean): void
  onClose(): void
  /** Also called when the dialog was closed while it was connecting. */
  onPaired(printer: PrinterRecord, client: PrinterClient): void
}

/** Finds a printer, lets the user pick it, and gets to know it. Open while mounted. */
export function PairPrinterDialog({ showAll, onShowAll, onClose, onPaired }: PairPrinterDialogProps) {
  const [phase, setPhase] = useState(scanning)
  const [candidates, setCandidates] = useState<DeviceCandidate[]>([])
  // Its value is shown nowhere; raising it is what makes the effect run again with the same
  // filter.
  const [attempt, setAttempt] = useState(1)

  // An effect event sees the latest onPaired without being a dependency, so a parent that passes a
  // new function on each render does not restart the search.
  const finish = useEffectEvent(onPaired)
  const fail = (failure: unknown) => setPhase({ kind: 'error', text: errorMessage(failure) || '알 수 없는 오류' })
  // A cancelled search closes the dialog; other failures to find a device show the error view.
  const failToFind = useEffectEvent((failure: unknown) => (isCancellation(failure) ? onClose() : fail(failure)))
  // A search can end without a device, and then nothing happens. Otherwise the phase changes
  // before the slow connection begins, which locks the list and the switch meanwhile.
  const pair = useEffectEvent(async (device: BluetoothDevice | undefined) => {
    if (!device) return
    setPhase({ kind: 'connecting', id: device.id })
    // When this fails it has already dropped the link itself, so only the message is left to show.
    const client = await PrinterClient.fromDevice(device)
    finish(await identifyPrinter(client), client)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt searches anew.
  useEffect(() => {
    const search = searchDevices(showAll, setCandidates)
    // The two failures stay apart: failToFind hears only the search, fail only the pairing. With
    // one shared handler, a cancellation raised while connecting would close the dialog and hide
    // the error.
    search.device.then((device) => pair(device).catch(fail), failToFind)
    // Runs on closing and before each new search. It ends the search only; a pairing already under
    // way goes on and still reaches onPaired.
    return () => search.end()
  }, [showAll, attempt])

  // Clears what is shown but starts nothing: callers must also change attempt or showAll.
  const searchAnew = () => {
    setPhase(scanning)
    setCandidates([])
  }
  const isScanning = phase.kind === 'scanning'
  const hasFailed = phase.kind === 'error'
  return (
    <Modal
      open
      onClose={onClose}
      closeOnBackdrop={false}
      icon={<Bluetooth size={18} />}
      title="새 Niimbot 프린터 페어링"
      description="프린터의 전원을 켜고 가까이 두세요. 자동으로 검색합니다."
      footer={
        <>
          <Button onClick={onClose}>{hasFailed ? '닫기' : '취소'}</Button>
          {hasFailed && (
            <Button
              variant="primary"
              icon={<RotateCw size={14} />}
              onClick={() => {
                searchAnew()
                // After a failure the filter is unchanged, so only this makes the effect search
                // again.
                setAttempt(attempt + 1)
              }}
            >
              다시 시도
            </Button>
          )}
        </>
      }
    >
      {hasFailed ? (
        <PairingFailure text={phase.text} />
      ) : (
        <div className="space-y-3">
          <p role="status" className="flex items-center gap-2 text-soft">
            <Spinner />
            {isScanning ? (showAll ? '모든 BLE 장치 검색 중…' : 'Niimbot 장치 검색 중…') : '프린터와 연결 중…'}
          </p>
          <div>
            <Switch
              label="모든 BLE 장치 표시"
              checked={showAll}
              disabled={!isScanning}
              onChange={(all) => {
                searchAnew()
                // The changed filter restarts the effect by itself, so attempt stays as it is.
                onShowAll(all)
              }}
            />
            <p className="text-muted text-small">필터 끄고 주변 모든 BLE 장치 표시 — 모델명이 인식 안 될 때 사용</p>
          </div>
          <CandidateList candidates={candidates} showAll={showAll} chosenId={phase.kind === 'connecting' ? phase.id : undefined} />
        </div>
      )}
    </Modal>
  )
}

function PairingFailure({ text }: { text: string }) {
  return (
    <NoticeStrip level="error" title="페어링 실패">
      <p>{text}</p>
      <ul className="mt-1.5 list-disc pl-4">
        <li>프린터가 켜져 있고 페어링 모드인지 확인</li>
        <li>OS 의 블루투스가 켜져 있는지 확인</li>
        <li>이미 다른 기기에 연결되어 있으면 해제</li>
      </ul>
    </NoticeStrip>
  )
}

interface CandidateListProps {
  candidates: DeviceCandidate[]
  showAll: boolean
  /** The one that is being connected. */
  chosenId: string | undefined
}

function CandidateList({ candidates, showAll, chosenId }: CandidateListProps) {
  const [isHelpOpen, setIsHelpOpen] = useState(false)
  // Marks the clicked row until the connecting phase supplies chosenId, which then takes
  // precedence.
  const [pickedId, setPickedId] = useState<string>()
  // While a device is connecting the list counts as filled even without candidates, so the message
  // that nothing was found does not appear beside the connecting status.
  const isEmpty = candidates.length === 0 && chosenId === undefined
  const pick = (id: string) => {
    setPickedId(id)
    // Only passes the choice on. Connecting starts when the search's device promise resolves, and
    // a rejected call leaves the rows enabled for another pick.
    api.bluetooth.selectDevice(id).catch(() => undefined)
  }
  return (
    <>
      {isEmpty ? (
        <p className="rounded-8 border border-line px-3 py-2.5 text-muted">
          {showAll ? '주변에서 광고 중인 BLE 장치가 없습니다.' : 'Niimbot 으로 식별되는 장치를 찾지 못했습니다.'}{' '}
          <button type="button" className="text-accent-ink hover:underline" onClick={() => setIsHelpOpen(!isHelpOpen)}>
            {isHelpOpen ? '안내 닫기' : '안내 보기'}
          </button>
        </p>
      ) : (
        <ul aria-label="찾은 장치" className="max-h-65 divide-y divide-line overflow-y-auto rounded-8 border border-line">
          {candidates.map(({ deviceId, deviceName }) => {
            const isChosen = deviceId === (chosenId ?? pickedId)
            return (
              <li key={deviceId}>
                <button
                  type="button"
                  disabled={chosenId !== undefined}
                  aria-current={isChosen || undefined}
                  onClick={() => pick(deviceId)}
                  className={classes(
                    'flex w-full items-center gap-3 px-3 py-2 text-left -outline-offset-2 transition-colors',
                    isChosen ? 'bg-accent-tint text-accent-ink' : 'enabled:hover:bg-hover',
                  )}
                >
                  <Printer size={16} className="text-faint" />
                  <span className="min-w-0 flex-1">
                    <span className="block truncate font-medium">{deviceName || '(이름 없음)'}</span>
                    <span className="block truncate font-mono text-caption text-muted">{deviceId}</span>
                  </span>
                  {deviceId === chosenId && <Spinner />}
                </button>
              </li>
            )
          })}
        </ul>
      )}
      {(isEmpty || isHelpOpen) && <PrinterPairingHelp showAll={showAll} isMac={navigator.platform.includes('Mac')} />}
    </>
  )
}
