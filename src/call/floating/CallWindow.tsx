import type { ReactNode } from 'react'
import { FloatingWindow } from '~/ui/motion/FloatingWindow'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { Icon } from '~/ui/pictures/Icon'
import css from './CallWindow.module.css'

interface Props {
  width?: number
  height?: number
  /** Back to the call's page. */
  onOpen: () => void
  children: ReactNode
}

/** A call while its page is out of sight: a tap goes back to it. */
export function CallWindow({ width = 60, height = 60, onOpen, children }: Props) {
  return (
    <FloatingWindow label="通话中" width={width} height={height} margin={15} className={css.window}>
      {children}
      <button type="button" className={css.open} aria-label="返回通话" onClick={onOpen} />
    </FloatingWindow>
  )
}

/** Who is only heard. */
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
