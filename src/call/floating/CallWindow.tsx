import type { ReactNode } from 'react'
import { FloatingWindow } from '~/ui/motion/FloatingWindow'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { Icon } from '~/ui/pictures/Icon'
import css from './CallWindow.module.css'

interface Props {
  width?: number
  height?: number
  /** Called for a tap, to open the call's page again. */
  onOpen: () => void
  children: ReactNode
}

/** The small window of a call, which is shown while the call's page is out of sight. A tap leads back to the page. */
export function CallWindow({ width = 60, height = 60, onOpen, children }: Props) {
  return (
    <FloatingWindow label="通话中" width={width} height={height} margin={15} className={css.window}>
      {children}
      <button type="button" className={css.open} aria-label="返回通话" onClick={onOpen} />
    </FloatingWindow>
  )
}

/** The portrait of the other side in a call without pictures. */
export function VoiceInWindow({ headPic }: { headPic: string }) {
  return (
    <>
      <AvatarView url={headPic} size={60} radius={8} />
      <Asset
        name="assets/images/call/icon_voice_floating.png"
        className={css.sign}
        fallback={
          <span className={css.sign}>
            <Icon name="phone" size={24} />
          </span>
        }
      />
    </>
  )
}
