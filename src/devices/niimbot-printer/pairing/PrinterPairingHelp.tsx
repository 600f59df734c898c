/*
 * Shows a fixed list of Korean tips for a Bluetooth search that finds nothing. Two tips depend on
 * the props: the hint to tick the show-everything box goes once `showAll` is on, and the
 * permission hint with its button is there on a Mac. It keeps no state of its own.
 */
import { InlineCode } from '~/foundation/kit/marks/InlineCode'

/**
 * A macOS deep link to the Bluetooth page of the privacy settings, useless elsewhere, so its
 * button stays inside the `isMac` branch.
 */
const bluetoothSettings = 'x-apple.systempreferences:com.apple.preference.security?Privacy_Bluetooth'

/** What to try when no printer shows up. */
export function PrinterPairingHelp({ showAll, isMac }: { showAll: boolean; isMac: boolean }) {
  return (
    <section className="rounded-8 bg-sunken px-3 py-2.5 text-small text-soft">
      <h3 className="mb-1 font-semibold text-body">장치가 보이지 않을 때</h3>
      <ul className="list-disc space-y-1 pl-4">
        <li>프린터 전원을 다시 켜 보세요 — 처음 1분 동안만 광고하는 모델이 많습니다.</li>
        <li>
          <b>다른 기기 연결을 해제하세요.</b> iPhone/Android Niimbot 앱이 이미 연결돼 있으면 macOS 에서 안 보입니다 (BLE 는 1:1 연결).
        </li>
        {!showAll && (
          <li>
            위 <em className="not-italic font-medium text-body">"모든 BLE 장치 표시"</em> 를 체크해 보세요 — 모델명이 알려진 prefix 와 다를
            수 있습니다 (예: <InlineCode>D11-XXXX</InlineCode>).
          </li>
        )}
        {isMac && (
          <li>
            <b>macOS 블루투스 권한:</b> 시스템 설정 → 개인정보 보호 및 보안 → 블루투스 → <InlineCode>Parlora</InlineCode> (또는 앱 실행
            환경의 이름) 항목이 켜져 있어야 합니다.{' '}
            <button type="button" className="text-accent-ink hover:underline" onClick={() => void api.openExternal(bluetoothSettings)}>
              열기
            </button>
          </li>
        )}
        <li>
          블루투스 페어링이 아닌 <b>BLE GATT</b> 연결입니다 — 시스템 블루투스 설정에서 "페어링" 할 필요는 없습니다.
        </li>
      </ul>
    </section>
  )
}
