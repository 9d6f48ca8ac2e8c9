import { useLayoutEffect, useRef } from 'react'
import { useWatch } from '~/ui/useWatch'
import { agoraService } from './AgoraService'

/** The picture of one party, cropped to fill its place; draws nothing while there is none. */
export function RtcVideo({ side, className }: { side: 'local' | 'remote'; className?: string }) {
  const { localVideoReady, localVideoEnabled, localRealUser, remoteVideoReady } = useWatch(agoraService)
  const isThere = side === 'local' ? localVideoReady && localVideoEnabled && localRealUser : remoteVideoReady
  return isThere ? <Texture side={side} className={className} /> : null
}

function Texture({ side, className }: { side: 'local' | 'remote'; className?: string | undefined }) {
  const place = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const texture = agoraService.createTexture(side)
    if (texture) place.current?.append(texture.element)
    return () => texture?.dispose()
  }, [side])
  return <div ref={place} className={className} />
}
