import { Cctv } from 'lucide-react'
import { EmptyState } from '~/foundation/kit/states/EmptyState'

export function CameraEmptyState() {
  return (
    <EmptyState
      icon={<Cctv size={20} />}
      title="좌측에서 카메라를 선택하거나 [+] 로 새로 추가하세요"
      description="RTSP / RTMP / HTTP-MJPEG / HLS 모두 지원. 다중 스트림 (Main/Sub/Snapshot 등) 등록 후 별도 창으로 재생."
    />
  )
}
