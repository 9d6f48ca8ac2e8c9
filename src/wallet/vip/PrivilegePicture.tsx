import { useEffect, useState } from 'react'
import { isAbort } from '~/core/signals'
import { log } from '~/platform/log'
import { loadSvgaMovie } from '~/ui/motion/svga/loadSvgaMovie'
import type { SvgaMovie } from '~/ui/motion/svga/SvgaMovie'
import { SvgaView } from '~/ui/motion/svga/SvgaView'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './PrivilegeCarousel.module.css'
import type { VipPrivilege } from './VipCenterInfo'

/** The animation of a privilege. Its picture is shown until the animation is loaded, or if there is none. */
export function PrivilegePicture({ privilege }: { privilege: VipPrivilege }) {
  const { svgInfo, detailIcon, icon } = privilege
  const [movie, setMovie] = useState<SvgaMovie | null>(null)

  useEffect(() => {
    if (!svgInfo) return
    const shown = new AbortController()
    loadSvgaMovie(svgInfo, shown.signal)
      .then((loaded) => !shown.signal.aborted && setMovie(loaded))
      .catch((error) => isAbort(error) || log.error('A privilege has lost its animation', error))
    return () => shown.abort()
  }, [svgInfo])

  if (movie) return <SvgaView movie={movie} className={css.movie} />
  return <NetworkImageView url={detailIcon || icon} width={96} height={96} fit="contain" />
}
